/*
 * Draws the pictures for draws, prizes and the check-in. Most shapes are strings around 0, 0,
 * built at import; alone moves one to 200, 200, scales and turns it, and returns a function that
 * draws it when called. Some shapes serve several pictures: box and withCalendar return in the
 * banners, and the egg's pieces share one outline and one crack. Within a picture, later shapes
 * cover earlier ones, so the order of the joined strings matters.
 */
import { accent, at, drawing, gold, large, medium, mint, pink, sky, small, stroke, white } from './clay.ts'
import { mascot } from './mascot.ts'
import * as prop from './props.ts'

// Things of the draws and the check-in. Each stands around its own middle.

const question = (colour: string) =>
  stroke('M-21 -22C-21 -52 23 -52 23 -23C23 -4 0 -6 0 14', colour, 15) + prop.dot(0, 40, 9.5, colour)

const star = (colour: string) =>
  `<path d="M0 -42L13 -15L42 -11L21 10L26 39L0 25L-26 39L-21 10L-42 -11L-13 -15Z" fill="${colour}" stroke="${colour}" stroke-width="14" stroke-linejoin="round"/>`

/**
 * The stroke in the fill's own colour rounds the corners and adds 10 on each side, so paths are
 * drawn that much smaller than the face should look.
 */
const face = (path: string, colour: string) =>
  `<path d="${path}" fill="${colour}" stroke="${colour}" stroke-width="20" stroke-linejoin="round"/>`

/**
 * The question marks are skewed to lie on the side walls: the left wall's edge falls 44 over 112,
 * about 21 degrees, close to the 22 used. The order is walls, marks, lid, ribbon, bow; the lid
 * must follow the walls to cover their upper edges.
 */
const box =
  large(face('M-112 -48L0 -4V132L-112 84Z', '#ff8db6') + face('M112 -48L10 -4V128L112 84Z', '#f0609a')) +
  `<g transform="translate(-58 54) skewY(22)">${small(at(0, 0, question('#fff'), 0, 0.78))}</g>` +
  `<g transform="translate(62 52) skewY(-22)">${small(at(0, 0, question('#ffe9f2'), 0, 0.78))}</g>` +
  medium(face('M-124 -70L0 -118L124 -70V-46L0 4L-124 -46Z', '#ff7fae')) +
  small(face('M-122 -72L0 -118L122 -72L0 -24Z', '#ffb9d3')) +
  small(stroke('M-64 -102L66 -46V-16M64 -102L-66 -46V-16', '#ffc84f', 20)) +
  at(
    0,
    -80,
    small(
      `<path d="M0 0C-18 -56 -76 -56 -70 -22C-66 -2 -30 0 0 0ZM0 0C18 -56 76 -56 70 -22C66 -2 30 0 0 0Z" fill="none" stroke="${gold}" stroke-width="20" stroke-linejoin="round"/>`,
    ) + small(prop.dot(0, -2, 18, '#ffc84f')),
  )

/**
 * Egg outline from y = -140 to 128, widest at 108 on either side. The crack and the clip below are
 * measured against these numbers, so change them together.
 */
const SHELL = 'M0 -140C62 -140 108 -44 108 28C108 92 62 128 0 128S-108 92 -108 28C-108 -44 -62 -140 0 -140Z'
/**
 * Continues a path that starts at -130 10. It ends at 130, beyond the shell on both sides, so the
 * cut goes right through. Both pieces use it, one closed at y = 150 and the other at -150, past
 * the shell's ends; thus they meet exactly along the zigzag. The clip's id is fixed, so a drawing
 * should hold one piece only.
 */
const CRACK = 'L-108 10L-74 38L-40 6L-2 42L36 6L72 38L108 10L130 10'
const PALE = '#ffeebb'
/**
 * Stays above y = 6, the highest point of the crack, so that it fits the whole egg and the loose
 * cap alike.
 */
const gleam = `<g opacity=".75">${stroke('M-66 -36Q-56 -80 -28 -104', '#fff', 14)}${prop.dot(-72, -6, 7, '#fff')}</g>`

const nest =
  medium('<rect x="-112" y="102" width="224" height="54" rx="27" fill="#8b6bff"/>') +
  stroke('M-84 132H84', '#c3b2ff', 6)
const egg = nest + large(`<path d="${SHELL}" fill="${gold}"/>`) + gleam + small(at(4, 6, question('#e07b12'), 0, 1.15))

/** What is left of the shell above or below its crack. */
const shellPiece = (side: 1 | -1, colour: string) =>
  `<clipPath id="piece"><path d="M-130 10${CRACK}V${side * 150}H-130Z"/></clipPath>${medium(`<g clip-path="url(#piece)"><path d="${SHELL}" fill="${colour}"/></g>`)}`

const calendar =
  medium(`<rect x="-84" y="-74" width="168" height="160" rx="30" fill="${white}"/>`) +
  small(`<path d="M-84 -26V-46Q-84 -76 -54 -76H54Q84 -76 84 -46V-26Z" fill="${pink}"/>`) +
  small(stroke('M-40 -92V-62M40 -92V-62', '#ffbd45', 16)) +
  small(stroke('M-34 28L-8 54L38 4', '#2fc4a0', 22))

/**
 * Shared by both chests. Its bands span x = -88 to -60 and 60 to 88, and the bar across the top
 * hides the seam where a lid meets it at y = 0.
 */
const chestFoot =
  medium(`<path d="M-124 0H124V84Q124 112 96 112H-96Q-124 112 -124 84Z" fill="${accent}"/>`) +
  small(
    `<path d="M-88 0H-60V112H-88ZM60 0H88V112H60Z" fill="#ffc247"/><rect x="-132" y="-10" width="264" height="26" rx="13" fill="#ffc247"/>`,
  )

const crown =
  large(
    `<path d="M-104 76L-124 -52L-58 -4L0 -92L58 -4L124 -52L104 76Z" fill="${gold}" stroke="${gold}" stroke-width="22" stroke-linejoin="round"/>`,
  ) +
  small(`<rect x="-122" y="66" width="244" height="44" rx="22" fill="#ffb53d"/>`) +
  small(prop.dot(-126, -64, 21, pink) + prop.dot(0, -106, 23, pink) + prop.dot(126, -64, 21, pink)) +
  small(face('M0 0L16 22L0 44L-16 22Z', '#7c6bff'))

const yuan =
  medium(`<circle r="100" fill="${gold}"/>`) +
  '<circle r="76" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="8"/>' +
  small(stroke('M-28 -40L0 -4L28 -40M0 -4V46M-28 2H28M-28 24H28', '#e8861a', 13))

/** One thing, filling its picture. */
const alone =
  (width: number, shapes: string, scale = 1, turn = 0) =>
  () =>
    drawing(width, at(200, 200, shapes, turn, scale))

export const blindBox = alone(520, box, 1.34)
/**
 * Egg and nest together reach from y = -140 to 156, so the shift by -8 centres them: 148 each way,
 * or about 192 after scaling by 1.3, just within the 200 at hand.
 */
export const wholeEgg = alone(320, at(0, -8, egg), 1.3)
/**
 * The ellipse is the inside of the shell: it lies behind the lower piece, which hides all of it
 * but the part above the crack.
 */
export const brokenEgg = alone(
  320,
  at(0, -8, `${nest}<ellipse cy="22" rx="104" ry="26" fill="#e0a548"/>${shellPiece(1, PALE)}`),
  1.3,
)
/**
 * Keeps the width, shift and scale of brokenEgg, so that the two pictures, laid over each other,
 * join at the crack.
 */
export const eggCap = alone(320, at(0, -8, shellPiece(-1, gold) + gleam), 1.3)

/** Its head is at the left, and strikes downwards. */
export const hammer = alone(
  300,
  medium(stroke('M-80 0H160', '#ffd98a', 34)) +
    small(stroke('M104 0H164', '#7c6bff', 42)) +
    large(`<rect x="-164" y="-88" width="124" height="176" rx="30" fill="${pink}"/>`) +
    small(
      `<rect x="-174" y="-108" width="144" height="42" rx="21" fill="${white}"/><rect x="-174" y="66" width="144" height="42" rx="21" fill="${white}"/>`,
    ) +
    small(at(-102, 0, star('#ffe08a'), 0, 0.66)),
)

/**
 * The mascot is scaled by 0.72 from its corner, so its middle at x = 200 lands on 58 + 144 = 202,
 * half of the card's 404.
 */
export const cardBack = () =>
  drawing(
    404,
    large(`<rect width="404" height="524" rx="48" fill="${accent}"/>`) +
      '<rect x="22" y="22" width="360" height="480" rx="32" fill="none" stroke="#ffe08a" stroke-opacity=".85" stroke-width="5"/>' +
      `<circle cx="202" cy="226" r="140" fill="#fff" opacity=".12"/>${at(58, 70, mascot({ eyes: 'wink', left: null, right: null }), 0, 0.72)}` +
      prop.sparkle(66, 70, 20, '#ffe08a') +
      prop.sparkle(62, 366, 12, '#fff') +
      prop.sparkle(344, 360, 15, '#ffe08a') +
      small(prop.dot(316, 100, 46, gold)) +
      at(316, 101, question('#fff'), 10, 0.58),
    [0, 0, 404, 524],
  )

/** The disc shows through it: 570 of its 660. */
export const wheelRim = () =>
  drawing(
    990,
    medium(`<circle cx="330" cy="330" r="304" fill="none" stroke="${gold}" stroke-width="46"/>`) +
      Array.from({ length: 24 }, (_, index) =>
        at(330, 330, prop.dot(0, -304, 8, index % 2 ? '#fff' : '#f0801c'), index * 15),
      ).join(''),
    [0, 0, 660, 660],
  )

/**
 * The round end is an arc of radius 124 about 0, -62, where the white dot also sits. Top and tip
 * are at -186 and 186, so the whole is centred without a shift.
 */
export const wheelPointer = alone(
  180,
  large(`<path d="M0 186C-40 110 -124 30 -124 -62A124 124 0 0 1 124 -62C124 30 40 110 0 186Z" fill="${pink}"/>`) +
    medium(prop.dot(0, -62, 52, white)),
)

/**
 * The lid's strokes at x = -74 and 74 are 28 wide and so continue the bands of chestFoot, which is
 * drawn last to cover their lower ends.
 */
export const closedChest = alone(
  200,
  medium(`<path d="M-124 0V-30Q-124 -104 -50 -104H50Q124 -104 124 -30V0Z" fill="${accent}"/>`) +
    small(stroke('M-74 -4V-90M74 -4V-90', '#ffc247', 28)) +
    chestFoot,
  1.4,
)

/**
 * The coins come after the open lid and before chestFoot, which hides their lower parts and makes
 * them seem to lie inside.
 */
export const openChest = alone(
  200,
  at(
    0,
    14,
    medium('<path d="M-120 0L-132 -96Q-134 -134 -96 -134H96Q134 -134 132 -96L120 0Z" fill="#5a55d6"/>') +
      at(-62, -20, prop.coin, 0, 1.7) +
      at(64, -18, prop.coin, 0, 1.6) +
      at(0, -40, prop.coin, 0, 1.9) +
      prop.sparkle(76, -92, 22, '#fff3c4') +
      chestFoot,
  ),
  1.4,
)

// Prizes

export const coins = alone(200, at(58, -40, yuan, 14, 0.82) + at(-30, 26, yuan, -10), 1.3)
export const cards = alone(200, at(10, -22, prop.card(mint), 12) + at(-8, 18, prop.card(accent), -8), 2.3)
export const starCoin = alone(
  200,
  medium(`<circle r="100" fill="${accent}"/>`) +
    `<circle r="78" fill="none" stroke="${sky}" stroke-width="7"/>${small(star('#fff'))}`,
  1.6,
  -10,
)
/**
 * A finished picture, unlike the gem of levels.ts, which takes colours and is used as a shape.
 */
export const gem = alone(
  200,
  medium(face('M-58 -66H58L98 -16L0 88L-98 -16Z', '#3fd6b4')) +
    `<g opacity=".7">${stroke('M-92 -16H92M-30 -64L-42 -16L0 80L42 -16L30 -64', '#fff', 7)}</g>${prop.sparkle(88, -78, 20)}`,
  1.55,
)
/**
 * The full disc gives the lower colour, a half disc paints over its top, and the white stroke
 * covers the join. The turn of -20 tilts them all together.
 */
export const capsule = alone(
  200,
  medium(`<circle r="100" fill="${sky}"/>`) +
    medium(`<path d="M-100 0A100 100 0 0 1 100 0Z" fill="${pink}"/>`) +
    small(stroke('M-100 0H100', '#fff', 16)) +
    small(at(0, -52, star('#ffe08a'), 0, 0.5)),
  1.55,
  -20,
)
export const memberCrown = alone(200, crown, 1.25, -6)

// The mascot

const withCalendar =
  prop.sparkle(40, 96, 15) +
  prop.sparkle(330, 60, 12, '#a184ff') +
  prop.shadow(214, 374, 160) +
  mascot({
    eyes: 'happy',
    mouth: 'laugh',
    left: [42, 166, -20],
    right: [392, 316, -40],
    lean: -4,
    held: at(336, 304, calendar, 12, 0.78),
  })

export const checkingIn = () => drawing(560, withCalendar, [-6, -24, 440, 440])

/** A wide picture for the activity centre; its left half is kept for words. */
export function banner(from: string, to: string, shapes: string) {
  // The shapes go on last, over the ground and its pale circles, in a view of 700 by 300. Callers
  // place them themselves and should stay right of x = 350 to keep the words' half free.
  return drawing(
    1050,
    `<linearGradient id="ground" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><rect width="700" height="300" fill="url(#ground)"/>` +
      `<g fill="#fff" opacity=".1"><circle cx="530" cy="170" r="210"/><circle cx="530" cy="170" r="140"/><circle cx="30" cy="-10" r="110"/></g>` +
      prop.sparkle(330, 60, 12, '#ffe08a') +
      prop.sparkle(660, 44, 10, '#fff') +
      shapes,
    [0, 0, 700, 300],
  )
}

/**
 * The mascot's 400 units shrink to 248, from x = 430 to 678. The box comes later and overlaps it
 * in front.
 */
export const boxBanner = () =>
  banner(
    '#3f6bf5',
    '#8a4df0',
    at(
      430,
      24,
      mascot({ eyes: 'happy', mouth: 'laugh', left: [48, 156, -20], right: [352, 156, 20], lean: 6 }),
      0,
      0.62,
    ) +
      at(440, 208, box, -10, 0.54) +
      at(646, 240, yuan, 16, 0.34),
  )
/**
 * At 0.7 the scene's leftmost sparkle, at x = 25, lands near 397, clear of the left half.
 */
export const checkinBanner = () => banner('#f2643c', '#f0509a', at(380, 12, withCalendar, 0, 0.7))
