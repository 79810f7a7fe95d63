import { useLater } from '@/platform/pages'

const LONG_PRESS_MS = 480
const STEADY_PX = 10

/** Listeners for an element that answers a long press; the finger that lifts afterwards taps nothing. */
export function useLongPress(task: (press: PointerEvent) => void) {
  const later = useLater()
  let stop = () => {}
  let start = { x: 0, y: 0 }
  let answered = false
  return {
    pointerdown(press: PointerEvent) {
      const { clientX, clientY, isPrimary, button } = press
      stop()
      answered = false
      if (!isPrimary || button) return
      start = { x: clientX, y: clientY }
      stop = later(LONG_PRESS_MS, () => {
        answered = true
        task(press)
      })
    },
    pointermove({ clientX, clientY }: PointerEvent) {
      if (Math.hypot(clientX - start.x, clientY - start.y) > STEADY_PX) stop()
    },
    pointerup: () => stop(),
    pointercancel: () => stop(),
    // Also when a drag around the element takes the finger over.
    pointerleave: () => stop(),
    // Nor what has opened under it meanwhile.
    touchend: (event: Event) => answered && event.cancelable && event.preventDefault(),
    contextmenu: (event: Event) => event.preventDefault(),
    clickCapture(event: Event) {
      if (answered) event.stopPropagation()
      answered = false
    },
  }
}
