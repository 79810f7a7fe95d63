import { onScopeDispose, reactive } from 'vue'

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
