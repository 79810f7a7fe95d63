/*
 * Draws the icons of the sample applications as SVG when they are asked for. A table holds two
 * colours and some shapes for each file name, and the handler sets them into one common tile; an
 * unknown name gets a 404.
 */
import { Hono } from 'hono'

/**
 * Shapes are laid out on a field of 96 by 96 and inherit a white outline without filling, so a
 * solid one must name its own fill, as the player's triangle does.
 */
const ICONS: Record<string, [from: string, to: string, shapes: string]> = {
  'player.svg': ['#ff8a6b', '#f0397c', '<path fill="#fff" d="M39 31L67 48L39 65Z"/>'],
  'tools.svg': [
    '#3fd0f0',
    '#2a6df4',
    '<path d="M48 25L73 38L48 51L23 38Z" fill="#fff"/><path d="M23 50L48 63L73 50M23 62L48 75L73 62"/>',
  ],
  'cutter.svg': [
    '#b18cff',
    '#6540ee',
    '<circle cx="33" cy="65" r="8"/><circle cx="63" cy="65" r="8"/><path d="M38 58L63 24M58 58L33 24"/>',
  ],
  'quiz.svg': ['#55e0a8', '#0da371', '<circle cx="48" cy="48" r="24"/><path d="M37 49L45 57L59 41"/>'],
  'notes.svg': ['#ffd45c', '#f7941d', '<path d="M28 26H68V56L54 70H28ZM54 70V56H68M38 39H58M38 50H45"/>'],
}

/** The icons of the demo's applications. */
export const appIcons = new Hono().get('/files/apps/:file', ({ req, notFound, body }) => {
  const file = req.param('file')
  // A plain lookup would also find what objects inherit, such as "constructor", which can't be
  // taken apart as an icon.
  const icon = Object.hasOwn(ICONS, file) && ICONS[file]
  if (!icon) return notFound()
  const [from, to, shapes] = icon
  return body(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96">
<linearGradient id="tile" x2=".7" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><rect width="96" height="96" fill="url(#tile)"/>
<g fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" stroke-linejoin="round">${shapes}</g></svg>`,
    200,
    { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' },
  )
})
