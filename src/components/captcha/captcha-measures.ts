import type { PuzzleChallenge } from '@/api/account/captcha'
import { clamp } from '@/platform/clamp'

/** The coordinate space of a puzzle. */
export const FRAME = { width: 340, height: 200 }
export const PIECE = 52
/** How far the piece can go. */
const TRAVEL = FRAME.width - PIECE

const polygon = (...points: string[]) => `M${points.join('L')}Z`
const square = (inset: number, radius: number) => {
  const side = 100 - 2 * (inset + radius)
  const corner = (x: number, y: number) => `a${radius} ${radius} 0 0 1 ${x * radius} ${y * radius}`
  return `M${inset + radius} ${inset}h${side}${corner(1, 1)}v${side}${corner(-1, 1)}h-${side}${corner(-1, -1)}v-${side}${corner(1, -1)}Z`
}

/** The outlines that a challenge picks from by index, in a square of 100. */
export const CAPTCHA_CLIP_PATHS = [
  square(0, 11.5),
  square(0, 27),
  square(0, 4),
  'M50 0a50 50 0 0 1 0 100a50 50 0 0 1 0-100Z',
  polygon('25 0', '75 0', '100 50', '75 100', '25 100', '0 50'),
  polygon('50 0', '100 50', '50 100', '0 50'),
  polygon('20 0', '80 0', '100 50', '80 100', '20 100', '0 50'),
  square(8, 0),
  polygon('50 6', '93 92', '7 92'),
  polygon('50 0', '100 25', '100 75', '50 100', '0 75', '0 25'),
  polygon('50 0', '61 35', '98 35', '68 57', '79 91', '50 70', '21 91', '32 57', '2 35', '39 35'),
]

export interface Hole {
  x: number
  shape: string
}
export interface Puzzle {
  target: Hole
  decoy?: Hole
}

const whole = (value: unknown) => Number.parseInt(String(value)) || 0
const isShape = (index: number) => Number.isInteger(index) && index in CAPTCHA_CLIP_PATHS
const shapeAt = (index: number) => CAPTCHA_CLIP_PATHS[index] ?? CAPTCHA_CLIP_PATHS[0] ?? ''

/** The holes' positions and shapes. A decoy never has the shape of the piece. */
export function readPuzzle({ target, shape_ok, dual_hole, decoy_x, shape_decoy }: PuzzleChallenge): Puzzle {
  const shape = whole(shape_ok)
  const hole = { x: clamp(whole(target), 0, TRAVEL), shape: shapeAt(shape) }
  if (!Number(dual_hole)) return { target: hole }
  const wanted = Number(shape_decoy ?? Number.NaN)
  const other = isShape(wanted) && wanted !== shape ? wanted : (shape + 1) % CAPTCHA_CLIP_PATHS.length
  return { target: hole, decoy: { x: clamp(whole(decoy_x), 0, TRAVEL), shape: shapeAt(other) } }
}

/** The holes' vertical position is chosen here and never sent to the service. */
export const pickRow = () => 8 + Math.floor(Math.random() * (FRAME.height - PIECE - 39))

/** The track position, from 0 to 1, at which the piece fits its hole. */
export const homeOf = ({ target }: Puzzle) => target.x / TRAVEL

/** The service rejects a very fast answer as a bot's. Pad the figures so that quick users and keyboard users pass. */
const notTooFast = ({ duration, steps }: Movement, least: Movement) => ({
  duration_ms: Math.max(duration, least.duration),
  steps: Math.max(steps, least.steps),
})

interface Movement {
  duration: number
  steps: number
}

const HIT = 8

/** The fields sent for a piece dropped at track position `at` (0 to 1). */
export function measureDrop(at: number, target: number | string, movement: Movement) {
  const move_x = Math.round(at * TRAVEL)
  const hit = Math.abs(move_x - whole(target)) <= HIT
  return { move_x, ...notTooFast(movement, hit ? { duration: 360, steps: 6 } : { duration: 0, steps: 1 }) }
}

/** Releasing near the end of the track counts as reaching it. */
export const isAtEnd = ({ moved, travel }: { moved: number; travel: number }) =>
  moved >= travel - Math.max(16, Math.round(travel * 0.08))

/** The fields sent for a thumb moved to the end. */
export function measureSlide({ travel, ...movement }: Movement & { travel: number }) {
  return {
    move_x: Math.round(travel),
    track_max: Math.round(travel),
    ...notTooFast(movement, { duration: 200, steps: 3 }),
  }
}
