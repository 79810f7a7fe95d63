import { App } from '@capacitor/app'
import { Browser } from '@capacitor/browser'
import { isNative, platformName } from './device'

const hotUpdates = async () => isNative ? import('./hot-update') : undefined

/** The version code of the package, or of a hot update over it, and those of the hot updates that didn't start. Nothing in a browser. */
export const installedVersions = async () => (await hotUpdates())?.installedVersions()

/** The first step of every start. When it answers true, a hot update is taking this page's place. */
export const enterHotUpdate = async () => (await hotUpdates())?.enterNewest()

/** A hot update that doesn't get here twice in a row is given up. */
export const confirmStart = async () => (await hotUpdates())?.settle()

/** A full package replaces the app; a hot update replaces the files that it shows. */
export type PackageKind = 'package' | 'hot'

/** What the app can install by itself: in a browser nothing, on an iPhone no full package, and without a key no hot update. */
export const canInstall = (kind: PackageKind) => kind === 'hot' ? isNative && Boolean(__UPDATE_PUBLIC_KEY__) : platformName === 'android'

export function restartApp() {
  location.reload()
}

/** Leaves the app where the system allows it; a browser tab stays as it is. */
export async function exitApp() {
  if (platformName === 'android') await App.exitApp()
}

export function isWebAddress(address: string): boolean {
  return URL.canParse(address) && /^https?:$/.test(new URL(address).protocol)
}

/** Nobody on the way can exchange what comes from there. */
export const isSafeAddress = (address: string) => isWebAddress(address) && new URL(address).protocol === 'https:'

/** Hands a web address, and nothing but a web address, to the system's browser. Tells whether that let it through. */
export function openInSystemBrowser(address: string): boolean {
  if (!isWebAddress(address)) return false
  const opened = window.open(address, '_blank')
  if (opened) opened.opener = null
  return isNative || opened !== null
}

/** Shows a web address over the app, with a bar that leads back, and ends when the user has closed it. */
export async function openOverApp(address: string) {
  let close = () => {}
  const closed = new Promise<void>(resolve => close = resolve)
  const listener = await Browser.addListener('browserFinished', close)
  try {
    await Browser.open({ url: address })
    await closed
  }
  finally {
    await listener.remove()
  }
}
