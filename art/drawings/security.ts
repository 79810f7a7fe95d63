/*
 * Draws how well an account is protected, and the things that protect it. The three levels share
 * one shadow and view through level, while single objects are centred at 200, 200 through thing.
 * One shield outline, with a colour and a sign, serves the middle and the best level as well as
 * the picture of the shield alone.
 */
import { accent, at, drawing, gold, large, medium, mint, pink, sky, small, stroke, white } from './clay.ts'
import { mascot } from './mascot.ts'
import * as prop from './props.ts'

/**
 * Drawn around 0, 0, which lets shield scale the same path to 0.8 for an inner rim that stays
 * centred.
 */
const SHIELD =
  'M0 -84C22 -68 46 -62 66 -61Q74 -60 74 -52V0C74 42 44 72 5 87Q0 89 -5 87C-44 72 -74 42 -74 0V-52Q-74 -60 -66 -61C-46 -62 -22 -68 0 -84Z'

/**
 * The sign comes last, above the inner rim, and is given in the shield's own coordinates.
 */
const shield = (colour: string, sign = '') =>
  medium(`<path d="${SHIELD}" fill="${colour}"/>`) +
  `<path d="${SHIELD}" transform="scale(.8)" fill="#fff" fill-opacity=".16" stroke="#fff" stroke-opacity=".5" stroke-width="5" stroke-linejoin="round"/>${sign}`

const tick = stroke('M-27 2L-8 22L29 -21', '#fff', 16)
const exclamation = stroke('M0 -32V6', '#fff', 17) + prop.dot(0, 35, 10, '#fff')

/**
 * The bow's left leg runs down to y = -20, behind the body that starts at -30, so it must be drawn
 * first. The right end stops at -66, well above the body, and that gap shows the lock as open.
 */
const openLock =
  small(stroke('M-30 -20V-62A30 30 0 0 1 30 -66', '#b3c3fb', 19)) +
  medium('<rect x="-58" y="-30" width="116" height="94" rx="26" fill="#ff6b7d"/>') +
  at(0, 16, exclamation, 0, 0.62)

/**
 * The view is wider than it is tall, 460 by 410, to leave room at the right for what the mascot
 * holds.
 */
const level = (shapes: string) => drawing(600, prop.shadow(206, 372, 160) + shapes, [-10, -10, 460, 410])

// Three levels of safety: an open lock, half a shield, a whole one.

export const exposed = () =>
  level(
    mascot({
      eyes: 'worried',
      mouth: 'sad',
      left: [92, 300, 30],
      right: [306, 336, 70],
      lean: -4,
      held: at(374, 286, openLock, 12),
    }) +
      small(`<path fill="#8fd3ff" d="M306 132Q326 160 322 170A16 16 0 0 1 291 167Q290 156 306 132Z"/>`) +
      stroke('M372 168L378 140M404 182L424 162', '#ff6b7d', 9),
  )

/**
 * A whole shield in one colour lies below, and a second one, clipped to x = -80 to 0, covers its
 * left half. The clip stands in the shield's own coordinates, so the dividing line tilts with it.
 * The exclamation is outside the clipped group, or its right half would vanish.
 */
export const halfProtected = () =>
  level(
    mascot({
      eyes: 'right',
      mouth: 'small',
      right: [308, 330, 60],
      held: at(
        362,
        276,
        shield(sky) +
          `<clipPath id="half"><rect x="-80" y="-90" width="80" height="180"/></clipPath><g clip-path="url(#half)">${shield(gold)}</g>${exclamation}`,
        8,
        0.98,
      ),
    }),
  )

/**
 * Hand, place and tilt of the shield match halfProtected; only the scale is a little larger, 1.04
 * against 0.98.
 */
export const wellProtected = () =>
  level(
    prop.sparkle(356, 110, 17) +
      prop.sparkle(414, 164, 11, '#4fdcb0') +
      prop.sparkle(76, 78, 12, '#a184ff') +
      mascot({
        eyes: 'happy',
        mouth: 'laugh',
        left: [42, 166, -20],
        right: [308, 330, 60],
        held: at(362, 276, shield(mint, tick), 8, 1.04),
      }),
  )

const person = (colour: string) =>
  small(`<circle r="40" fill="${colour}"/>`) +
  prop.dot(0, -10, 12, '#fff') +
  '<path fill="#fff" d="M-21 22Q-19 6 0 6T21 22Q0 32 -21 22Z"/>'

/**
 * The held badge is the largest, with a radius of 43 against 31 and 28, and so reads as the chosen
 * one. The other two are drawn before the mascot and stay behind it.
 */
export const choosing = () =>
  drawing(
    480,
    prop.shadow(200, 372, 130) +
      at(62, 112, person(pink), -12, 0.78) +
      at(296, 62, person(mint), 6, 0.7) +
      mascot({ eyes: 'wink', mouth: 'laugh', right: [352, 206, 10], held: at(350, 146, person(accent), 10, 1.08) }),
  )

// What protects an account

const thing = (shapes: string) => drawing(240, at(200, 200, shapes))

/**
 * The smaller bubble goes first, so that the larger overlaps it. The two signs at x = -76 and 16
 * lie evenly about -30, the middle of the larger bubble.
 */
export const bubbles = () =>
  thing(
    medium(
      `<path fill="${sky}" d="M70 -10C124 -10 162 24 162 66C162 88 152 106 136 119L146 150L104 137Q88 142 70 142C18 142 -22 108 -22 66S18 -10 70 -10Z"/>`,
    ) +
      large(
        `<path fill="${accent}" d="M-30 -146C48 -146 108 -94 108 -28S48 90 -30 90Q-56 90 -78 83L-138 104Q-146 106 -143 97L-126 56C-152 34 -168 5 -168 -28C-168 -94 -106 -146 -30 -146Z"/>`,
      ) +
      `${[-76, 16].map(x => at(x, -32, `<ellipse rx="28" ry="35" fill="none" stroke="#fff" stroke-width="16"/>${stroke('M5 16L27 42', '#fff', 16)}`)).join('')}`,
  )

/**
 * The dot sticks out above the envelope, to y = -138, while the bottom is at 112; the shift by 12
 * evens this out.
 */
export const envelope = () =>
  thing(
    at(
      0,
      12,
      large(`<rect x="-158" y="-112" width="316" height="224" rx="42" fill="${accent}"/>`) +
        medium(
          `<path fill="${white}" d="M-116 -112H116Q146 -112 154 -86L24 18Q0 36 -24 18L-154 -86Q-146 -112 -116 -112Z"/>`,
        ) +
        small(`<circle cx="138" cy="-104" r="34" fill="${pink}"/>`),
      -8,
    ),
  )

/**
 * Drawn upright and then turned by -45, which sends the ring to the upper left and the teeth to
 * the lower right. The shaft reaches further from 0, 0 than the ring does, hence the shift by -26
 * both ways.
 */
export const goldenKey = () =>
  thing(
    at(
      -26,
      -26,
      medium(
        stroke('M0 10V190M4 112H50M4 168H64', '#ffbd45', 40) +
          `<circle cy="-48" r="62" fill="none" stroke="${gold}" stroke-width="46"/>`,
      ),
      -45,
    ) + prop.sparkle(108, -104, 30, '#a184ff'),
  )

/**
 * The same shield as in wellProtected, so a change to its colour or tick should be made in both.
 */
export const safeShield = () => thing(at(0, -2, shield(mint, tick), 6, 1.85))
