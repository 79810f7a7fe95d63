import { ref } from 'vue'
import { holdPageWhile, isBackEdge, takeTouch } from '@/platform/touch-owner'

const DECIDED_PX = 8

/**
 * Tracks a horizontal drag; a vertical one is left to scrolling. The element needs `touch-action: pan-y`. `dx` is 0
 * while idle, and the click that ends a drag is suppressed. A drag that it doesn't follow is left to other gestures.
 */
export function useSideDrag(dropped: (dx: number) => void, follows: (dx: number) => boolean) {
  const dx = ref(0)
  let start: { x: number; y: number } | undefined
  let dragged = false

  function stop() {
    start = undefined
    dx.value = 0
  }

  const listeners = {
    pointerdown({ clientX, clientY, isPrimary, button }: PointerEvent) {
      stop()
      dragged = false
      if (isPrimary && !button && !isBackEdge(clientX)) start = { x: clientX, y: clientY }
    },
    pointermove({ clientX, clientY, currentTarget, pointerId, buttons }: PointerEvent) {
      if (!start) return
      if (!buttons) return stop()
      const [x, y] = [clientX - start.x, clientY - start.y]
      if (!dragged) {
        if (Math.hypot(x, y) < DECIDED_PX) return
        if (Math.abs(y) >= Math.abs(x)) return stop()
        dragged = true
        if (!follows(x) || !takeTouch()) return stop()
        ;(currentTarget as Element).setPointerCapture(pointerId)
      }
      dx.value = x
    },
    touchmove: holdPageWhile(() => start && dragged),
    pointerup() {
      if (start && dragged) dropped(dx.value)
      stop()
    },
    pointercancel: stop,
    clickCapture(event: Event) {
      if (dragged) event.stopImmediatePropagation()
      dragged = false
    },
  }
  return { dx, listeners }
}
