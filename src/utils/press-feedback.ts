const PRESS_TAG_PATTERN = /^(uni-)?button$/i
/** Substrings of class names that mark what can be pressed; use these words for nothing else. */
const PRESS_CLASS_PATTERN = /btn|button|chip|bento-tile|simple-function-item|setting-item|tab-item|demo-row|demo-btn|preset-item|link-card|ios-switch|ios-alert-btn|notice-confirm|notice-today|skip-btn|again|reset|action|confirm|cancel|ghost|primary|capsule|pill|nav-back|function-item/i
const PRESSED = 'is-norv-press'

/** Marks the nearest pressable element around the touched one. */
export function markPressed(target: EventTarget | null, root: Element): Element | undefined {
  let element = target instanceof Element ? target : target instanceof Node ? target.parentElement : null
  for (; element && element !== root && element !== document.body; element = element.parentElement) {
    if (!PRESS_TAG_PATTERN.test(element.tagName) && !PRESS_CLASS_PATTERN.test(element.getAttribute('class') ?? '')) continue
    // What can't be pressed must not pretend to be.
    if (element.matches(':disabled')) return
    element.classList.add(PRESSED)
    return element
  }
}

function release() {
  for (const element of document.querySelectorAll(`.${PRESSED}`)) element.classList.remove(PRESSED)
}

let bound = false

export function bindPressFeedback() {
  if (bound) return
  bound = true
  const options = { capture: true, passive: true }
  for (const event of ['touchstart', 'mousedown']) document.addEventListener(event, ({ target }) => markPressed(target, document.body), options)
  // A finger that begins to scroll cancels its pointer long before it lifts.
  for (const event of ['touchend', 'touchcancel', 'mouseup', 'pointercancel']) document.addEventListener(event, release, options)
}
