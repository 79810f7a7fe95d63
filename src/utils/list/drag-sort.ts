import { onScopeDispose, shallowRef, type Ref } from 'vue'
import { onHide, usePage } from '@/platform/pages'

interface Point { x: number, y: number }
/** The dragged key, and the box of a copy that follows the finger, in pixels within the list. */
export interface Drag { key: string, left: number, top: number, width: number, height: number }

/** So near to the screen's edge the page scrolls along. */
const EDGE_PX = 110
/** Items of different sizes would change places for ever under a resting finger. */
const SETTLE_PX = 24

const within = (value: number, low: number, high: number) => Math.max(low, Math.min(high, value))

/**
 * Sorts `keys` by dragging. `list` is a positioned element whose children carry their key in `data-key`: the dragged one
 * takes the place of the one whose middle is nearest to the finger. `dropped` saves the order.
 */
export function useDragSort(list: Readonly<Ref<HTMLElement | null | undefined>>, keys: Ref<string[]>, dropped: () => void) {
  const page = usePage()
  const drag = shallowRef<Drag>()
  let finger: Point = { x: 0, y: 0 }
  let passed: Point & { key: string } | undefined
  let listening: AbortController | undefined
  let frame = 0

  function moveTo(key: string, place: number) {
    const others = keys.value.filter(other => other !== key)
    others.splice(within(place, 0, others.length), 0, key)
    keys.value = others
  }

  function follow(key: string) {
    if (!list.value) return
    const box = list.value.getBoundingClientRect()
    const x = finger.x - box.left
    const y = finger.y - box.top
    // Offsets tell where an item belongs, also while it is still gliding there.
    const items = [...list.value.querySelectorAll<HTMLElement>(':scope > [data-key]')]
    const distance = (item: HTMLElement) => Math.hypot(item.offsetLeft + item.offsetWidth / 2 - x, item.offsetTop + item.offsetHeight / 2 - y)
    const own = items.find(item => item.dataset.key === key)
    if (!own) return
    const { offsetWidth: width, offsetHeight: height } = own
    drag.value = { key, width, height, left: x - width / 2, top: within(y, 0, box.height) - height / 2 }

    const nearest = items.reduce((best, item) => distance(item) < distance(best) ? item : best).dataset.key ?? key
    if (nearest === key) return
    if (passed && Math.hypot(passed.x - x, passed.y - y) < (passed.key === nearest ? SETTLE_PX : SETTLE_PX / 3)) return
    passed = { key: nearest, x, y }
    moveTo(key, keys.value.indexOf(nearest))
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
    drag.value = passed = undefined
  }

  function drop() {
    if (!drag.value) return
    stop()
    dropped()
  }

  function start(key: string, { clientX, clientY, pointerId }: PointerEvent) {
    if (drag.value) return
    stop()
    finger = { x: clientX, y: clientY }
    const { signal } = listening = new AbortController()
    // On the document: an element that changes its place loses its pointer.
    document.addEventListener('pointermove', event => {
      if (event.pointerId !== pointerId) return
      finger = { x: event.clientX, y: event.clientY }
      follow(key)
    }, { signal })
    for (const end of ['pointerup', 'pointercancel'] as const) document.addEventListener(end, event => event.pointerId === pointerId && drop(), { signal })
    follow(key)
    scrollAlong(key)
  }

  onHide(drop)
  onScopeDispose(stop)

  return {
    drag,
    start,
    /** The same by keys: one place up or down. */
    step(key: string, by: 1 | -1) {
      moveTo(key, keys.value.indexOf(key) + by)
      dropped()
    },
    /** For the list's `touchmove`, which must be heard from before the finger comes down: keeps the page from scrolling. */
    holdPage: (event: TouchEvent) => drag.value && event.cancelable && event.preventDefault(),
  }
}
