/*
 * Composes the mascot's mood pictures, some with a small sign beside its head. The shapes are
 * joined into strings once, at import; mood wraps each string in a function, so drawing runs only
 * when a picture is asked for.
 */
import { at, drawing, medium, mint, pink, small, stroke, white } from './clay.ts'
import { mascot } from './mascot.ts'
import * as prop from './props.ts'

const mood = (shapes: string) => () => drawing(288, shapes, [0, -6, 400, 400])

const leaf =
  small(`<path fill="${mint}" d="M-34 30Q-40 -34 36 -36Q42 30 -34 30Z"/>`) + stroke('M-40 38L10 -10', '#1f9f80', 6)
/**
 * The join is needed: adding the bare array to a string would put commas between the circles.
 */
const speech =
  medium(`<path fill="${pink}" d="M-26 -42H26A40 40 0 0 1 26 38H-8L-38 58L-32 37A40 40 0 0 1 -26 -42Z"/>`) +
  [-28, 0, 28].map(x => prop.dot(x, -2, 9, '#fff')).join('')
const battery =
  medium(
    `<rect x="-56" y="-34" width="106" height="68" rx="18" fill="${mint}"/><rect x="48" y="-13" width="16" height="26" rx="7" fill="${mint}"/>`,
  ) + `<path fill="${white}" d="M6 -26L-22 5H-5L-11 26L17 -6H0Z"/>`

export const happy = mood(
  prop.sparkle(330, 62, 26) +
    prop.sparkle(70, 70, 17, '#a184ff') +
    mascot({ eyes: 'happy', mouth: 'laugh', left: [44, 166, -20], right: [356, 166, 20] }),
)
export const calm = mood(
  mascot({ eyes: 'closed', mouth: 'small', left: [150, 334, 70], right: [250, 334, -70] }) + at(334, 76, leaf),
)
/**
 * The laptop's base, 232 wide, shrinks by 0.72 to 167 and spans about x = 117 to 283, so hands at
 * 108 and 292 sit at its two ends.
 */
export const busy = mood(
  mascot({
    eyes: 'down',
    mouth: 'small',
    left: [108, 342, 70],
    right: [292, 342, -70],
    held: at(200, 336, prop.laptop, 0, 0.72),
  }) + at(334, 76, prop.gear('#ffbd45'), 0, 0.8),
)
export const chatty = mood(mascot({ eyes: 'wink', mouth: 'laugh', left: [42, 166, -20] }) + at(326, 66, speech))
export const charging = mood(mascot({ eyes: 'closed', mouth: 'oh', lean: -5 }) + at(324, 72, battery, 12))
