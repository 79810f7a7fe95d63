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
let start = { x: 0, y: 0 }

const EDGE_PX = 20
const ASIDE_PX = 12

/** iOS has no back key; the swipe from the left edge takes its place. */
export const isBackEdge = (x: number) => isNative && platformName === 'ios' && x < EDGE_PX

/** The element that scrolls sideways around `target`. */
export function sideScroller(target: EventTarget | null) {
  let element = target instanceof Element ? target : null
  for (; element && element !== document.body; element = element.parentElement)
    if (element.scrollWidth > element.clientWidth + 1 && /auto|scroll/.test(getComputedStyle(element).overflowX))
      return element
}

/** Within its range: the rubber band of iOS goes beyond both ends, and is no scrolling. */
const leftOf = (strip?: Element) => (strip ? clamp(strip.scrollLeft, 0, strip.scrollWidth - strip.clientWidth) : 0)

document.addEventListener(
  'pointerdown',
  ({ isPrimary, target, clientX, clientY }) => {
    if (!isPrimary) return
    start = { x: clientX, y: clientY }
    taken = false
    strip = isBackEdge(clientX) ? undefined : sideScroller(target)
    stripLeft = leftOf(strip)
  },
  true,
)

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
  const dx = touch.clientX - start.x
  const isAside = Math.abs(dx) > Math.max(ASIDE_PX, Math.abs(touch.clientY - start.y))
  if (isAside && isDragged(dx)) event.preventDefault()
}
