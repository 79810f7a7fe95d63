import { showFailure } from '@/platform/dialogs'
import { downloadToFile, downloadUnlessStalled, isStorageDenied, openInViewer } from '@/platform/downloads'
import { applyHotPackage } from '@/platform/hot-package'
import { TransportFailure, type Progress } from '@/platform/http'
import { pause } from '@/platform/pause'

/** Nobody learns what became of a package that was 'handed over'. An update that is 'refused' would be refused again; one that 'failed' can be tried again. */
export type Outcome = 'installed' | 'handed over' | 'refused' | 'failed'

type Show = (status: string, percent?: number) => void

/** The message is shown to the user. */
class DownloadFailure extends Error {}
class Refusal extends Error {}

const NO_NETWORK = '网络错误，请检查网络'
const NO_FILE = '下载失败，请重试'
const UNSIGNED = '更新包未通过安全校验，已跳过本次更新'

export const installHotUpdate = (url: string, versionCode: number, show: Show) =>
  report(show, '热更新应用失败', '热更新失败：', async () => {
    // The signature comes first: without one the package need not be fetched.
    const address = new URL(url)
    address.pathname += '.sig'
    const signature = await fetchFile(address.href)
    if (!signature) throw new Refusal(UNSIGNED)
    const content = await fetchFile(url, received => show(...describe(received)))
    if (!content) throw new DownloadFailure(NO_FILE)
    show('下载完成，正在应用热更新...', 100)
    const result = await applyHotPackage(versionCode, content, signature)
    if (result !== 'applied') throw new Refusal(result === 'unsigned' ? UNSIGNED : '更新包内容有误，已跳过本次更新')
    show('热更新应用成功')
    return 'installed'
  })

/** Android's installer checks who made the package, and asks the user. */
export const handOverPackage = (url: string, show: Show) =>
  report(show, '安装失败', '安装失败：', async () => {
    const { path } = await downloadToFile(
      url,
      'update.apk',
      received => show(...describe(received)),
      new AbortController().signal,
    ).catch(error => {
      throw new DownloadFailure(isStorageDenied(error) ? '请允许存储权限后重试' : NO_NETWORK)
    })
    if (!path) throw new DownloadFailure(NO_FILE)
    show('下载完成，正在安装...', 100)
    if (!(await openInViewer(path))) throw new Error('无法打开系统安装程序')
    show('请在系统安装界面完成安装')
    return 'handed over'
  })

/** Runs an installation, and leaves time to read how it ended. */
async function report(show: Show, failed: string, because: string, install: () => Promise<Outcome>): Promise<Outcome> {
  try {
    const outcome = await install()
    await pause(800)
    return outcome
  } catch (error) {
    const reason = (error instanceof Error && error.message) || '请稍后重试'
    show(error instanceof DownloadFailure ? '下载失败' : failed)
    showFailure(error instanceof DownloadFailure || error instanceof Refusal ? reason : because + reason)
    await pause(1500)
    return error instanceof Refusal ? 'refused' : 'failed'
  }
}

export function describe({ loaded, total }: Progress): [status: string, percent: number] {
  const megabytes = (bytes: number) => `${(bytes / 1024 / 1024).toFixed(1)}M`
  const percent = total > 0 ? Math.min(100, Math.round((loaded / total) * 100)) : 0
  return [
    total > 0 ? `下载中 ${megabytes(loaded)}/${megabytes(total)} (${percent}%)` : `正在下载... ${percent}%`,
    percent,
  ]
}

/** File stores answer 403 too when there is no such file. */
const MISSING = [403, 404, 410]

/** Gives nothing when the server has no such file. */
async function fetchFile(url: string, onProgress?: (progress: Progress) => void): Promise<Blob | undefined> {
  try {
    const { status, body } = await downloadUnlessStalled(url, onProgress)
    if (status === 200) return body
    if (!MISSING.includes(status)) throw new DownloadFailure(NO_FILE)
  } catch (error) {
    throw error instanceof TransportFailure ? new DownloadFailure(NO_NETWORK) : error
  }
}
