import { App } from '@capacitor/app'
import { Browser } from '@capacitor/browser'
import { isNative, platformName } from './device'

const hotUpdates = async () => (isNative ? import('./hot-update') : undefined)

/** The version code of the package, or of a hot update over it, and those of the hot updates that were given up. Nothing in a browser. */
export const installedVersions = async () => (await hotUpdates())?.installedVersions()

/**
 * The first step of every start. True means that the web view is loading a hot update instead. `reachService` gives
 * nothing, or rejects, while the service can't be reached.
 */
export const enterHotUpdate = async (reachService: () => Promise<unknown>) =>
  (await hotUpdates())?.enterNewest(reachService)

/**
 * Called when the service's configuration has been read. If the dialog that offers an update loads too, what runs can be
 * updated in turn; a hot update that twice doesn't get this far is given up.
 */
export async function confirmStart(loadDialog: () => Promise<unknown>) {
  const updates = await hotUpdates()
  if (!updates) return
  await loadDialog()
  await updates.settle()
}

/** A full package replaces the app; a hot update replaces the files that it shows. */
export type PackageKind = 'package' | 'hot'

/** What the app can install by itself: in a browser nothing, on an iPhone no full package, and without a key no hot update. */
export const canInstall = (kind: PackageKind) =>
  kind === 'hot' ? isNative && Boolean(__UPDATE_PUBLIC_KEY__) : platformName === 'android'

export function restartApp() {
  location.reload()
}

/** Quits on Android; iOS and browsers don't allow it. */
export async function exitApp() {
  if (platformName === 'android') await App.exitApp()
}

export function isWebAddress(address: string): boolean {
  return URL.canParse(address) && /^https?:$/.test(new URL(address).protocol)
}

/** Only https protects a download from being swapped on the way. */
export const isSafeAddress = (address: string) => isWebAddress(address) && new URL(address).protocol === 'https:'

/** Opens an http(s) address, and no other scheme, in the system's browser. False when it was blocked. */
export function openInSystemBrowser(address: string): boolean {
  if (!isWebAddress(address)) return false
  const opened = window.open(address, '_blank')
  if (opened) opened.opener = null
  return isNative || opened !== null
}

/** Opens a web address in the in-app browser; resolves when the user closes it. */
export async function openOverApp(address: string) {
  let close = () => {}
  const closed = new Promise<void>(resolve => (close = resolve))
  const listener = await Browser.addListener('browserFinished', close)
  try {
    await Browser.open({ url: address })
    await closed
  } finally {
    await listener.remove()
  }
}
