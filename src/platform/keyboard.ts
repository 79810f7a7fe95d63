import { onScopeDispose, reactive, ref } from 'vue'

/**
 * How many pixels of the window can't be seen, above and below. Android and the packaged app make the window smaller for
 * the keyboard; an iPhone's browser lays the keyboard over it, and pushes it up.
 */
export function useHiddenEdges() {
  const edges = reactive({ top: 0, bottom: 0 })
  const viewport = window.visualViewport
  if (!viewport) return edges
  const measure = () => {
    // Who zooms in wants to see less.
    const isWhole = viewport.scale < 1.01
    edges.top = isWhole ? Math.max(0, Math.round(viewport.offsetTop)) : 0
    edges.bottom = isWhole ? Math.max(0, Math.round(document.documentElement.clientHeight - viewport.height - viewport.offsetTop)) : 0
  }
  const ended = new AbortController()
  for (const event of ['resize', 'scroll']) viewport.addEventListener(event, measure, { signal: ended.signal })
  onScopeDispose(() => ended.abort())
  return edges
}

/** More than a browser's own bars give and take. */
const LEAST_KEYBOARD_PX = 140

/** Whether the keyboard is up: what can be seen is much lower than it has been at this width. */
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
