/*
 * Derives the visible slides from `position`, which a timer, swipes, arrow keys and taps move. The
 * pointer handlers share `startX`, set only while a pointer is held, and `swiped`, which outlives
 * the release so that `tap` can read it.
 */
import { computed, ref } from 'vue'
import { usePoll } from '@/platform/pages'

const TURN_MS = 4000
const SWIPE_PX = 40
const STEADY_PX = 8

/** An auto-advancing, swipeable carousel. Bind `events` to its container. */
export function useCarousel<Item>(items: () => readonly Item[]) {
  /** Unbounded in both directions; the slides repeat along it, so the loop has no jump. */
  const position = ref(0)
  const turns = () => items().length > 1
  // The second `%` handles places below zero: with 3 items, -1 becomes 2.
  const indexAt = (place: number) => ((place % items().length) + items().length) % items().length
  const slides = computed(() =>
    (turns() ? [-2, -1, 0, 1, 2] : [0]).flatMap(offset => {
      // With 2 items, offsets -2, 0 and 2 show the same item; `place` tells them apart.
      const item = items()[indexAt(position.value + offset)]
      return item ? { item, offset, place: position.value + offset } : []
    }),
  )

  const pulled = ref(0)
  let startX: number | undefined
  let swiped = false
  let touchedAt = 0

  usePoll(TURN_MS, () => {
    if (turns() && startX === undefined && Date.now() - touchedAt >= TURN_MS / 2) position.value++
  })

  function take({ clientX, button }: PointerEvent) {
    swiped = false
    if (turns() && !button) startX = clientX
  }

  function pull({ clientX }: PointerEvent) {
    if (startX === undefined) return
    // Stays true even if the finger returns to its start.
    swiped ||= Math.abs(clientX - startX) > STEADY_PX
    if (swiped) pulled.value = clientX - startX
  }

  function letGo() {
    if (startX === undefined) return
    // A pull of 50 px to the right steps back one slide; 40 px or less changes nothing.
    if (Math.abs(pulled.value) > SWIPE_PX) position.value -= Math.sign(pulled.value)
    pulled.value = 0
    startX = undefined
    touchedAt = Date.now()
  }

  function keydown({ key }: KeyboardEvent) {
    if (key === 'ArrowLeft') position.value--
    if (key === 'ArrowRight') position.value++
  }

  return {
    slides,
    pulled,
    current: computed(() => indexAt(position.value)),
    events: {
      pointerdown: take,
      pointermove: pull,
      pointerup: letGo,
      pointercancel: letGo,
      pointerleave: letGo,
      keydown,
    },
    /** A tap on a neighbouring slide centres it; the click that ends a swipe is ignored. */
    tap(offset: number, { detail: byPointer }: MouseEvent, open: () => void) {
      // A click from the keyboard has `detail` 0 and still counts after a swipe.
      if (swiped && byPointer) return
      if (offset) position.value += offset
      else open()
    },
  }
}
