/*
 * Draws goods as pictures of 360 × 360 with one shared shadow and two shared sparkles. `ware`
 * returns a function, so the shapes are built when the module loads and the SVG is put together at
 * the call. Some shapes come from other modules: the `crown` exported here wraps the one in
 * `levels.ts`.
 */
import { accent, at, drawing, gold, medium, mint, pink, sky, small, stroke } from './clay.ts'
import * as level from './levels.ts'
import { card, dot, key, shadow, sparkle } from './props.ts'
import * as rank from './ranks.ts'

// What the demo shop sells.

const ware = (shapes: string) => () =>
  drawing(360, shadow(200, 356, 120) + shapes + sparkle(46, 92, 16) + sparkle(360, 290, 12, '#a184ff'))

const coin = medium(dot(0, 0, 100, gold)) + dot(0, 0, 72, '#f5a623') + sparkle(0, 0, 52, '#fff8e0')
const person = (colour: string) =>
  medium(`<path fill="${colour}" d="M-70 84Q-70 10 0 10T70 84Q70 100 54 100H-54Q-70 100 -70 84Z"/>`) +
  medium(dot(0, -44, 44, colour))

export const crown = ware(at(200, 196, level.crown, 6, 1.45))
export const star = ware(at(200, 186, rank.star, -8, 1.35))
export const diamond = ware(at(200, 190, rank.diamond, 0, 1.3))
/**
 * The smaller coin is painted first, so the larger one overlaps it.
 */
export const coins = ware(at(272, 150, coin, 14, 0.78) + at(172, 222, coin, -8, 1.1))
export const keys = ware(
  at(214, 150, card(sky), 10, 2) + at(184, 206, card(accent), -8, 2.1) + at(296, 250, key, 24, 1.15),
)
/**
 * The middle figure is the largest and is painted last, so it stands in front of its neighbours.
 */
export const team = ware(
  at(108, 216, person(mint), 0, 0.92) + at(292, 216, person(pink), 0, 0.92) + at(200, 206, person(accent), 0, 1.25),
)
export const nameCard = ware(
  at(
    200,
    200,
    medium(`<rect x="-140" y="-96" width="280" height="192" rx="32" fill="${pink}"/>`) +
      at(-66, -8, person('#fff'), 0, 0.56) +
      small(stroke('M10 -30H100M10 6H76M10 42H52', '#fff', 15)),
    -8,
  ),
)
