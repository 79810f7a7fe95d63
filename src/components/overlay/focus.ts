import { nextTick } from 'vue'

/** A button that is disabled while sending loses the focus before its alert opens, so remember it. */
let lastButton: WeakRef<HTMLButtonElement> | undefined
document.addEventListener(
  'focusin',
  ({ target }) => (lastButton = target instanceof HTMLButtonElement ? new WeakRef(target) : undefined),
)

const isLost = () => document.activeElement === document.body
const last = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].at(-1)

/** Remembers the focus. The returned function restores it when a panel closes, or else focuses the topmost layer. */
export function rememberFocus() {
  const before = isLost() ? lastButton?.deref() : document.activeElement

  return async (panel: HTMLElement | null) => {
    const places = [
      () => before,
      // Try again: the button may be enabled only with the next render.
      () => before,
      () =>
        last('.overlay-layer:not(.overlay-leave-active, .is-covered *) > .overlay-panel') ??
        last('.page-frame:not(.is-covered) .page-scroll'),
    ]
    for (const find of places) {
      // Leave the focus alone if it has already moved elsewhere.
      if (!isLost() && !panel?.contains(document.activeElement)) return
      const place = find()
      if (place instanceof HTMLElement) place.focus({ preventScroll: true })
      await nextTick()
    }
  }
}
