/*
 * Makes the demo's tunes and serves them, whole or in the part that a player asks for. A tune is
 * made at its first request and kept for the later ones.
 */
import { Hono } from 'hono'
import type { MusicItem } from '../../src/api/system/app-config'
import { tune } from '../../art/sounds'

const titles = ['晨光微亮', '雨后的窗', '云端漫步', '晚风来信']

export const demoMusic = (): MusicItem[] =>
  titles.map((name, i) => ({ name, url: `/files/music/${i + 1}.wav`, enabled: true }))

const tunes = new Map<number, Uint8Array<ArrayBuffer>>()

function tuneOf(number: number) {
  const made = tunes.get(number) ?? new Uint8Array(tune(number))
  tunes.set(number, made)
  return made
}

/** The demo's music, in parts when a player asks for one: some play nothing else. */
export const media = new Hono().get('/files/music/:file', ({ req, notFound }) => {
  // Reads 2.wav as 2; a name without a leading number gives NaN and finds no title.
  const number = Number.parseInt(req.param('file'))
  if (!titles[number - 1]) return notFound()
  const bytes = tuneOf(number)
  const headers = { 'Content-Type': 'audio/wav', 'Accept-Ranges': 'bytes', 'Cache-Control': 'max-age=3600' }
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(req.header('Range') ?? '') ?? []
  if (!from) return new Response(bytes, { headers })
  const start = Number(from)
  // The range's end is inclusive, subarray's is not: bytes=0-99 needs an end of 100. An end past
  // the tune is cut to its length.
  const part = bytes.subarray(start, to ? Number(to) + 1 : undefined)
  if (!part.length) return new Response(null, { status: 416, headers: { 'Content-Range': `bytes */${bytes.length}` } })
  return new Response(part, {
    status: 206,
    headers: { ...headers, 'Content-Range': `bytes ${start}-${start + part.length - 1}/${bytes.length}` },
  })
})
