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

const EDGE_PX = 20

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
  ({ isPrimary, target, clientX }) => {
    if (!isPrimary) return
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
 * A `touchmove` listener that keeps the page still during a drag. Without it iOS begins to scroll even in the midst of
 * one, and cancels the pointer. It must be there before the touch starts.
 */
export const holdPageWhile = (isDragged: () => unknown) => (event: TouchEvent) => {
  if (event.cancelable && isDragged()) event.preventDefault()
}
