import { onScopeDispose, reactive, ref } from 'vue'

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
  window.addEventListener('resize', () => {
    const before = height
    height = innerHeight
    // The page first adapts to its new height.
    if (height < before) requestAnimationFrame(() => showField(before))
  })
}

function showField(heightBefore: number) {
  const field = document.activeElement
  if (!field?.matches('input, textarea, [contenteditable]')) return
  const { left, width, height, top, bottom } = field.getBoundingClientRect()
  // A long text has to show its caret instead.
  if (height > innerHeight / 2) return void field.dispatchEvent(new Event('shortened'))
  const wasInView = bottom > 0 && top < heightBefore
  // A bar at the page's foot may cover it too.
  const isCovered = !field.contains(document.elementFromPoint(left + width / 2, bottom - 2))
  if (wasInView && isCovered) field.scrollIntoView({ block: 'center' })
}
