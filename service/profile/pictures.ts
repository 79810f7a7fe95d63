/*
 * Serves avatar frames, drawn on request, and uploaded avatars, sent from memory with the type
 * they were uploaded with.
 */
import { Hono } from 'hono'
import * as frames from '../../art/drawings/frames'
import { store, type World } from '../world'

/** Uploaded avatars; the place in this list is the picture's number. */
export const avatarFiles = store((): File[] => [])

/**
 * Keyed by export name, so orbit.svg is answered by the drawing exported as `orbit`.
 */
const drawnFrames = new Map(Object.entries(frames))

export const profilePictures = (world: World) =>
  new Hono()
    .get('/files/frames/:file', ({ req, notFound }) => {
      const draw = drawnFrames.get(req.param('file').replace('.svg', ''))
      return draw
        ? new Response(draw(), { headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' } })
        : notFound()
    })
    .get('/files/avatars/:number', ({ req, notFound }) => {
      // A number that is too high or isn't one finds nothing and gives a 404. Removing a file from
      // the list would shift the addresses of those after it.
      const file = avatarFiles(world)[Number(req.param('number'))]
      return file ? new Response(file, { headers: { 'Content-Type': file.type } }) : notFound()
    })
