/*
 * Draws the mascot ringing a bell, a wide cover of hills, and three name tags. Each export is a
 * function that builds its SVG when called. The tags share one layout, whose width follows the
 * word and whose letters are stroke paths looked up one by one.
 */
import { accent, at, drawing, gold, medium, night, pink, sky, small, stroke } from './clay.ts'
import { crown, gem } from './levels.ts'
import { mascot } from './mascot.ts'
import { dot, shadow, sparkle } from './props.ts'

/**
 * Later shapes cover earlier ones, so the lower dot, from y = 41 to 75, comes first: the body,
 * which ends at 52, hides its upper part.
 */
const bell =
  small(dot(0, 58, 17, '#ff9436') + dot(0, -62, 11, '#ffb53d')) +
  medium(
    `<path fill="${gold}" d="M0 -60C32 -60 46 -34 46 -6C46 18 54 28 62 38Q68 52 52 52H-52Q-68 52 -62 38C-54 28 -46 18 -46 -6C-46 -34 -32 -60 0 -60Z"/>`,
  ) +
  small(dot(42, -42, 16, pink))

export const ringing = () =>
  drawing(
    420,
    shadow(194, 372, 130) +
      sparkle(60, 90, 13, '#a184ff') +
      stroke('M440 150Q458 176 450 206', '#ffc247', 8) +
      mascot({ eyes: 'happy', mouth: 'laugh', right: [350, 280, 30], lean: -4, held: at(368, 206, bell, 16) }),
    [20, -36, 450, 450],
  )

/** Hills at dusk, dark enough for white words. */
export function cover() {
  const stars = [
    [92, 44, 3],
    [150, 74, 2],
    [210, 30, 4],
    [262, 84, 2],
    [340, 96, 3],
    [30, 110, 2],
  ] as const
  // Order makes the depth: sky, stars, two faint rings and their disc, then the hills from far to
  // near, which hide the disc's lower edge. The hills run from x = -30 to 430 and down to 300,
  // past the 400 by 260 view, so their ends stay out of sight.
  return drawing(
    1200,
    '<linearGradient id="dusk" x2=".25" y2="1"><stop stop-color="#232a8c"/><stop offset=".55" stop-color="#6a5cff"/><stop offset="1" stop-color="#ffa9c9"/></linearGradient>' +
      '<rect width="400" height="260" fill="url(#dusk)"/>' +
      stars.map(([x, y, size]) => sparkle(x, y, size, '#fff')).join('') +
      `<g opacity=".12">${dot(190, 160, 66, '#ffd9c0')}</g><g opacity=".2">${dot(190, 160, 48, '#ffd9c0')}</g>${dot(190, 160, 32, '#ffe9c4')}` +
      '<path fill="#7565ee" d="M-30 170Q30 116 110 158T260 152T430 136V300H-30Z"/>' +
      '<path fill="#534bcf" d="M-30 160Q50 196 140 186T290 170T430 196V300H-30Z"/>' +
      '<path fill="#343399" d="M-30 214Q70 186 180 206T430 196V300H-30Z"/>',
    [0, 0, 400, 260],
  )
}

/** In strokes: no font is at hand where pictures are made. */
const LETTERS: Record<string, string> = {
  U: 'M0 0V17Q0 26 9 26T18 17V0',
  S: 'M17 3Q14 0 9 0Q1 0 1 6.5T9 13T17 19.5T9 26Q3 26 0 22',
  E: 'M16 0H1V26H16M1 13H14',
  R: 'M1 26V0H9Q17 0 17 7T9 14H1M9 14L17 26',
  V: 'M0 0L9 26L18 0',
  I: 'M9 0V26M3 0H15M3 26H15',
  P: 'M1 26V0H9Q17 0 17 7.5T9 15H1',
}

function tag(ground: string, sign: string, word: string, ink: string) {
  // USER gives 80 + 4 * 26 = 184. Its letters start at 64, 90, 116 and 142; the last is about 18
  // wide, which leaves some 24 free at the right for the round end.
  const width = 80 + word.length * 26
  const letters = [...word]
    .map((letter, place) => at(64 + place * 26, 17, stroke(LETTERS[letter] ?? '', ink, 5.5)))
    .join('')
  return drawing(
    width,
    `<rect width="${width}" height="60" rx="30" fill="${ground}"/>${at(34, 30, sign, 0, 0.2)}${letters}`,
    [0, 0, width, 60],
  )
}

export const ordinaryTag = () => tag(sky, gem('#8795bd', '#4a5677'), 'USER', '#4a5677')
export const memberTag = () => tag(accent, gem(gold, '#e07800'), 'VIP', '#fff')
export const gloryTag = () => tag(night, crown, 'SVIP', '#ffd772')
