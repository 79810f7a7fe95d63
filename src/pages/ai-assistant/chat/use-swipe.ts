import { computed, ref } from 'vue'
import { clamp } from '@/platform/clamp'
import { holdPageWhile } from '@/platform/touch-owner'

const FURTHEST_PX = 74
const ENOUGH_PX = 42
/** Ignore the jitter of a tap. */
const SLACK_PX = 6

/**
 * Listeners for a row that can be swiped to one side (1 is right, 0 disabled). `swiped` is called when it is released
 * far enough out.
 */
export function useSwipe(direction: () => 1 | -1 | 0, swiped: () => void) {
  const swipeOffset = ref(0)
  const farEnough = computed(() => Math.abs(swipeOffset.value) > ENOUGH_PX)
  let start: { x: number; y: number } | undefined

  function reset() {
    start = undefined
    swipeOffset.value = 0
  }

  const listeners = {
    pointerdown({ clientX, clientY, isPrimary, button, target }: PointerEvent) {
      // Code scrolls sideways by itself.
      if (direction() && isPrimary && !button && !(target as Element).closest('.code-box'))
        start = { x: clientX, y: clientY }
    },
    pointermove({ clientX, clientY, pointerId, pointerType, buttons, currentTarget }: PointerEvent) {
      if (!start) return
      const [dx, dy] = [clientX - start.x, clientY - start.y]
      if (Math.hypot(dx, dy) < SLACK_PX) return
      if (!buttons || Math.abs(dy) > Math.abs(dx)) return reset()
      // Touch pointers are captured implicitly.
      if (pointerType === 'mouse') (currentTarget as Element).setPointerCapture(pointerId)
      swipeOffset.value = clamp(dx * direction(), 0, FURTHEST_PX) * direction()
    },
    touchmove: holdPageWhile(() => swipeOffset.value),
    pointerup() {
      if (farEnough.value) swiped()
      reset()
    },
    pointercancel: reset,
  }

  return { swipeOffset, farEnough, listeners }
}
