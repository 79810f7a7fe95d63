import { SystemBars, SystemBarType } from '@capacitor/core'
import { isNative } from './device'

/** Gives the page the whole screen, or the system its bars back; what a system doesn't offer stays as it is. */
export async function setFullScreen(on: boolean) {
  try {
    if (isNative) await SystemBars[on ? 'hide' : 'show']({ bar: SystemBarType.StatusBar })
    else if (on) await document.documentElement.requestFullscreen()
    else if (document.fullscreenElement) await document.exitFullscreen()
  }
  catch {
    // An iPhone's browser has no full screen.
  }
}

/** Keeps the screen from going dark until the returned function is called, where the system lets it. */
export function keepAwake() {
  const lock = navigator.wakeLock?.request().catch(() => undefined)
  return () => void lock?.then(held => held?.release())
}
