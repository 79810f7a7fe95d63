import { shallowRef } from 'vue'
import type { AppConfig } from '@/api/system/app-config'
import { CONFIG } from '@/api/config'
import { isNative, platformName } from '@/platform/device'
import { showToast } from '@/platform/dialogs'
import { download } from '@/platform/files'
import { TransportFailure, type Progress } from '@/platform/http'
import { canInstall, install, isSafeAddress, isWebAddress, restartApp, runningVersionCode, UnsignedPackage, type PackageKind } from '@/platform/package'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StoredValues {
    /** The version for which the web page was reloaded. When it is still offered afterwards, browsers have nothing newer. */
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

export const readVersionCode = async () => await runningVersionCode().catch(() => 0) || CONFIG.VERSION_CODE

/** A phone applies only hot updates that it can check; in a browser a reload brings them. */
const usableHotUrl = (url: string) => !isNative || (canInstall('hot') && isSafeAddress(url)) ? url : ''

const toCode = (value: unknown) => Number(value) || 0

/** The update that is due for a version; the first rule that holds decides. */
export function findUpdate({ update, update_title }: Pick<AppConfig, 'update' | 'update_title'>, current: number): Update | undefined {
  if (!update) return undefined
  const packageCode = toCode(update.version_code)
  const hotCode = toCode(update.wgt_version_code)
  const hotUrl = usableHotUrl((update.wgt_url ?? '').trim())
  const hotMinimum = toCode(update.wgt_min_version_code)
  const isBelow = (minimum: number, enabled: unknown) => enabled === true && minimum > 0 && current < minimum
  const title = update_title || '发现新版本'

  const full = (forced: boolean): Update => ({
    kind: 'package', url: update.url ?? '', version: update.version ?? '', versionCode: packageCode,
    title, notes: update.log ?? '', forced, silent: false, restart: false,
  })
  const hot = (forced: boolean, silent: boolean): Update => ({
    kind: 'hot', url: hotUrl, version: update.wgt_version || update.version || '', versionCode: hotCode,
    title: update.wgt_title || title, notes: update.wgt_log || update.log || '', forced, silent, restart: update.wgt_autorestart !== false,
  })

  if (isBelow(toCode(update.min_version), update.min_version_enabled)) return full(true)
  if (isBelow(hotMinimum, update.wgt_min_version_enabled) && hotUrl && hotCode >= hotMinimum) return hot(true, false)
  if (hotUrl && hotCode > current && (packageCode <= current || hotCode >= packageCode)) return hot(update.wgt_force === true, update.wgt_silent === true)
  if (packageCode > current) return full(update.force === true)
}

/** How this phone comes by an update: the app installs it, a web page offers it, a reload brings it, or there is no package yet. */
export function updateWay({ kind, url }: Update): 'install' | 'visit' | 'reload' | 'none' {
  if (platformName === 'web') return 'reload'
  if (!isWebAddress(url)) return 'none'
  return canInstall(kind) && isSafeAddress(url) ? 'install' : 'visit'
}

export function reloadFor({ versionCode }: Update) {
  storage.set('update_reloaded_for', versionCode)
  restartApp()
}

export const reloadedInVain = (update: Update) => updateWay(update) === 'reload' && storage.get('update_reloaded_for') === update.versionCode

const WORDS = {
  hot: { preparing: '准备下载热更新包...', installing: '下载完成，正在应用热更新...', done: '热更新应用成功', failed: '热更新应用失败', because: '热更新失败：' },
  package: { preparing: '准备下载...', installing: '下载完成，正在安装...', done: '安装成功', failed: '安装失败', because: '安装失败：' },
}

export interface InstallProgress { percent: number, status: string }

/** Downloads and installs an update, and says how far it is. */
export function useInstallation() {
  const progress = shallowRef<InstallProgress>()
  const show = (status: string, percent = progress.value?.percent ?? 0) => progress.value = { status, percent }

  /** An update that is 'refused' would be refused again; one that 'failed' can be tried again. */
  async function installUpdate({ kind, url, versionCode }: Update): Promise<'installed' | 'refused' | 'failed'> {
    const words = WORDS[kind]
    show(words.preparing, 0)
    try {
      // The signature comes first: without one the package need not be fetched.
      const signature = kind === 'hot' ? await fetchSignature(url) : undefined
      const content = await fetchFile(url, received => show(...describe(received)))
      if (!content) throw new DownloadRefused()
      show(words.installing, 100)
      await install(kind, versionCode, content, signature)
      show(words.done, 100)
      await pause(800)
      return 'installed'
    }
    catch (error) {
      const [status, reason] = explain(error, words)
      show(status)
      showToast({ title: reason })
      await pause(1500)
      return error instanceof UnsignedPackage ? 'refused' : 'failed'
    }
    finally {
      progress.value = undefined
    }
  }

  return { progress, installUpdate }
}

class DownloadRefused extends Error {}

function explain(error: unknown, { failed, because }: typeof WORDS.hot): [status: string, reason: string] {
  if (error instanceof TransportFailure) return ['下载失败', '网络错误，请检查网络']
  if (error instanceof DownloadRefused) return ['下载失败', '下载失败，请重试']
  if (error instanceof UnsignedPackage) return [failed, '更新包未通过安全校验，已跳过本次更新']
  return [failed, because + (error instanceof Error && error.message || '请稍后重试')]
}

export function describe({ loaded, total }: Progress): [status: string, percent: number] {
  const megabytes = (bytes: number) => `${(bytes / 1024 / 1024).toFixed(1)}M`
  const percent = total > 0 ? Math.min(100, Math.round(loaded / total * 100)) : 0
  return [total > 0 ? `下载中 ${megabytes(loaded)}/${megabytes(total)} (${percent}%)` : `正在下载... ${percent}%`, percent]
}

async function fetchSignature(url: string): Promise<Blob> {
  const address = new URL(url)
  address.pathname += '.sig'
  const signature = await fetchFile(address.href)
  if (!signature) throw new UnsignedPackage()
  return signature
}

/** However long a download takes, it must not stand still for longer than this. */
const STALLED_AFTER_MS = 60_000

/** Gives nothing when the server has no such file. */
async function fetchFile(url: string, onProgress: (progress: Progress) => void = () => {}): Promise<Blob | undefined> {
  const stalled = new AbortController()
  let watch: ReturnType<typeof setTimeout> | undefined
  const goOn = () => {
    clearTimeout(watch)
    watch = setTimeout(() => stalled.abort(), STALLED_AFTER_MS)
  }
  goOn()
  try {
    const { status, body } = await download(url, received => {
      goOn()
      onProgress(received)
    }, stalled.signal)
    return status === 200 ? body : undefined
  }
  finally {
    clearTimeout(watch)
  }
}

const pause = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))
