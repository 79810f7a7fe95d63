/*
 * Draws one scene of app tiles and three square pictures, as SVG strings. Tiles and glyphs are
 * built around 0, 0, and `at` puts them in place.
 */
import { glyph } from '../icon-sets.ts'
import { accent, at, drawing, gold, medium, mint, pink, white } from './clay.ts'
import * as prop from './props.ts'

const tile = (colour: string) => medium(`<rect x="-52" y="-52" width="104" height="104" rx="28" fill="${colour}"/>`)
/**
 * A Lucide glyph lies on a grid of 24, so moving it back by 12 times the scale puts its middle at
 * 0, 0. At 2.2 that is 26.4, and the glyph takes 52.8 of the tile's 104. Its lines grow as well,
 * from 2 to 4.4.
 */
const pen = (name: string, colour: string, scale: number) =>
  at(
    -12 * scale,
    -12 * scale,
    `<g fill="none" stroke="${colour}" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${glyph(name)}</g>`,
    0,
    scale,
  )

/** Three tiles, and the place of a fourth. */
export const noApps = () =>
  drawing(
    600,
    prop.halo +
      prop.shadow(200, 350, 150) +
      prop.sparkle(62, 132, 12) +
      prop.sparkle(346, 250, 10, '#a184ff') +
      at(140, 152, tile(accent) + pen('code', '#fff', 2.2), -5) +
      at(140, 272, tile(gold) + pen('key-round', '#fff', 2.2)) +
      at(260, 272, tile(mint) + pen('shield-check', '#fff', 2.2)) +
      at(
        268,
        142,
        '<rect x="-49" y="-49" width="98" height="98" rx="27" fill="none" stroke="#8c9dff" stroke-width="6" stroke-linecap="round" stroke-dasharray="12 15"/>' +
          pen('plus', '#8c9dff', 2.4),
        8,
      ) +
      prop.dot(338, 84, 7, pink),
    [-10, 6, 420, 390],
  )

/**
 * Fills the 400 × 400 that `drawing` shows when it is given no box.
 */
const ground = (colour: string) => `<rect width="400" height="400" fill="${colour}"/>`

export const plainApp = () => drawing(192, ground(accent) + at(200, 200, pen('box', '#fff', 9)))
export const brokenPicture = () =>
  drawing(
    192,
    '<rect width="400" height="400" fill="#8b94aa" opacity=".2"/>' + at(200, 200, pen('image-off', '#8b94aa', 8)),
  )
/**
 * The body's ellipse runs down to 390 + 134 = 524, and the box cuts it at 400, which leaves the
 * shoulders.
 */
export const somebody = () =>
  drawing(
    192,
    ground('#aabfff') +
      medium(`<circle cx="200" cy="158" r="72" fill="${white}"/>`) +
      medium(`<ellipse cx="200" cy="390" rx="146" ry="134" fill="${white}"/>`),
  )
