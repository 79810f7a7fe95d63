import { SystemBars, SystemBarsStyle } from '@capacitor/core'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { SplashScreen } from '@capacitor/splash-screen'
import { isNative, platformName } from './device'

/** Below WebView 140 the app doesn't reach under Android's bars, which are then painted in the system's theme. */
const hasOwnBars = () => platformName === 'android' && Number(/Chrome\/(\d+)/.exec(navigator.userAgent)?.[1]) < 140

/** Keeps the status bar readable: light icons on a dark background, dark ones on a light one. */
export function styleSystemBars(dark: boolean) {
  if (!isNative) return
  const overApp = dark ? SystemBarsStyle.Dark : SystemBarsStyle.Light
  SystemBars.setStyle({ style: hasOwnBars() ? SystemBarsStyle.Default : overApp }).catch(() => {})
}

/** Don't wait for an animation frame first: Android draws none while the launch screen covers the page. */
export function hideLaunchScreen() {
  if (isNative) SplashScreen.hide().catch(() => {})
}

/** Screen settings that are applied once, at launch. */
export function setUpScreen() {
  // The iOS project allows landscape for the data wall's sake; Android's is upright by its manifest.
  if (platformName === 'ios') void lockOrientation('portrait')
  // iOS zooms in on every field whose text is under 16 px. This stops it, and Safari can still be pinched; Android couldn't.
  if (
    /iPhone|iPad/.test(navigator.userAgent) ||
    (/Macintosh/.test(navigator.userAgent) && navigator.maxTouchPoints > 1)
  ) {
    const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
    if (viewport) viewport.content += ', maximum-scale=1'
  }
}

/**
 * Turns the screen and keeps it so. Browsers do it only in full screen, some systems never: then the answer is false,
 * and a page that needs the width turns its own content.
 */
export async function lockOrientation(orientation: 'portrait' | 'landscape'): Promise<boolean> {
  try {
    // Neither phone's web view has a lock of its own.
    if (isNative) await ScreenOrientation.lock({ orientation })
    else await screen.orientation.lock(`${orientation}-primary`)
    return true
  } catch {
    return false
  }
}
