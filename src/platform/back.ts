import { App } from '@capacitor/app'
import { nextTick, onScopeDispose, watch } from 'vue'
import { isNative, platformName } from './device'
import { openPages, topPage } from './pages'
import { isBackEdge, isTouchTaken, takeTouch } from './touch-owner'

interface Overlay {
  height: number
  close: () => void
}
/** The open overlays, topmost last. */
const overlays: Overlay[] = []

/** Makes the system's back close an overlay instead of the page. The highest closes first; among equals, the newest. */
export function useBackClose(isOpen: () => boolean, close: () => void, height = 0) {
  const overlay = { height, close }
  const forget = () => {
    const place = overlays.indexOf(overlay)
    if (place >= 0) overlays.splice(place, 1)
  }
  watch(
    isOpen,
    open => {
      if (!open) return forget()
      overlays.push(overlay)
      overlays.sort((one, other) => one.height - other.height)
    },
    { immediate: true },
  )
  onScopeDispose(forget)
}

/** Overlays lower than this are behind the loading layer. */
let lockedBelow = () => 0

/** While the loading layer is up, back must not close the dialog that is waiting for the reply. */
export function lockOverlaysBelow(height: number, isLocked: () => boolean) {
  lockedBelow = () => (isLocked() ? height : 0)
}

function closeTopOverlay() {
  const overlay = overlays.at(-1)
  if (overlay && overlay.height >= lockedBelow()) overlay.close()
}

let goBack = () => {}

/** Handles the browser's back button, Android's back key and the edge swipe. False means: leave the app. */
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

/** Extra history entries per tap: one tap can open a page that opens another page or a dialog. */
const SPARE_ENTRIES = 2

/**
 * The browser's back button reaches the app only while the app has history entries of its own, and each press uses one
 * up. Browsers skip entries that were pushed without a user gesture, so every tap tops them up.
 */
function listenToHistory() {
  const below = (state: History['state']) => Number(state?.below) || 0
  let supply = below(history.state)

  document.addEventListener(
    'click',
    () => {
      const wanted = openPages().length + overlays.length + SPARE_ENTRIES
      while (supply < wanted) history.pushState({ below: ++supply }, '')
    },
    true,
  )

  window.addEventListener('popstate', async ({ state }) => {
    let presses = supply - below(state)
    // The forward button: undo it, closed pages can't be reopened.
    if (presses < 0) return history.go(presses)
    supply -= presses
    for (; presses > 0; presses--) {
      if (!systemBack()) return history.go(-supply || -1)
      await nextTick()
    }
  })
}

function listenToEdgeSwipe() {
  // Coordinates only: iOS moves the Touch itself along.
  let start: { x: number; y: number } | undefined
  document.addEventListener(
    'touchstart',
    ({ touches: [touch, another] }) => {
      start = touch && !another && isBackEdge(touch.clientX) ? { x: touch.clientX, y: touch.clientY } : undefined
    },
    { passive: true },
  )
  document.addEventListener(
    'touchend',
    ({ changedTouches: [end] }) => {
      const far = start && end && end.clientX - start.x > 72 && Math.abs(end.clientY - start.y) < 60
      if (far && !isTouchTaken() && systemBack()) takeTouch()
      start = undefined
    },
    { passive: true },
  )
}
