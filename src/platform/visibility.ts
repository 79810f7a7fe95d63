/** Foreground and background events. Listeners fire on changes only, not for the current state. */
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
// `pagehide` is the last chance to store what is queued.
window.addEventListener('pagehide', () => change(false))
window.addEventListener('pageshow', () => change(document.visibilityState === 'visible'))

export const isForeground = () => visible

export function onAppShow(listener: Listener) {
  shown.add(listener)
}

export function onAppHide(listener: Listener) {
  hidden.add(listener)
}
