/*
 * Draws three states of one garden bed, and a farmer who stands alone, in a landscape and on a
 * banner. The shared parts are strings built once when the module loads, so a change to the farmer
 * shows in the three pictures he is in. The exports are functions that wrap those parts in a
 * finished picture.
 */
import { at, drawing, gold, large, medium, mint, pink, small, stroke, white } from './clay.ts'
import { mascot } from './mascot.ts'
import * as prop from './props.ts'
import { banner } from './rewards.ts'

/** Grows from 0, 0 to the upper right. */
const leaf = (colour: string) =>
  small(`<path d="M0 0C-6 -44 26 -74 76 -72C80 -26 48 4 0 0Z" fill="${colour}"/>`) +
  `<g opacity=".5">${stroke('M10 -9L52 -50', '#fff', 5)}</g>`
/**
 * The leaf points to the upper right and turns clockwise, so a larger turn lays the pair flatter.
 * The second leaf is mirrored at x = 0, so both grow from one point.
 */
const leaves = (colour: string, turn: number, scale: number) =>
  at(0, 0, leaf(colour), turn, scale) + `<g transform="scale(-1 1)">${at(0, 0, leaf(colour), turn, scale)}</g>`

/** A raised bed in a ground of 400 × 320. A crop stands in it at 200, 200. */
const bed = (soil: string, furrow: string) =>
  medium('<rect x="8" y="160" width="384" height="146" rx="70" fill="#58c47c"/>') +
  medium(`<rect x="30" y="136" width="340" height="136" rx="66" fill="${soil}"/>`) +
  stroke(
    'M84 186Q112 170 144 178M262 176Q290 168 316 186M104 234Q134 248 166 242M240 244Q272 248 298 232',
    furrow,
    10,
  ) +
  small(prop.dot(72, 214, 9, '#d6ae8a') + prop.dot(326, 212, 7, '#d6ae8a') + prop.dot(204, 250, 6, '#d6ae8a')) +
  small(stroke('M30 298L20 272M42 300L44 266M54 302L68 278M360 300L354 276M372 298L382 274', '#8fe6a4', 11))

const plot = (shapes: string) => () => drawing(400, shapes, [0, 0, 400, 320])

/**
 * The dark hole is smaller than its rim and lies 4 lower, so 12 of the rim show above it and 4
 * below.
 */
export const emptyPlot = plot(
  `${bed('#bd8d68', '#a37553')}<ellipse cx="200" cy="204" rx="46" ry="20" fill="#9a6c4b"/><ellipse cx="200" cy="208" rx="34" ry="12" fill="#70482f"/>`,
)
export const growingPlot = plot(
  `${bed('#96674a', '#7c5138')}<ellipse cx="200" cy="208" rx="58" ry="20" fill="#70482f"/>` +
    small(stroke('M200 208V150', '#43bd6e', 14)) +
    at(200, 202, leaves('#6fdc8c', 14, 0.9)),
)
export const ripePlot = plot(
  bed('#96674a', '#7c5138') +
    at(200, 216, leaves('#3dbb74', 4, 1.5) + leaves('#6fdc8c', 36, 1.3)) +
    prop.sparkle(62, 84, 22) +
    prop.sparkle(340, 60, 17) +
    prop.sparkle(362, 112, 10, '#fff3c4'),
)

/**
 * Already in the mascot's coordinates, since `mascot` adds a hat without moving it.
 */
const strawHat = at(
  190,
  128,
  medium(`<ellipse rx="138" ry="30" fill="${gold}"/>`) +
    medium('<path d="M-72 -4C-76 -92 76 -92 72 -4Q0 14 -72 -4Z" fill="#ffd36b"/>') +
    small(`<path d="M-70 -28Q0 -10 70 -28L73 -4Q0 16 -73 -4Z" fill="${pink}"/>`),
  -6,
)

/** Pours to the left. */
const wateringCan =
  small(stroke('M30 -26C84 -44 84 36 36 26', '#2fc4a0', 13) + stroke('M-36 18L-88 -26', '#45d1ad', 17)) +
  medium(`<rect x="-46" y="-42" width="92" height="88" rx="22" fill="${mint}"/>`) +
  small(at(-94, -31, `<ellipse rx="10" ry="22" fill="${gold}"/>`, 40))

/**
 * Drops and sprout lie outside the mascot's group, so its lean doesn't move them. After turn,
 * scale and lean the can's mouth ends near -53, 319, just above the drops. Change any of these and
 * the drops must be moved by hand.
 */
const farmer =
  prop.shadow(200, 372, 130) +
  mascot({
    eyes: 'happy',
    mouth: 'laugh',
    hat: strawHat,
    left: [96, 284, -70],
    right: [352, 176, 24],
    lean: -3,
    held: at(38, 300, wateringCan, -22, 0.9),
  }) +
  stroke('M-70 326L-76 340M-54 336L-56 352M-88 314L-98 324', '#6ec2ff', 8) +
  at(-68, 384, leaves('#43c477', 0, 0.36))

/**
 * The box starts at -110 because can, drops and sprout reach left of 0. The height is 560 × 390 /
 * 510, rounded to 428.
 */
export const farming = () => drawing(560, farmer, [-110, 10, 510, 390])

const cloud = medium(`<path d="M-50 20A22 22 0 0 1 -42 -22A34 34 0 0 1 22 -28A26 26 0 0 1 50 20Z" fill="${white}"/>`)
const tree =
  small(stroke('M0 0V-40', '#b9713f', 12)) +
  medium(prop.dot(0, -62, 36, '#43c477')) +
  prop.dot(-12, -66, 5, '#ff7fb0') +
  prop.dot(14, -52, 5, '#ff7fb0')

/**
 * The hills run past the left, right and lower edges of the 700 × 300 box, so their shaded borders
 * are cut away there.
 */
const hills =
  large('<path d="M-40 250Q150 170 380 232T740 190V360H-40Z" fill="#9be3a0"/>') +
  at(668, 222, tree, 0, 0.9) +
  small(stroke('M44 232H190M60 220V256M98 216V252M136 216V252M174 218V254', '#fff6e0', 9)) +
  large('<path d="M-40 280Q200 226 420 266T740 256V360H-40Z" fill="#6fd48a"/>')

/** Without a sky: the page lays its own behind, by day or by night. */
export const farmLand = () =>
  drawing(
    1050,
    at(420, 52, cloud, 0, 0.6) + at(650, 78, cloud, 0, 0.46) + hills + at(452, 80, farmer, 0, 0.53),
    [0, 0, 700, 300],
  )

export const farmBanner = () => banner('#0f9f78', '#2a9be0', at(420, 22, farmer, 0, 0.66))
