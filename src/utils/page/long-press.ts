import { useLater } from '@/platform/pages'
import { takeTouch } from '@/platform/touch-owner'

const LONG_PRESS_MS = 480
const STEADY_PX = 10

/** Listeners for a long press. The click that follows it is suppressed. */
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
        if (!takeTouch()) return
        answered = true
        task(press)
      })
    },
    pointermove({ clientX, clientY }: PointerEvent) {
      if (Math.hypot(clientX - start.x, clientY - start.y) > STEADY_PX) stop()
    },
    pointerup: () => stop(),
    pointercancel: () => stop(),
    // Also fires when a surrounding drag captures the pointer.
    pointerleave: () => stop(),
    // Keeps the release from clicking whatever the long press has opened under the finger.
    touchend: (event: Event) => answered && event.cancelable && event.preventDefault(),
    contextmenu: (event: Event) => event.preventDefault(),
    clickCapture(event: Event) {
      if (answered) event.stopPropagation()
      answered = false
    },
  }
}
