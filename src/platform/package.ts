import { App } from '@capacitor/app'
import { Browser } from '@capacitor/browser'
import { registerPlugin } from '@capacitor/core'
import { isNative, platformName } from './device'

/** The version code of the installed package, or 0 when there is none to read. */
export async function installedVersionCode(): Promise<number> {
  return isNative ? Number((await App.getInfo()).build) || 0 : 0
}

/** The native side of updates: the system's installer for a full package, the app's own folder for a hot update. */
interface Installer {
  installPackage: (options: { data: string }) => Promise<void>
  applyHotUpdate: (options: { data: string }) => Promise<void>
}
const installer = registerPlugin<Installer>('AppInstaller')

/** What this platform can install by itself: a browser nothing, an iPhone no full package. */
export const canInstall = (kind: 'package' | 'hot') => platformName === 'android' || (platformName === 'ios' && kind === 'hot')

export async function install(kind: 'package' | 'hot', content: Blob) {
  const data = btoa(Array.from(new Uint8Array(await content.arrayBuffer()), byte => String.fromCharCode(byte)).join(''))
  await (kind === 'hot' ? installer.applyHotUpdate({ data }) : installer.installPackage({ data }))
}

export function restartApp() {
  location.reload()
}

/** Leaves the app where the system allows it; a browser tab stays as it is. */
export async function exitApp() {
  if (platformName === 'android') await App.exitApp()
}

/** Opens a web address in the system's browser, and nothing but a web address. */
export async function openInSystemBrowser(address: string) {
  if (!isWebAddress(address)) return false
  if (isNative) await Browser.open({ url: address })
  else window.open(address, '_blank', 'noopener')
  return true
}

export function isWebAddress(address: string): boolean {
  return URL.canParse(address) && /^https?:$/.test(new URL(address).protocol)
}
