import { shallowRef } from 'vue'
import type { AppConfig } from '@/api/system/app-config'
import { CONFIG } from '@/api/config'
import { isNative, platformName } from '@/platform/device'
import {
  canInstall,
  installedVersions,
  isSafeAddress,
  isWebAddress,
  restartApp,
  type PackageKind,
} from '@/platform/package'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StoredValues {
    /** The version that the page was reloaded for. If it is still offered, the web build is just not there yet. */
    update_reloaded_for: number
  }
}

/** A newer version that the configuration offers to this phone. */
export interface Update {
  kind: PackageKind
  url: string
  version: string
  versionCode: number
  /** Marked up, like the notes. */
  title: string
  notes: string
  /** The app doesn't go on without it. */
  forced: boolean
  /** Installed without a question. */
  silent: boolean
  /** A hot update shows only after a restart. */
  restart: boolean
}

/** The hot updates that didn't start on this phone; read together with the version code. */
let brokenCodes: number[] = []

export async function readVersionCode() {
  const installed = await installedVersions().catch(() => undefined)
  brokenCodes = installed?.broken ?? []
  return Math.max(installed?.code ?? 0, CONFIG.VERSION_CODE)
}

/** A phone applies only hot updates that it can check; in a browser a reload brings them. */
const usableHotUrl = (url: string) => (!isNative || (canInstall('hot') && isSafeAddress(url)) ? url : '')

const toCode = (value: unknown) => Number(value) || 0

/** The update that is due for a version; the first rule that holds decides. */
export function findUpdate(
  { update, update_title }: Pick<AppConfig, 'update' | 'update_title'>,
  current: number,
): Update | undefined {
  if (!update) return undefined
  const packageCode = toCode(update.version_code)
  const hotCode = toCode(update.wgt_version_code)
  const hotUrl = brokenCodes.includes(hotCode) ? '' : usableHotUrl((update.wgt_url ?? '').trim())
  const hotMinimum = toCode(update.wgt_min_version_code)
  const isBelow = (minimum: number, enabled: unknown) => enabled === true && minimum > 0 && current < minimum
  const title = update_title || '发现新版本'

  const full = (forced: boolean): Update => ({
    kind: 'package',
    url: update.url ?? '',
    version: update.version ?? '',
    versionCode: packageCode,
    title,
    notes: update.log ?? '',
    forced,
    silent: false,
    restart: false,
  })
  const hot = (forced: boolean, silent: boolean): Update => ({
    kind: 'hot',
    url: hotUrl,
    version: update.wgt_version || update.version || '',
    versionCode: hotCode,
    title: update.wgt_title || title,
    notes: update.wgt_log || update.log || '',
    forced,
    silent,
    restart: update.wgt_autorestart !== false,
  })

  if (isBelow(toCode(update.min_version), update.min_version_enabled)) return full(true)
  if (isBelow(hotMinimum, update.wgt_min_version_enabled) && hotUrl && hotCode >= hotMinimum) return hot(true, false)
  if (hotUrl && hotCode > current && (packageCode <= current || hotCode >= packageCode))
    return hot(update.wgt_force === true, update.wgt_silent === true)
  if (packageCode > current) return full(update.force === true)
}

/** How to get an update: install it, visit its address, reload the page, or none while it has no address. */
export function updateWay({ kind, url }: Update): 'install' | 'visit' | 'reload' | 'none' {
  if (platformName === 'web') return 'reload'
  if (!isWebAddress(url)) return 'none'
  return canInstall(kind) && isSafeAddress(url) ? 'install' : 'visit'
}

export function reloadFor({ versionCode }: Update) {
  storage.set('update_reloaded_for', versionCode)
  restartApp()
}

export const reloadedInVain = (update: Update) =>
  updateWay(update) === 'reload' && storage.get('update_reloaded_for') === update.versionCode

export interface InstallProgress {
  percent: number
  status: string
}

/** Downloads and installs an update, and says how far it is. */
export function useInstallation() {
  const progress = shallowRef<InstallProgress>()
  const show = (status: string, percent = progress.value?.percent ?? 0) => (progress.value = { status, percent })

  async function installUpdate({ kind, url, versionCode }: Update) {
    show(kind === 'hot' ? '准备下载热更新包...' : '准备下载...', 0)
    try {
      const { installHotUpdate, handOverPackage } = await import('./install-update')
      return await (kind === 'hot' ? installHotUpdate(url, versionCode, show) : handOverPackage(url, show))
    } finally {
      progress.value = undefined
    }
  }

  return { progress, installUpdate }
}
