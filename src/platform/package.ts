import { App } from '@capacitor/app'
import { Browser } from '@capacitor/browser'
import { Capacitor, registerPlugin } from '@capacitor/core'
import { isNative, platformName } from './device'
import { savedFileUri, saveFile } from './files'
import { canCheckSignatures, isSigned } from './signature'

/** The native side of updates: the system's installer for a full package, the app's own folder for a hot update. */
interface Installer {
  installPackage: (options: { uri: string }) => Promise<void>
  /** Keeps the version code in the same folder: a new or restored package, which lacks the files, then lacks the code too. */
  applyHotUpdate: (options: { uri: string, versionCode: number }) => Promise<void>
  /** The version code of the hot update that the app shows, or 0. */
  hotUpdate: () => Promise<{ versionCode: number }>
}
const installer = registerPlugin<Installer>('AppInstaller')
const hasInstaller = isNative && Capacitor.isPluginAvailable('AppInstaller')

/** The version code of what runs: the installed package, or a hot update over it. 0 when there is none to read. */
export async function runningVersionCode(): Promise<number> {
  if (!isNative) return 0
  const [{ build }, hot] = await Promise.all([App.getInfo(), hasInstaller ? installer.hotUpdate() : undefined])
  return Math.max(Number(build) || 0, hot?.versionCode ?? 0)
}

/** Empty in a browser. */
export const installedVersionName = async () => isNative ? (await App.getInfo()).version : ''

/** A full package replaces the app; a hot update replaces the files that it shows. */
export type PackageKind = 'package' | 'hot'

/** What the app can install by itself: in a browser nothing, on an iPhone no full package. */
export const canInstall = (kind: PackageKind) => hasInstaller && (kind === 'hot' ? canCheckSignatures : platformName === 'android')

export class UnsignedPackage extends Error {}

/** The system checks who made a full package. For a hot update the app does, before any of it can run; with its version code, or an old one could pass as new. */
export async function install(kind: PackageKind, versionCode: number, content: Blob, signature?: Blob) {
  if (kind === 'hot' && !(signature && await isSigned(new Blob([`${versionCode}\n`, content]), signature))) throw new UnsignedPackage()
  const name = kind === 'hot' ? 'update.zip' : 'update.apk'
  await saveFile(name, content)
  const uri = await savedFileUri(name)
  await (kind === 'hot' ? installer.applyHotUpdate({ uri, versionCode }) : installer.installPackage({ uri }))
}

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
