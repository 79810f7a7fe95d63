/** The app comes to the foreground and goes to the background; a listener added in the foreground is not called for it. */
type Listener = () => void
const shown = new Set<Listener>()
const hidden = new Set<Listener>()

let visible = document.visibilityState === 'visible'

function change(now: boolean) {
  if (now === visible) return
  visible = now
  for (const listener of now ? shown : hidden) listener()
}

document.addEventListener('visibilitychange', () => change(document.visibilityState === 'visible'))
// A closing window gives no second chance to store what is queued.
window.addEventListener('pagehide', () => change(false))
window.addEventListener('pageshow', () => change(document.visibilityState === 'visible'))

export const isForeground = () => visible

export function onAppShow(listener: Listener) {
  shown.add(listener)
}

export function onAppHide(listener: Listener) {
  hidden.add(listener)
}
