/**
 * Several gestures watch every touch: a long press, a row's swipe, the way back, the neighbouring tab. The first one
 * that decides takes the touch, and the others leave it alone.
 */
let taken = false
/** What scrolls sideways under the finger; while it moves, the touch is its own. */
let strip: Element | undefined
let stripLeft = 0

/** The element that scrolls sideways around `target`. */
export function sideScroller(target: EventTarget | null) {
  let element = target instanceof Element ? target : null
  for (; element && element !== document.body; element = element.parentElement)
    if (element.scrollWidth > element.clientWidth + 1 && /auto|scroll/.test(getComputedStyle(element).overflowX))
      return element
}

document.addEventListener(
  'pointerdown',
  ({ isPrimary, target }) => {
    if (!isPrimary) return
    taken = false
    strip = sideScroller(target)
    stripLeft = strip?.scrollLeft ?? 0
  },
  true,
)

export const isTouchTaken = () => taken || (strip?.scrollLeft ?? 0) !== stripLeft

/** False when another gesture has the touch. */
export function takeTouch() {
  if (isTouchTaken()) return false
  return (taken = true)
}
