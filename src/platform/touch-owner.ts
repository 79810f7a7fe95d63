import { clamp } from './clamp'
import { isNative, platformName } from './device'

/**
 * Several gestures watch every touch: a long press, a row's swipe, the way back, the neighbouring tab. The first one
 * that decides takes the touch, and the others leave it alone.
 */
let taken = false
/** What scrolls sideways under the finger; while it moves, the touch is its own. */
let strip: Element | undefined
let stripLeft = 0
let press = { target: null as Element | null, clientX: 0, clientY: 0, top: 0 }

const EDGE_PX = 20
const ASIDE_PX = 12

/** iOS has no back key; the swipe from the left edge takes its place. */
export const isBackEdge = (x: number) => isNative && platformName === 'ios' && x < EDGE_PX

const SIZES = {
  x: ['scrollWidth', 'clientWidth', 'overflowX'],
  y: ['scrollHeight', 'clientHeight', 'overflowY'],
} as const

/** The element that scrolls sideways (x) or up and down (y) around `target`. */
export function scrollerAround(target: EventTarget | null, axis: keyof typeof SIZES) {
  const [whole, seen, overflow] = SIZES[axis]
  let element = target instanceof Element ? target : null
  for (; element && element !== document.body; element = element.parentElement)
    if (element[whole] > element[seen] + 1 && /auto|scroll/.test(getComputedStyle(element)[overflow])) return element
}

/** Within its range: the rubber band of iOS goes beyond both ends, and is no scrolling. */
const leftOf = (strip?: Element) => (strip ? clamp(strip.scrollLeft, 0, strip.scrollWidth - strip.clientWidth) : 0)

document.addEventListener(
  'pointerdown',
  event => {
    const { isPrimary, clientX, clientY } = event
    if (!isPrimary) return
    const target = event.target as Element
    press = { target, clientX, clientY, top: target.getBoundingClientRect().top }
    taken = false
    strip = isBackEdge(clientX) ? undefined : scrollerAround(target, 'x')
    stripLeft = leftOf(strip)
  },
  true,
)

/** Where the newest touch began, and the top of what it touched. */
export const lastPress = () => press

export const isTouchTaken = () => taken || leftOf(strip) !== stripLeft

/** False when another gesture has the touch. */
export function takeTouch() {
  if (isTouchTaken()) return false
  return (taken = true)
}

/**
 * A `touchmove` listener for what follows a sideways drag. Without it iOS begins to scroll as soon as the finger drifts
 * up or down, and cancels the pointer. A finger that has only rolled aside may still scroll.
 */
export const holdPageWhile = (isDragged: (dx: number) => unknown) => (event: TouchEvent) => {
  const [touch] = event.touches
  if (!touch || !event.cancelable) return
  const dx = touch.clientX - press.clientX
  const isAside = Math.abs(dx) > Math.max(ASIDE_PX, Math.abs(touch.clientY - press.clientY))
  if (isAside && isDragged(dx)) event.preventDefault()
}
