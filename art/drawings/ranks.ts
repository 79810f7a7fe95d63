/*
 * Builds the member emblems as shapes around 0, 0 and turns them into pictures, beside a crest and
 * a stamp. EMBLEMS feeds levelEmblems, a list of functions in the same order, so moving an entry
 * moves its picture to another index.
 */
import { accent, at, drawing, gold, medium, pink, sky, small } from './clay.ts'
import { crown, gem } from './levels.ts'
import { dot, sparkle } from './props.ts'

// One emblem for each member level. Each stands around its own middle, about 200 wide.

const starPath = (outer: number) =>
  `M${Array.from({ length: 10 }, (_, index) => {
    const radius = index % 2 ? outer * 0.52 : outer
    return `${(Math.sin((index * Math.PI) / 5) * radius).toFixed(1)} ${(-Math.cos((index * Math.PI) / 5) * radius).toFixed(1)}`
  }).join('L')}Z`
/**
 * Half of the stroke lies outside the path, so each tip reaches a tenth further than outer: 96
 * becomes about 105.6. Allow for this when fitting a star into a disc.
 */
const starShape = (outer: number, colour: string) =>
  `<path d="${starPath(outer)}" fill="${colour}" stroke="${colour}" stroke-width="${outer / 5}" stroke-linejoin="round"/>`

/**
 * The ribbon goes first, so that the disc, centred at y = -20 and ending at 60, covers its upper
 * ends.
 */
const medal = (metal: string, shade: string, ribbon: string) =>
  small(`<path fill="${ribbon}" d="M-44 20L-72 88L-40 84L-22 106L0 50L22 106L40 84L72 88L44 20Z"/>`) +
  at(0, -20, medium(dot(0, 0, 80, metal)) + dot(0, 0, 58, shade) + small(at(0, 2, starShape(38, '#fff'))))

export const diamond = gem(accent, '#3a2fb0') + sparkle(76, -70, 28, '#fff')
/**
 * A five-pointed star is taller above its centre than below: 96 against 78. Moving it down by 10
 * puts its outline in the middle.
 */
export const star = at(0, 10, medium(starShape(96, '#c56bff')) + small(starShape(46, '#ffe3f6'))) + sparkle(78, -72, 24)

const EMBLEMS = [
  gem(sky, '#5f6c8a'),
  medal('#d5dcee', '#9ba9cc', accent),
  medal(gold, '#f09a1a', pink),
  diamond,
  star,
  crown,
]

/**
 * The view runs from -116 to 116 across, because the emblems stand around 0, 0 and not around 200,
 * 200.
 */
export const levelEmblems = EMBLEMS.map(shapes => () => drawing(216, shapes, [-116, -112, 232, 232]))

export const memberCrest = () =>
  drawing(300, at(200, 210, crown, 8, 1.6) + sparkle(44, 86, 24, '#fff') + sparkle(366, 330, 16, '#fff'))

/** 售罄 on a stamp, in strokes: no font is at hand where pictures are made. */
export const soldOut = () =>
  drawing(
    180,
    '<circle r="92" fill="#3a4158" fill-opacity=".92"/><circle r="80" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="3" stroke-dasharray="2 8" stroke-linecap="round"/>' +
      '<g transform="rotate(-14)" fill="none" stroke="#fff" stroke-width="4.4" stroke-linecap="round" stroke-linejoin="round">' +
      '<path transform="translate(-63 -31)" d="M17 1L4 20M13 11V38M34 1L36 9M13 11H56M13 20H52M13 29H52M13 38H57M35 11V38M13 46H51V61H13Z"/>' +
      '<path transform="translate(3 -31)" d="M3 5H30M16 0V11M6 11H27M6 17H27V24H6M16 17V24M6 17Q7 28 2 33M38 2V8Q38 12 34 14M38 2H49V12H58M35 18H53Q48 28 34 31M38 20Q46 29 58 31M17 35L10 43M15 40H52M3 48H58M31 40V62M12 54V62H50V54"/></g>',
    [-96, -96, 192, 192],
  )
