import { accent, at, drawing, gold, medium, night, pink, sky, small, stroke } from './clay.ts'
import { crown, gem } from './levels.ts'
import { mascot } from './mascot.ts'
import { dot, shadow, sparkle } from './props.ts'

const bell = small(dot(0, 58, 17, '#ff9436') + dot(0, -62, 11, '#ffb53d'))
  + medium(`<path fill="${gold}" d="M0 -60C32 -60 46 -34 46 -6C46 18 54 28 62 38Q68 52 52 52H-52Q-68 52 -62 38C-54 28 -46 18 -46 -6C-46 -34 -32 -60 0 -60Z"/>`)
  + small(dot(42, -42, 16, pink))

export const ringing = () => drawing(420,
  shadow(194, 372, 130) + sparkle(60, 90, 13, '#a184ff') + stroke('M440 150Q458 176 450 206', '#ffc247', 8)
  + mascot({ eyes: 'happy', mouth: 'laugh', right: [350, 280, 30], lean: -4, held: at(368, 206, bell, 16) }),
  [20, -36, 450, 450])

/** Hills at dusk, dark enough for white words. */
export function cover() {
  const stars = [[70, 40, 3], [150, 74, 2], [210, 30, 4], [262, 84, 2], [366, 52, 3], [30, 110, 2]] as const
  return drawing(1200,
    '<linearGradient id="dusk" x2=".25" y2="1"><stop stop-color="#232a8c"/><stop offset=".55" stop-color="#6a5cff"/><stop offset="1" stop-color="#ffa9c9"/></linearGradient>'
    + '<rect width="400" height="260" fill="url(#dusk)"/>' + stars.map(([x, y, size]) => sparkle(x, y, size, '#fff')).join('')
    + `<circle cx="120" cy="176" r="58" fill="#ffd9c0" opacity=".16"/>${small(dot(120, 176, 36, gold))}`
    + medium('<path fill="#8a7bf7" d="M-30 200Q30 150 100 190T250 180T430 160V300H-30Z"/>')
    + medium('<path fill="#5a54dc" d="M-30 190Q50 222 140 212T290 196T430 220V300H-30Z"/>')
    + medium('<path fill="#343399" d="M-30 244Q70 216 180 238T430 226V300H-30Z"/>'),
    [0, 0, 400, 260])
}

/** In strokes: no font is at hand where pictures are made. */
const LETTERS: Record<string, string> = {
  U: 'M0 0V17Q0 26 9 26T18 17V0', S: 'M17 3Q14 0 9 0Q1 0 1 6.5T9 13T17 19.5T9 26Q3 26 0 22', E: 'M16 0H1V26H16M1 13H14',
  R: 'M1 26V0H9Q17 0 17 7T9 14H1M9 14L17 26', V: 'M0 0L9 26L18 0', I: 'M9 0V26M3 0H15M3 26H15', P: 'M1 26V0H9Q17 0 17 7.5T9 15H1',
}

function tag(ground: string, sign: string, word: string, ink: string) {
  const width = 80 + word.length * 26
  const letters = [...word].map((letter, place) => at(64 + place * 26, 17, stroke(LETTERS[letter] ?? '', ink, 5.5))).join('')
  return drawing(width, `<rect width="${width}" height="60" rx="30" fill="${ground}"/>${at(34, 30, sign, 0, 0.2)}${letters}`, [0, 0, width, 60])
}

export const ordinaryTag = () => tag(sky, gem('#8795bd', '#4a5677'), 'USER', '#4a5677')
export const memberTag = () => tag(accent, gem(gold, '#e07800'), 'VIP', '#fff')
export const gloryTag = () => tag(night, crown, 'SVIP', '#ffd772')
