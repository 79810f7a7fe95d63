import { SystemBars, SystemBarType } from '@capacitor/core'
import { isNative } from './device'

/** Enters or leaves full screen, where the system supports it. */
export async function setFullScreen(on: boolean) {
  try {
    if (isNative) await SystemBars[on ? 'hide' : 'show']({ bar: SystemBarType.StatusBar })
    else if (on) await document.documentElement.requestFullscreen()
    else if (document.fullscreenElement) await document.exitFullscreen()
  } catch {
    // An iPhone's browser has no full screen.
  }
}

/** Keeps the screen from going dark until the returned function is called, where the system lets it. */
export function keepAwake() {
  const lock = navigator.wakeLock?.request().catch(() => undefined)
  return () => void lock?.then(held => held?.release())
}
