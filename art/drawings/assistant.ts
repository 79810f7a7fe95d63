/*
 * Draws two scenes with the mascot, one with a laptop between two speech bubbles and one with a
 * warning sign in its hand. Bubbles and sign are built around their own 0, 0, and `at` sets them
 * into the scene.
 */
import { accent, at, drawing, gold, medium, sky, small, stroke } from './clay.ts'
import { mascot } from './mascot.ts'
import * as prop from './props.ts'

const speech = (colour: string, inside: string) =>
  medium(
    `<path fill="${colour}" d="M-24 -40H24A36 36 0 0 1 24 32H-8L-34 50Q-40 53 -38 46L-34 31A36 36 0 0 1 -24 -40Z"/>`,
  ) + inside

const dots = [-24, 0, 24].map(x => prop.dot(x, -4, 7.5, '#fff')).join('')
const brackets = stroke('M-18 -17L-32 -4L-18 9M18 -17L32 -4L18 9M5 -21L-5 13', '#fff', 7)

/**
 * The sky bubble is flipped so that its tail points right, towards the mascot. The brackets stay
 * outside the flipped group, or their slash would lean the other way.
 */
export const advising = () =>
  drawing(
    600,
    prop.shadow(200, 376, 150) +
      prop.sparkle(150, 4, 11, '#a184ff') +
      prop.sparkle(398, 168, 13) +
      mascot({
        eyes: 'wink',
        mouth: 'laugh',
        left: [108, 342, 70],
        right: [358, 236, 20],
        held: at(200, 342, prop.laptop, 0, 0.62),
      }) +
      at(330, 50, speech(accent, dots), 8, 1.05) +
      at(52, 84, `<g transform="scale(-1 1)">${speech(sky, '')}</g>${brackets}`, -10, 0.8),
    [-22, -34, 444, 444],
  )

const sign =
  small(stroke('M0 40V150', '#b3c3fb', 15)) +
  medium(`<path fill="${gold}" d="M-17 -62Q0 -90 17 -62L70 30Q86 60 52 60H-52Q-86 60 -70 30Z"/>`) +
  stroke('M0 -28V12', '#fff', 16) +
  prop.dot(0, 38, 9.5, '#fff')

/**
 * Set at 366, 160 and turned by 8 degrees, the post passes through about 349, 280, where the right
 * hand closes over it. Move one and the other must follow.
 */
export const warning = () =>
  drawing(
    480,
    prop.shadow(194, 372, 130) +
      mascot({ eyes: 'worried', mouth: 'oh', right: [350, 280, 10], lean: -4, held: at(366, 160, sign, 8) }),
    [10, -24, 440, 440],
  )
