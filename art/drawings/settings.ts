/*
 * Composes two mascot scenes from shared clay helpers and props: one holding up a tick, one with
 * closed eyes and headphones. Later strings paint over earlier ones, so each scene starts with its
 * backdrop.
 */
import { accent, at, drawing, medium, mint, pink, small, stroke } from './clay.ts'
import { mascot } from './mascot.ts'
import * as prop from './props.ts'

/**
 * The white stroke comes after the disc, so it lies on top; both are centred on 0, 0 for `at` to
 * place.
 */
const tick = medium(`<circle r="58" fill="${mint}"/>`) + stroke('M-24 2L-7 20L25 -18', '#fff', 14)

export const upToDate = () =>
  drawing(
    480,
    prop.shadow(194, 372, 130) +
      prop.sparkle(330, 70, 16) +
      prop.sparkle(40, 130, 11, '#a184ff') +
      mascot({ eyes: 'wink', mouth: 'laugh', right: [338, 300, 40], lean: -4, held: at(356, 252, tick, 8) }),
    [-4, -14, 436, 436],
  )

/**
 * The band ends at x 58 and 342, inside the cups (27 to 81 and 319 to 373), which are painted
 * later and cover its ends.
 */
const headphones =
  small(stroke('M58 226C40 40 360 40 342 226', '#6f7cf7', 18)) +
  [54, 346].map(x => medium(`<rect x="${x - 27}" y="184" width="54" height="98" rx="27" fill="${accent}"/>`)).join('')

/**
 * Drawn near its own origin, so that one shape serves both notes in `silence`, each with its own
 * place, turn and size.
 */
const note = (colour: string) =>
  small(
    `<path fill="${colour}" d="M6 -44Q6 -52 14 -49L38 -40Q43 -38 43 -32V-24Q43 -17 36 -19L18 -25V20A21 19 0 1 1 6 3Z"/>`,
  )

/**
 * The headphones go in through `held`, in the mascot's own coordinates, so the outer `at` moves
 * and shrinks both together.
 */
export const silence = () =>
  drawing(
    600,
    prop.halo +
      prop.shadow(200, 350, 150) +
      at(40, 54, mascot({ eyes: 'closed', mouth: 'small', hat: '', held: headphones }), 0, 0.8) +
      at(350, 110, note(pink), 14, 0.7) +
      at(50, 130, note(mint), -14, 0.5),
    [-10, 6, 420, 390],
  )
