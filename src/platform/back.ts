import { App } from '@capacitor/app'
import { nextTick, onScopeDispose, watch } from 'vue'
import { isNative, platformName } from './device'
import { openPages, topPage } from './pages'

interface Overlay {
  height: number
  close: () => void
}
/** The open overlays, the uppermost last. */
const overlays: Overlay[] = []

/** Lets the system's back close an overlay before it leaves the page. The highest one answers; among equals, the newest. */
export function useBackClose(isOpen: () => boolean, close: () => void, height = 0) {
  const overlay = { height, close }
  const forget = () => {
    const place = overlays.indexOf(overlay)
    if (place >= 0) overlays.splice(place, 1)
  }
  watch(isOpen, open => {
    if (!open) return forget()
    overlays.push(overlay)
    overlays.sort((one, other) => one.height - other.height)
  }, { immediate: true })
  onScopeDispose(forget)
}

/** Overlays lower than this are behind the loading layer. */
let lockedBelow = () => 0

/** While a request holds the screen, back must not close the dialog that is waiting for its reply. */
export function lockOverlaysBelow(height: number, isLocked: () => boolean) {
  lockedBelow = () => isLocked() ? height : 0
}

function closeTopOverlay() {
  const overlay = overlays.at(-1)
  if (overlay && overlay.height >= lockedBelow()) overlay.close()
}

let goBack = () => {}

/** The system's back in all its forms: the browser's button, Android's key, the swipe from the edge. Tells whether the app stays. */
function systemBack(): boolean {
  if (overlays.length) closeTopOverlay()
  else if (topPage()?.call('backPress').includes(true)) return true
  else if (openPages().length > 1) goBack()
  else return false
  return true
}

export function listenToSystemBack(back: () => void) {
  goBack = back
  document.addEventListener('keydown', ({ key, isComposing }) => {
    if (key === 'Escape' && !isComposing) closeTopOverlay()
  })
  if (!isNative) return listenToHistory()
  void App.addListener('backButton', () => {
    if (!systemBack()) void App.exitApp()
  })
  if (platformName === 'ios') listenToEdgeSwipe()
}

/** Entries that one touch may need beyond what is open: it can open a page that opens another, or a dialog that stays. */
const SPARE_ENTRIES = 2

/**
 * The browser's back button reaches the app only while the app has entries of its own in the history; each press uses one
 * up. Browsers pass over entries that were made without a touch, and leave the app: so every touch lays in what is missing.
 */
function listenToHistory() {
  const below = (state: History['state']) => Number(state?.below) || 0
  let supply = below(history.state)

  document.addEventListener('click', () => {
    const wanted = openPages().length + overlays.length + SPARE_ENTRIES
    while (supply < wanted) history.pushState({ below: ++supply }, '')
  }, true)

  window.addEventListener('popstate', async ({ state }) => {
    let presses = supply - below(state)
    // Nothing lies ahead: what was closed stays closed.
    if (presses < 0) return history.go(presses)
    supply -= presses
    for (; presses > 0; presses--) {
      if (!systemBack()) return history.go(-supply || -1)
      await nextTick()
    }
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
