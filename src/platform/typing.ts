/** Long enough to look for the next letter, or to choose among a keyboard's characters. */
const PAUSE_MS = 2500

/** Held weakly: a field would keep its closed page, and all that it showed, in memory. */
let last: { field: WeakRef<EventTarget>, time: number } | undefined

// Tick boxes and sliders send plain events.
document.addEventListener('input', event => {
  if (event instanceof InputEvent && event.target) last = { field: new WeakRef(event.target), time: performance.now() }
}, true)

/** Somebody is in the middle of writing: what takes the focus now takes his letters. */
export const isTyping = () => last !== undefined && last.field.deref() === document.activeElement && performance.now() - last.time < PAUSE_MS
