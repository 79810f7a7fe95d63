import { accent, at, gold, large, medium, night, small, stroke, white } from './clay.ts'

/** Where a hand is, and how far it is turned. One that is held towards us is larger. */
export type Hand = [x: number, y: number, turn: number, scale?: number]

const glow = 'url(#glow)'
const capsule = `<rect x="-13" y="-21" width="26" height="42" rx="13" fill="${glow}"/>`
const arch = stroke('M-16 8Q0 -19 16 8', '#9be8ff', 11)
const pair = (left: string, right = left, dx = 0, dy = 0) =>
  at(158 + dx, 239 + dy, left) + at(242 + dx, 239 + dy, right)

const eyes = {
  open: pair(capsule),
  happy: pair(arch),
  closed: pair(stroke('M-16 -2Q0 14 16 -2', '#9be8ff', 10)),
  wink: pair(capsule, arch),
  left: pair(capsule, capsule, -16, 2),
  right: pair(capsule, capsule, 16, 2),
  up: pair(capsule, capsule, 4, -10),
  down: pair(capsule, capsule, 0, 8),
  worried: pair(
    at(0, 3, capsule, 0, 0.86) + stroke('M-17 -23L9 -31', '#9be8ff', 7),
    at(0, 3, capsule, 0, 0.86) + stroke('M17 -23L-9 -31', '#9be8ff', 7),
  ),
  dizzy: pair(stroke('M-13 -13L13 13M13 -13L-13 13', '#9be8ff', 10)),
}

const mouths = {
  smile: stroke('M186 263Q200 277 214 263', '#9be8ff', 7.5),
  laugh: `<path d="M184 261H216Q214 283 200 283T184 261Z" fill="${glow}" stroke="#9be8ff" stroke-width="5" stroke-linejoin="round"/>`,
  small: stroke('M193 268Q200 274 207 268', '#9be8ff', 7.5),
  sad: stroke('M188 276Q200 264 212 276', '#9be8ff', 7.5),
  oh: `<ellipse cx="200" cy="272" rx="8" ry="9" fill="${glow}"/>`,
}

export interface Pose {
  eyes?: keyof typeof eyes
  mouth?: keyof typeof mouths
  /** The hands at the left and the right of the picture; none is hidden behind the back. */
  left?: Hand | null
  right?: Hand | null
  /** Degrees that the whole figure leans to the right. */
  lean?: number
  /** What stands on its head: the wind-up key, unless it wears something else. */
  hat?: string
  /** Held things lie over the body and under the hands. */
  held?: string
}

const cloud =
  'M59.6 225.8A56 56 0 0 1 96.8 152.1A16 16 0 0 0 107.8 141.5A82 82 0 0 1 258.8 128.2A16 16 0 0 0 275.3 136.6A60 60 0 0 1 338.7 220.7A16 16 0 0 0 339.2 234.9A74 74 0 0 1 274 344L126 344A74 74 0 0 1 59.1 238.3A16 16 0 0 0 59.6 225.8Z'

export const windUpKey = small(
  stroke('M0 0V-46', '#ffbd45', 17) +
    `<g fill="none" stroke="${gold}" stroke-width="15"><ellipse cx="-27" cy="-58" rx="22" ry="18" transform="rotate(18 -27 -58)"/><ellipse cx="27" cy="-58" rx="22" ry="18" transform="rotate(-18 27 -58)"/></g>` +
    `<circle cy="-52" r="11" fill="#ffbd45"/>`,
)

const feet = small(
  `<ellipse cx="158" cy="346" rx="32" ry="20" fill="${accent}"/><ellipse cx="242" cy="346" rx="32" ry="20" fill="${accent}"/>`,
)

const visor =
  small(`<rect x="98" y="190" width="204" height="114" rx="57" fill="${night}"/>`) +
  `<path d="M124 223Q134 206 158 203" fill="none" stroke="#fff" stroke-opacity=".22" stroke-width="8" stroke-linecap="round"/>` +
  '<ellipse cx="130" cy="268" rx="12" ry="7.500" fill="#ff7fb0" opacity=".8"/><ellipse cx="270" cy="268" rx="12" ry="7.500" fill="#ff7fb0" opacity=".8"/>'

/** A mitten; the thumb stays on the body's side when the hand hangs down. */
function hand([x, y, turn, scale = 1]: Hand, side: 1 | -1) {
  const width = Math.abs(turn) > 90 ? -side * scale : side * scale
  return medium(
    `<path transform="translate(${x} ${y}) rotate(${turn}) scale(${width} ${scale})" fill="#6a86ff" d="M0 -30C18 -30 26 -16 26 2C26 20 15 31 0 31S-25 20 -25 5C-37 3 -39 -15 -28 -17C-21 -18 -18 -13 -16 -10C-14 -22 -10 -30 0 -30Z"/>`,
  )
}

/** The mascot: a small wind-up cloud, standing on y = 364 in a ground of 400 × 400. */
export function mascot({
  eyes: look = 'open',
  mouth = 'smile',
  left = [58, 288, -150],
  right = [342, 288, 150],
  lean = 0,
  hat,
  held = '',
}: Pose = {}) {
  return (
    `<g transform="rotate(${lean} 200 350)">` +
    (hat ? '' : at(188, 98, windUpKey, -4)) +
    feet +
    large(`<path d="${cloud}" fill="${white}"/>`) +
    visor +
    eyes[look] +
    mouths[mouth] +
    (hat ?? '') +
    held +
    (left ? hand(left, -1) : '') +
    (right ? hand(right, 1) : '') +
    '</g>'
  )
}
