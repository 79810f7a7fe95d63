import { onScopeDispose, shallowRef, type Ref } from 'vue'
import { clamp } from '@/platform/clamp'
import { onHide, usePage } from '@/platform/pages'
import { takeTouch } from '@/platform/touch-owner'

interface Point {
  x: number
  y: number
}
/** An item's key and box, in pixels within the list. */
interface Box {
  key: string
  left: number
  top: number
  width: number
  height: number
}

/** The page scrolls when the finger is this close to the screen's edge. */
const EDGE_PX = 110

const isWider = (one: Box, other: Box) => one.width > other.width * 1.5

/** The slots that an item can move to. A narrow item skips the wide ones, so their rows stay where they are. */
const reachable = (slots: Box[], own: Box) => slots.filter(slot => !isWider(slot, own))

/** The order after moving `own` to `target`. A wide item passes the target's whole row. */
function orderAfterMove(slots: Box[], own: Box, target: Box) {
  const places = reachable(slots, own)
  const passed = places.flatMap((slot, index) =>
    slot === target || (isWider(own, target) && slot.top === target.top) ? [index] : [],
  )
  const moved = places.filter(slot => slot !== own)
  moved.splice(target.top > own.top ? Math.max(...passed) : Math.min(...passed), 0, own)
  return slots.map(slot => (moved[places.indexOf(slot)] ?? slot).key)
}

/**
 * Sorts `keys` by dragging. `list` is a positioned element whose children carry their key in `data-key`: the dragged one
 * moves to the slot nearest to the finger. `dropped` saves the order.
 */
export function useDragSort(
  list: Readonly<Ref<HTMLElement | null | undefined>>,
  keys: Ref<string[]>,
  dropped: () => void,
) {
  const page = usePage()
  /** A copy of the dragged item that follows the finger. */
  const drag = shallowRef<Box>()
  let finger: Point = { x: 0, y: 0 }
  /** Measured once per drag, so the result depends only on where the finger ends. */
  let slots: Box[] = []
  let target: Box | undefined
  let listening: AbortController | undefined
  let frame = 0

  /** In the order on screen, which in a dense grid differs from `keys`. Offsets ignore a glide that is still running. */
  function measure(): Box[] {
    return [...(list.value?.querySelectorAll<HTMLElement>(':scope > [data-key]') ?? [])]
      .map(item => ({
        key: item.dataset.key ?? '',
        left: item.offsetLeft,
        top: item.offsetTop,
        width: item.offsetWidth,
        height: item.offsetHeight,
      }))
      .filter(({ key }) => keys.value.includes(key))
      .sort((one, other) => one.top - other.top || one.left - other.left)
  }

  function follow(key: string) {
    const own = slots.find(slot => slot.key === key)
    if (!list.value || !own) return
    const box = list.value.getBoundingClientRect()
    const x = finger.x - box.left
    const y = finger.y - box.top
    drag.value = { ...own, left: x - own.width / 2, top: clamp(y, 0, box.height) - own.height / 2 }

    const distance = ({ left, top, width, height }: Box) =>
      Math.hypot(x - clamp(x, left, left + width), y - clamp(y, top, top + height))
    const nearest = reachable(slots, own).reduce((best, slot) => (distance(slot) < distance(best) ? slot : best))
    if (nearest === (target ?? own)) return
    target = nearest
    keys.value = orderAfterMove(slots, own, nearest)
  }

  function scrollAlong(key: string) {
    frame = requestAnimationFrame(() => scrollAlong(key))
    const box = list.value?.getBoundingClientRect()
    if (!box) return
    const up = box.top < EDGE_PX ? Math.max(0, EDGE_PX - finger.y) : 0
    const down = box.bottom > innerHeight - EDGE_PX ? Math.max(0, finger.y - innerHeight + EDGE_PX) : 0
    if (up === down) return
    page.scroller?.scrollBy(0, (down - up) / 6)
    follow(key)
  }

  function stop() {
    listening?.abort()
    cancelAnimationFrame(frame)
    drag.value = target = undefined
  }

  function drop() {
    if (!drag.value) return
    stop()
    dropped()
  }

  function start(key: string, { clientX, clientY, pointerId }: PointerEvent) {
    if (drag.value) return
    stop()
    takeTouch()
    finger = { x: clientX, y: clientY }
    slots = measure()
    const { signal } = (listening = new AbortController())
    // Listen on the document: an element that is moved in the DOM loses pointer capture.
    document.addEventListener(
      'pointermove',
      event => {
        if (event.pointerId !== pointerId) return
        finger = { x: event.clientX, y: event.clientY }
        follow(key)
      },
      { signal },
    )
    for (const end of ['pointerup', 'pointercancel'] as const)
      document.addEventListener(end, event => event.pointerId === pointerId && drop(), { signal })
    follow(key)
    scrollAlong(key)
  }

  onHide(drop)
  onScopeDispose(stop)

  return {
    drag,
    start,
    /** For the keyboard: moves one place up or down. */
    step(key: string, by: 1 | -1) {
      const shown = measure()
      const own = shown.find(slot => slot.key === key)
      if (!own) return
      const places = reachable(shown, own)
      keys.value = orderAfterMove(shown, own, places[places.indexOf(own) + by] ?? own)
      dropped()
    },
    /**
     * Bind to the list's `touchmove` to stop the page scrolling. The listener must be there before the touch starts.
     */
    holdPage: (event: TouchEvent) => drag.value && event.cancelable && event.preventDefault(),
  }
}
