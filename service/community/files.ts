/*
 * Keeps uploaded pictures in a list for each world and serves them, along with faces drawn as SVG
 * for the regulars. An upload's address carries its place in that list, so entries must never be
 * removed or reordered.
 */
import { Hono } from 'hono'
import { refuse } from '../handlers'
import { store, type World } from '../world'

const uploads = store((): { type: string; bytes: ArrayBuffer }[] => [])

/** Keeps an uploaded picture, and gives its address. */
export async function keepPicture(world: World, file?: File) {
  // The accepted type is stored with the bytes and later sent as the Content-Type.
  if (!file || !/^image\/(png|jpeg|gif|webp)$/.test(file.type)) refuse('仅支持 jpg、png、gif、webp 图片')
  if (file.size > 10 * 1024 * 1024) refuse('图片不能超过 10MB')
  const bytes = await file.arrayBuffer()
  // push returns the new length, so the first picture is number 1.
  return `/files/pictures/${uploads(world).push({ type: file.type, bytes })}`
}

const HAIR = [
  'M24 70V44a26 26 0 0 1 52 0v26H66V44Q52 42 44 33q-3 8-10 11v26Z',
  'M29 47q-4-27 21-27t21 27l-5-11q-16 3-32 0Z',
  'M28 50q-3-27 22-27t22 27q-5-13-22-16-17 3-22 16ZM41 18a9 9 0 1 1 18 0 9 9 0 0 1-18 0',
  'M29 48q-8-20 8-24 10-9 22-3 18 2 12 27-3-6-4-12-18 6-33 1Z',
]

/** A regular's picture. */
function face(number: number) {
  // Steps of 67 degrees keep neighbours apart: 0 gives 340, 1 gives 47, 2 gives 114. Three hair
  // colours and four shapes repeat together only after twelve faces.
  const hue = (340 + number * 67) % 360
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><path fill="hsl(${hue} 80% 86%)" d="M0 0h100v100H0z"/>
<ellipse cx="50" cy="104" rx="34" ry="30" fill="hsl(${hue} 62% 56%)"/><ellipse cx="50" cy="50" rx="21" ry="23" fill="#ffdcc2"/>
<path fill="${['#3a2c3d', '#2c3350', '#6b4430'][number % 3]}" d="${HAIR[number % HAIR.length]}"/>
<path d="M42 50v2M58 50v2M45 60q5 4 10 0" fill="none" stroke="#3a2c3d" stroke-width="3" stroke-linecap="round"/></svg>`
}

/**
 * parseInt reads 3 from "3.svg" and stops at the dot; a name without a number gets face 0.
 */
export const communityFiles = (world: World) =>
  new Hono()
    .get(
      '/files/faces/:file',
      ({ req }) =>
        new Response(face(Number.parseInt(req.param('file')) || 0), {
          headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' },
        }),
    )
    .get('/files/pictures/:number', ({ req, notFound }) => {
      // Undoes the count from 1. Number 0, text or a number too high finds nothing and ends in
      // notFound.
      const picture = uploads(world)[Number(req.param('number')) - 1]
      return picture
        ? new Response(picture.bytes, {
            headers: { 'Content-Type': picture.type, 'X-Content-Type-Options': 'nosniff' },
          })
        : notFound()
    })
