import { nextTick } from 'vue'

/** A button that is locked while it sends drops the focus, before the alert that answers it opens. */
let lastButton: WeakRef<HTMLButtonElement> | undefined
document.addEventListener('focusin', ({ target }) => lastButton = target instanceof HTMLButtonElement ? new WeakRef(target) : undefined)

const isLost = () => document.activeElement === document.body
const last = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].at(-1)

/** Remembers where the user is. What it returns takes him back there from a closing panel, or else to what lies uppermost. */
export function rememberFocus() {
  const before = isLost() ? lastButton?.deref() : document.activeElement

  return async (panel: HTMLElement | null) => {
    const places = [
      () => before,
      // It may be unlocked only with the next drawing.
      () => before,
      () => last('.overlay-layer:not(.overlay-leave-active, .is-covered *) > .overlay-panel') ?? last('.page-frame:not(.is-covered) .page-scroll'),
    ]
    for (const find of places) {
      // Whoever is somewhere else already stays there.
      if (!isLost() && !panel?.contains(document.activeElement)) return
      const place = find()
      if (place instanceof HTMLElement) place.focus({ preventScroll: true })
      await nextTick()
    }
  }
}
