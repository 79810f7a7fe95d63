import { SystemBars, SystemBarsStyle } from '@capacitor/core'
import { SplashScreen } from '@capacitor/splash-screen'
import { StatusBar } from '@capacitor/status-bar'
import { isNative } from './device'

/** The clock and the system's other signs stand over the app, light on its dark look and dark on its light one. */
export function styleSystemBars(dark: boolean) {
  if (isNative) SystemBars.setStyle({ style: dark ? SystemBarsStyle.Dark : SystemBarsStyle.Light }).catch(() => {})
}

/** The phone shows its launch screen until the app has drawn something. */
export function hideLaunchScreen() {
  if (isNative) requestAnimationFrame(() => SplashScreen.hide().catch(() => {}))
}

/** Gives the page the whole screen, or the system its bars back; what a system doesn't offer stays as it is. */
export async function setFullScreen(on: boolean) {
  try {
    if (isNative) await (on ? StatusBar.hide() : StatusBar.show())
    else if (on) await document.documentElement.requestFullscreen()
    else if (document.fullscreenElement) await document.exitFullscreen()
  }
  catch {
    // An iPhone's browser has no full screen.
  }
}

/**
 * Turns the screen and keeps it so. Browsers do it only in full screen, some systems never: then the answer is false,
 * and a page that needs the width turns its own content.
 */
export async function lockOrientation(orientation: 'portrait' | 'landscape'): Promise<boolean> {
  try {
    await screen.orientation.lock(`${orientation}-primary`)
    return true
  }
  catch {
    return false
  }
}

/** Keeps the screen from going dark until the returned function is called, where the system lets it. */
export function keepAwake() {
  const lock = navigator.wakeLock?.request().catch(() => undefined)
  return () => void lock?.then(held => held?.release())
}
