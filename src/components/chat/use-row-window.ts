import { onMounted, onScopeDispose, onUpdated, ref, watch, type Ref } from 'vue'
import { clamp } from '@/platform/clamp'
import { useScrollRest } from '@/utils/page/scroll-rest'

export type RowKey = string | number

/** A scroll anchor: a row and its distance from the top edge. Without a key, the start of the list. */
interface RowPlace {
  key?: RowKey
  top: number
}

/** Pixels rendered beyond each edge of the screen. */
const SPARE = 500
/** This close to the end counts as at the end. */
const END_SLACK = 24

/** An iPhone's rubber band reports positions beyond both ends. */
const scrollTopOf = (area: HTMLElement) => clamp(area.scrollTop, 0, area.scrollHeight - area.clientHeight)

type Part = Readonly<Ref<HTMLElement | null>>

/**
 * Renders only the rows near the screen, and keeps the scroll position when rows resize, arrive or go. `track` is as
 * tall as all rows together, measured or estimated; `drawn` is inside it and holds the rows from `from` up to, not
 * including, `to`.
 */
export function useRowWindow(
  keys: Readonly<Ref<RowKey[]>>,
  guess: number,
  { scroller, track, drawn }: Record<'scroller' | 'track' | 'drawn', Part>,
) {
  const from = ref(0)
  const to = ref(0)
  const atEnd = ref(true)
  const farFromEnd = ref(false)

  const heights = new Map<RowKey, number>()
  let place: RowPlace | 'end' = 'end'
  /** The scroll position and screen height that the anchor was taken at. */
  let knownTop = 0
  let screenHeight = innerHeight
  /** Setting `scrollTop` stops momentum scrolling on an iPhone, so until it ends the rows are shifted instead. */
  let moving = false
  let shift = 0

  const heightOf = (key?: RowKey) => heights.get(key ?? '') ?? guess
  const heightBefore = (index: number) =>
    keys.value.slice(0, index).reduce<number>((sum, key) => sum + heightOf(key), 0)
  const indexOf = ({ key }: RowPlace) => (key === undefined ? 0 : keys.value.indexOf(key))
  const trackTop = () => (track.value?.offsetTop ?? 0) + shift - knownTop

  /** Anchors for the rows on screen, those that start on screen first. */
  function placesOnScreen(shown: RowKey[]): RowPlace[] {
    let top = trackTop()
    const places: RowPlace[] = []
    for (const key of shown) {
      if (top >= screenHeight) break
      if (top + heightOf(key) > 0) places.push({ key, top })
      top += heightOf(key)
    }
    return [...places.filter(({ top }) => top >= 0), ...places.filter(({ top }) => top < 0)]
  }

  function chooseRows() {
    const all = keys.value
    const index = place === 'end' ? all.length : indexOf(place)
    const top = place === 'end' ? screenHeight : place.top
    let [first, last] = [index, index]
    for (let room = top + SPARE; first > 0 && room > 0;) room -= heightOf(all[--first])
    for (let room = screenHeight - top + SPARE; last < all.length && room > 0;) room -= heightOf(all[last++])
    // A row near the end can't scroll up to the top edge, so render more rows above it.
    for (let room = screenHeight + SPARE - heightBefore(last) + heightBefore(first); first > 0 && room > 0;)
      room -= heightOf(all[--first])
    from.value = first
    to.value = last
  }

  function noteEnd(area: HTMLElement) {
    knownTop = scrollTopOf(area)
    const below = area.scrollHeight - area.clientHeight - knownTop
    atEnd.value = below <= END_SLACK
    farFromEnd.value = below > area.clientHeight
  }

  /** Updates the anchor from the user's scroll position. */
  function follow(shown = keys.value) {
    const area = scroller.value
    if (!area?.clientHeight || scrollTopOf(area) === knownTop) return
    const upwards = scrollTopOf(area) < knownTop
    moving = true
    noteEnd(area)
    // Don't snap back to the end during the first pixels of a scroll away from it.
    const staysAtEnd = atEnd.value && (!upwards || area.scrollHeight - area.clientHeight - knownTop < 1)
    const places = placesOnScreen(shown)
    // When scrolling up, anchor to the lowest row, so that pictures loading at the top don't push it down.
    const held = upwards ? places.filter(({ top }) => top >= 0).at(-1) : undefined
    if (staysAtEnd) place = 'end'
    else place = (knownTop > 0 && (held ?? places[0])) || { top: trackTop() - shift }
  }

  /** Measures the rendered rows and restores the anchor's position. */
  function layOut() {
    const [area, all, rows] = [scroller.value, track.value, drawn.value]
    if (!area?.clientHeight || !all || !rows) return
    // Account for a scroll whose event hasn't fired yet, or it would be undone.
    follow()
    if (area.clientHeight !== screenHeight && atEnd.value && !moving) place = 'end'
    screenHeight = area.clientHeight
    // The computed height is neither rounded nor scaled by the page's entrance; either error would add up over the
    // rows.
    for (const [index, row] of [...rows.children].entries())
      heights.set(keys.value[from.value + index] ?? '', Number.parseFloat(getComputedStyle(row).height) || 0)

    const wanted = place === 'end' ? Infinity : all.offsetTop + heightBefore(indexOf(place)) - place.top
    const above = heightBefore(from.value)
    const canShift = moving && place !== 'end' && from.value > 0 && above + knownTop - wanted >= 0
    shift = canShift ? knownTop - wanted : 0
    rows.style.top = `${above + shift}px`
    all.style.height = `${heightBefore(keys.value.length) + shift}px`
    const top = Math.min(wanted, area.scrollHeight - screenHeight)
    if (!canShift && Math.abs(scrollTopOf(area) - top) >= 1) area.scrollTop = top
    noteEnd(area)
    chooseRows()
  }

  watch(
    keys,
    (now, before = []) => {
      follow(before)
      const staying = new Set([...now, undefined])
      if (atEnd.value && now.at(-1) !== before.at(-1)) place = 'end'
      else if (place !== 'end' && !staying.has(place.key))
        place = placesOnScreen(before).find(({ key }) => staying.has(key)) ?? 'end'
      for (const key of heights.keys()) if (!staying.has(key)) heights.delete(key)
      chooseRows()
    },
    { immediate: true },
  )

  const sizes = new ResizeObserver(layOut)
  onUpdated(layOut)
  onMounted(() => {
    layOut()
    // We set the track's height ourselves; everything else can resize on its own.
    for (const part of [scroller.value, drawn.value, ...(scroller.value?.children ?? [])])
      if (part && part !== track.value) sizes.observe(part)
  })
  onScopeDispose(() => sizes.disconnect())

  const rest = useScrollRest(() => {
    if (moving && place !== 'end') place = placesOnScreen(keys.value)[0] ?? place
    moving = false
    if (shift) layOut()
  })

  function scrolled() {
    follow()
    chooseRows()
  }

  /** Jumps to a row or to the end, and stays there until the user scrolls. */
  function goTo(target: RowPlace | 'end') {
    if (target !== 'end' && indexOf(target) < 0) return
    follow()
    place = target
    moving = false
    layOut()
  }

  /** Like `goTo`, but animated from the scroll position `start`. */
  function glideTo(target: RowPlace, start: number) {
    goTo(target)
    const area = scroller.value
    if (!area || matchMedia('(prefers-reduced-motion: reduce)').matches) return
    const top = area.scrollTop
    area.scrollTop = start
    scrolled()
    area.scrollTo({ top, behavior: 'smooth' })
  }

  return { from, to, atEnd, farFromEnd, goTo, glideTo, listeners: { ...rest, onScroll: scrolled } }
}
