/*
 * Draws three wide posters as SVG strings. The `poster` helper lays a slanted gradient, three
 * faint circles and three sparkles, and the exports hand it their own shapes, which come last and
 * so lie on top. The SVG is put together when an export is called.
 */
import { accent, at, drawing, gold, pink } from './clay.ts'
import { crown, gem } from './levels.ts'
import { mascot } from './mascot.ts'
import * as prop from './props.ts'

// The demo's advertisements. Their lower left stays free for the caption.

const poster = (from: string, to: string, shapes: string) =>
  drawing(
    900,
    `<linearGradient id="ground" x2="1" y2=".4"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><rect width="900" height="380" fill="url(#ground)"/>` +
      [170, 270, 390].map(radius => `<circle cx="690" cy="170" r="${radius}" fill="#fff" opacity=".07"/>`).join('') +
      prop.sparkle(120, 100, 12, '#ffffffaa') +
      prop.sparkle(250, 150, 7, '#ffffff88') +
      prop.sparkle(836, 96, 14) +
      shapes,
    [0, 0, 900, 380],
  )

/**
 * The mascot's 400 × 400 ground shrinks by 0.7 to 280 × 280, so it covers x from 556 to 836, and
 * the feet, at y = 364, land at 56 + 254.8 = 310.8.
 */
export const member = () =>
  poster(
    '#232163',
    '#7a5cf0',
    at(
      556,
      56,
      mascot({ eyes: 'happy', mouth: 'laugh', hat: at(184, 62, crown, -8, 0.68), left: [42, 166, -20] }),
      0,
      0.7,
    ) +
      at(480, 130, gem(gold, '#e07800'), -16, 0.46) +
      at(380, 96, gem(pink, '#c22a62'), 14, 0.24),
  )

export const invite = () =>
  poster(
    '#d9486f',
    '#ffa45e',
    at(690, 184, prop.gift, 8, 1) +
      at(510, 130, prop.coin, -14, 1.7) +
      at(410, 96, prop.coin, 10, 0.9) +
      at(830, 230, prop.coin, 16, 1.1),
  )

/**
 * From y = 24 the feet land near 279, well inside the poster's height of 380.
 */
export const assistant = () =>
  poster(
    '#1750c8',
    '#39bfe0',
    at(
      556,
      24,
      mascot({ eyes: 'happy', left: [108, 342, 70], right: [292, 342, -70], held: at(200, 336, prop.laptop, 0, 0.72) }),
      0,
      0.7,
    ) +
      at(470, 126, prop.card(accent), -12, 0.95) +
      at(360, 104, prop.key, 40, 0.7),
  )
