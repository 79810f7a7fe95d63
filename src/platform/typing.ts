/** Long enough to find the next key or choose an IME candidate. */
const PAUSE_MS = 2500

/** A weak reference, or the field would keep its closed page in memory. */
let last: { field: WeakRef<EventTarget>; time: number } | undefined

// Checkboxes and sliders fire a plain Event, not an InputEvent.
document.addEventListener(
  'input',
  event => {
    if (event instanceof InputEvent && event.target)
      last = { field: new WeakRef(event.target), time: performance.now() }
  },
  true,
)

/** The user is typing right now: taking the focus would steal the next letters. */
export const isTyping = () =>
  last !== undefined && last.field.deref() === document.activeElement && performance.now() - last.time < PAUSE_MS
