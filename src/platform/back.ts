import { App } from '@capacitor/app'
import { onScopeDispose, watch } from 'vue'
import { isNative, platformName } from './device'
import { openPages, topPage } from './pages'

/** What an open overlay does when the system goes back; the newest one answers. */
const overlays: (() => void)[] = []

/** Lets the system's back close an overlay before it leaves the page. */
export function useBackClose(isOpen: () => boolean, close: () => void) {
  const answer = () => close()
  const forget = () => {
    const place = overlays.indexOf(answer)
    if (place >= 0) overlays.splice(place, 1)
  }
  watch(isOpen, open => open ? overlays.push(answer) : forget(), { immediate: true })
  onScopeDispose(forget)
}

let goBack = () => {}

/** The system's back in all its forms: the browser's button, Android's key, the swipe from the edge. Tells whether the app stays. */
function systemBack(): boolean {
  const overlay = overlays.at(-1)
  if (overlay) overlay()
  else if (topPage()?.call('backPress').includes(true)) return true
  else if (openPages().length > 1) goBack()
  else return false
  return true
}

/** How many entries of the browser's history stand for open pages. */
let depth = 0
let travelling = false

/** Keeps one history entry for each open page, so that the browser's back always means the app's. */
export function followStack() {
  if (isNative || travelling) return
  const wanted = openPages().length
  while (depth < wanted) history.pushState({ depth: ++depth }, '')
  if (depth > wanted) {
    travelling = true
    history.go(wanted - depth)
  }
}

export function listenToSystemBack(back: () => void) {
  goBack = back
  document.addEventListener('keydown', ({ key, isComposing }) => {
    if (key === 'Escape' && !isComposing) overlays.at(-1)?.()
  })
  if (isNative) {
    void App.addListener('backButton', () => {
      if (!systemBack()) void App.exitApp()
    })
    if (platformName === 'ios') listenToEdgeSwipe()
    return
  }
  depth = Number(history.state?.depth) || 0
  window.addEventListener('popstate', ({ state }) => {
    depth = Number(state?.depth) || 0
    const ours = travelling
    travelling = false
    if (ours || depth >= openPages().length || systemBack()) followStack()
    else history.back()
  })
}

/** iOS has no back key; the swipe from the left edge takes its place. */
function listenToEdgeSwipe() {
  let start: Touch | undefined
  document.addEventListener('touchstart', ({ touches }) => {
    start = touches.length === 1 && touches[0] && touches[0].clientX < 20 ? touches[0] : undefined
  }, { passive: true })
  document.addEventListener('touchend', ({ changedTouches: [end] }) => {
    if (start && end && end.clientX - start.clientX > 72 && Math.abs(end.clientY - start.clientY) < 60) systemBack()
    start = undefined
  }, { passive: true })
}
