/*
 * Draws small pictures over one shared shadow, and two larger scenes with the mascot. The parts
 * are built around 0, 0 when the module loads, and the exports place, turn and scale them. `thing`
 * returns the finished SVG itself, not a function, so the exports wrap its call.
 */
import { accent, at, drawing, gold, medium, mint, pink, sky, small, stroke, white } from './clay.ts'
import { mascot } from './mascot.ts'
import * as prop from './props.ts'

const thing = (shapes: string) => drawing(240, prop.shadow(200, 362, 150) + shapes)

/**
 * The pink head repeats the page's corner of 48, and the two rings stand across its upper edge at
 * -116.
 */
const calendar =
  medium(`<rect x="-130" y="-116" width="260" height="246" rx="48" fill="${white}"/>`) +
  small(`<path fill="${pink}" d="M-130 -44V-68Q-130 -116 -82 -116H82Q130 -116 130 -68V-44Z"/>`) +
  small(stroke('M-62 -138V-98M62 -138V-98', '#ffbd45', 26)) +
  small(stroke('M-52 42L-14 78L56 4', '#6a86ff', 30))

/**
 * Hides the browser's global `window` within this module.
 */
const window = (colour: string) => medium(`<rect x="-62" y="-62" width="124" height="124" rx="36" fill="${colour}"/>`)
const person = (colour: string) =>
  medium(`<path fill="${colour}" d="M-92 104C-92 40 -50 14 0 14S92 40 92 104Q92 124 72 124H-72Q-92 124 -92 104Z"/>`) +
  medium(prop.dot(0, -56, 56, colour))

/**
 * Painted from back to front: envelope, sheet, heart, front. The front dips to 44 in the middle,
 * so the heart, which ends at -8, stays in view while the sheet's lower edge at 60 is hidden.
 */
const letter =
  medium(`<rect x="-140" y="-60" width="280" height="190" rx="34" fill="#8ea4f7"/>`) +
  small(`<rect x="-106" y="-130" width="212" height="190" rx="22" fill="${white}"/>`) +
  small(`<path fill="${pink}" d="M0 -8C-70 -52 -34 -112 0 -78C34 -112 70 -52 0 -8Z"/>`) +
  medium(`<path fill="${accent}" d="M-140 -40L0 44L140 -40V96Q140 130 106 130H-106Q-140 130 -140 96Z"/>`)

/**
 * The shackle ends at -20, which is 8 below the body's upper edge, so the body painted over it
 * hides the ends.
 */
const lock =
  small(stroke('M-30 -20V-46A30 30 0 0 1 30 -46V-20', '#a9b8ee', 17)) +
  medium(`<rect x="-52" y="-28" width="104" height="86" rx="22" fill="${gold}"/>`) +
  prop.dot(0, 6, 11, '#8a5410') +
  stroke('M0 8V30', '#8a5410', 9)

export const checkIn = () => thing(at(200, 206, calendar, -6, 1.1))
export const apps = () =>
  thing(
    at(130, 140, window(accent)) +
      at(130, 280, window(sky)) +
      at(270, 280, window(mint)) +
      at(276, 128, window(gold), 20),
  )
export const keys = () => thing(at(180, 160, prop.card(sky), -16, 2.1) + at(204, 236, prop.card(accent), 4, 2.3))
export const resellers = () => thing(at(276, 214, person(mint), 0, 0.95) + at(160, 210, person(accent), 0, 1.15))
export const invitation = () => thing(at(200, 212, letter, -4, 1.08))
export const reward = () => thing(at(190, 218, prop.gift, 0, 1.3) + at(322, 306, prop.coin, 10, 2))

export const locked = () =>
  drawing(
    480,
    prop.sparkle(52, 104, 13) +
      prop.shadow(200, 372, 130) +
      mascot({
        eyes: 'right',
        mouth: 'oh',
        left: [58, 288, -150],
        right: [318, 336, -40],
        held: at(346, 286, lock, 10, 1.05),
      }),
    [0, -10, 416, 416],
  )

/**
 * The feet land at 86 + 364 × 0.72, about 348, on the shadow at 350.
 */
export const waiting = () =>
  drawing(
    480,
    prop.halo +
      prop.shadow(200, 350, 170) +
      at(
        50,
        86,
        mascot({ mouth: 'laugh', left: [42, 166, -20], right: [352, 280, 20], held: at(366, 214, prop.key, 16, 1.5) }),
        0,
        0.72,
      ),
    [-10, 6, 420, 390],
  )
