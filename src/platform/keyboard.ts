import { onScopeDispose, reactive, ref } from 'vue'
import { lastPress, scrollerAround } from './touch-owner'

/**
 * How many pixels of the window are hidden at the top and bottom. Android and the packaged app resize the window for
 * the keyboard; an iPhone's browser overlays it and pushes the page up.
 */
export function useHiddenEdges() {
  const edges = reactive({ top: 0, bottom: 0 })
  const viewport = window.visualViewport
  if (!viewport) return edges
  const measure = () => {
    // Ignore a viewport that is smaller because of pinch zoom.
    const isWhole = viewport.scale < 1.01
    edges.top = isWhole ? Math.max(0, Math.round(viewport.offsetTop)) : 0
    edges.bottom = isWhole
      ? Math.max(0, Math.round(document.documentElement.clientHeight - viewport.height - viewport.offsetTop))
      : 0
  }
  const ended = new AbortController()
  for (const event of ['resize', 'scroll']) viewport.addEventListener(event, measure, { signal: ended.signal })
  onScopeDispose(() => ended.abort())
  return edges
}

/** More than the browser's own toolbars add or remove. */
const LEAST_KEYBOARD_PX = 140

/** Whether the keyboard is up: the viewport is much shorter than its tallest at this width. */
export function useKeyboardUp() {
  const up = ref(false)
  const viewport = window.visualViewport
  if (!viewport) return up
  let whole = { width: innerWidth, height: innerHeight }
  const measure = () => {
    const typing = document.activeElement?.matches('input, textarea, [contenteditable]') === true
    if (whole.width !== innerWidth || innerHeight > whole.height) whole = { width: innerWidth, height: innerHeight }
    up.value = typing && viewport.height * viewport.scale < whole.height - LEAST_KEYBOARD_PX
  }
  viewport.addEventListener('resize', measure)
  onScopeDispose(() => viewport.removeEventListener('resize', measure))
  return up
}

/** An iPhone's browser scrolls to the field that the keyboard would cover, but the packaged app has to do it itself. */
export function keepFieldInView() {
  let height = innerHeight
  let isNew = false
  document.addEventListener('focusin', () => (isNew = true))
  window.addEventListener('resize', () => {
    const shrinks = innerHeight < height
    height = innerHeight
    // Once for each focus: whoever has scrolled on since then isn't taken back.
    if (!shrinks || !isNew) return
    isNew = false
    // The page first adapts to its new height.
    requestAnimationFrame(showField)
  })
}

const HALF_LINE_PX = 12

function showField() {
  const field = document.activeElement
  if (!field?.matches('input, textarea, [contenteditable]')) return
  const { left, width, height, bottom } = field.getBoundingClientRect()
  const { target, clientY, top } = lastPress()
  // A bar at the page's foot may cover it too.
  const isCovered = (y: number) => !field.contains(document.elementFromPoint(left + width / 2, y))
  if (height < innerHeight / 2) {
    if (isCovered(bottom - 2)) field.scrollIntoView({ block: 'center' })
  } else if (target && field.contains(target)) {
    // Of a long text, only the line that was tapped has to be seen. The phone or the user may have moved it up already.
    const y = clientY + Math.min(0, target.getBoundingClientRect().top - top)
    const distance = y - innerHeight / 2
    if (distance < 0 || !isCovered(y + HALF_LINE_PX)) return
    let scroller = scrollerAround(field.parentElement, 'y')
    // A box that reaches below the window has to move as a whole.
    if (scroller && scroller.getBoundingClientRect().bottom > innerHeight + 1)
      scroller = scrollerAround(scroller.parentElement, 'y')
    scroller?.scrollBy(0, distance)
  }
}
