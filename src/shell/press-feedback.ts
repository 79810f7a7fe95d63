/** Substrings of class names that mark what can be pressed; use these words for nothing else. */
const PRESS_CLASS_PATTERN =
  /btn|button|chip|bento-tile|setting-item|tab-item|demo-row|preset-item|link-card|ios-switch|notice-today|again|reset|action|confirm|cancel|ghost|primary|capsule|pill|nav-back|function-item/i
const PRESSED = 'is-norv-press'

/** Marks the nearest pressable element around the touched one. */
export function markPressed(target: EventTarget | null): Element | undefined {
  let element = target instanceof Element ? target : target instanceof Node ? target.parentElement : null
  for (; element && element !== document.body; element = element.parentElement) {
    if (element.tagName !== 'BUTTON' && !PRESS_CLASS_PATTERN.test(element.getAttribute('class') ?? '')) continue
    // Disabled elements get no press feedback.
    if (element.matches(':disabled')) return
    element.classList.add(PRESSED)
    return element
  }
}

function release() {
  for (const element of document.querySelectorAll(`.${PRESSED}`)) element.classList.remove(PRESSED)
}

export function bindPressFeedback() {
  const options = { capture: true, passive: true }
  for (const event of ['touchstart', 'mousedown'])
    document.addEventListener(event, ({ target }) => markPressed(target), options)
  // A finger that begins to scroll cancels its pointer long before it lifts.
  for (const event of ['touchend', 'touchcancel', 'mouseup', 'pointercancel'])
    document.addEventListener(event, release, options)
}
