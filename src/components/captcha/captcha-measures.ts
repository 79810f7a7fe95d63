import type { PuzzleChallenge } from '@/api/account/captcha'

/** The frame that every position in a puzzle is measured in. */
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

export interface Hole { x: number, shape: string }
export interface Puzzle { target: Hole, decoy?: Hole }

const whole = (value: unknown) => Number.parseInt(String(value)) || 0
const within = (x: number) => Math.min(TRAVEL, Math.max(0, x))
const isShape = (index: number) => Number.isInteger(index) && index in CAPTCHA_CLIP_PATHS
const shapeAt = (index: number) => CAPTCHA_CLIP_PATHS[index] ?? CAPTCHA_CLIP_PATHS[0] ?? ''

/** Where the holes are, and what they look like. A decoy never has the shape of the piece. */
export function readPuzzle({ target, shape_ok, dual_hole, decoy_x, shape_decoy }: PuzzleChallenge): Puzzle {
  const shape = whole(shape_ok)
  const hole = { x: within(whole(target)), shape: shapeAt(shape) }
  if (!Number(dual_hole)) return { target: hole }
  const wanted = Number(shape_decoy ?? Number.NaN)
  const other = isShape(wanted) && wanted !== shape ? wanted : (shape + 1) % CAPTCHA_CLIP_PATHS.length
  return { target: hole, decoy: { x: within(whole(decoy_x)), shape: shapeAt(other) } }
}

/** The row of the holes is the app's own choice; the service never hears of it. */
export const pickRow = () => 8 + Math.floor(Math.random() * (FRAME.height - PIECE - 39))

/** The part of the way at which the piece fills its hole. */
export const homeOf = ({ target }: Puzzle) => target.x / TRAVEL

/**
 * The service takes an answer for a machine's when it came too fast. A quick hand, or one that uses the keyboard,
 * must not be refused for that.
 */
const notTooFast = ({ duration, steps }: Movement, least: Movement) =>
  ({ duration_ms: Math.max(duration, least.duration), steps: Math.max(steps, least.steps) })

interface Movement { duration: number, steps: number }

const HIT = 8

/** What is told of a piece that was dropped at a part of its way. */
export function measureDrop(at: number, target: number | string, movement: Movement) {
  const move_x = Math.round(at * TRAVEL)
  const hit = Math.abs(move_x - whole(target)) <= HIT
  return { move_x, ...notTooFast(movement, hit ? { duration: 360, steps: 6 } : { duration: 0, steps: 1 }) }
}

/** Whoever lets go near the end of a track has reached it. */
export const isAtEnd = ({ moved, travel }: { moved: number, travel: number }) => moved >= travel - Math.max(16, Math.round(travel * .08))

/** What is told of a thumb that was moved to the end. */
export function measureSlide({ travel, ...movement }: Movement & { travel: number }) {
  return { move_x: Math.round(travel), track_max: Math.round(travel), ...notTooFast(movement, { duration: 200, steps: 3 }) }
}
