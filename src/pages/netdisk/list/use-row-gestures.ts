/*
 * Hands out pointer handlers that sort one finger's movement into a tap, a press or a swipe. All
 * rows share one touch record and one blocking time: pointerdown starts the record, pointermove
 * marks it vertical, and pointerup, a long press or a cancel ends it. The click that follows
 * pointerup taps only once the blocking time has passed.
 */
import { holdPageWhile } from '@/platform/touch-owner'
import { useLongPress } from '@/utils/page/long-press'

const STEADY_PX = 10
const SWIPE_PX = 36
const BLOCKED_MS = 500

/** Tells a row's tap from its long press and its swipe to the left. A finger that has moved taps nothing. */
export function useRowGestures<Item>({
  tap,
  press,
  swipe,
}: Record<'tap' | 'press' | 'swipe', (item: Item) => unknown>) {
  let touch: { item: Item; x: number; y: number; vertical: boolean } | undefined
  let blockedUntil = 0

  function cancelFileTouch() {
    touch = undefined
    blockedUntil = Date.now() + BLOCKED_MS
  }

  const longPress = useLongPress(() => {
    if (touch) press(touch.item)
    cancelFileTouch()
  })

  return (item: Item) => ({
    ...longPress,
    pointerdown(event: PointerEvent) {
      longPress.pointerdown(event)
      if (event.isPrimary) touch = { item, x: event.clientX, y: event.clientY, vertical: false }
      else cancelFileTouch()
    },
    pointermove(event: PointerEvent) {
      longPress.pointermove(event)
      if (!touch) return
      const dy = Math.abs(event.clientY - touch.y)
      // Once set, this stays set for the whole touch, so a finger that began by scrolling can't
      // end as a swipe.
      touch.vertical ||= dy > STEADY_PX && dy >= Math.abs(event.clientX - touch.x)
    },
    touchmove: holdPageWhile(dx => dx < 0 && touch && !touch.vertical),
    pointerup({ clientX, clientY }: PointerEvent) {
      longPress.pointerup()
      const ended = touch
      touch = undefined
      if (ended?.item !== item) return
      const dx = clientX - ended.x
      const dy = Math.abs(clientY - ended.y)
      if (ended.vertical || Math.abs(dx) > STEADY_PX || dy > STEADY_PX) cancelFileTouch()
      // With dx = -45 and dy = 20 this swipes, since 45 > 30; with dy = 30 it doesn't, since 45 is
      // not more than 45.
      if (!ended.vertical && dx <= -SWIPE_PX && -dx > 1.5 * dy) swipe(item)
    },
    pointercancel() {
      longPress.pointercancel()
      cancelFileTouch()
    },
    click: () => Date.now() >= blockedUntil && tap(item),
  })
}
