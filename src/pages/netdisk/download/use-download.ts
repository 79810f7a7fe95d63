/*
 * Downloads netdisk files and copies their links, each after a confirmation if wanted. A file with
 * a download code first opens `prompt`; one without goes straight on to fetch its address. Both
 * paths meet in `beginDownload`, which claims `session`, obtains the address and hands it to the
 * transfer that feeds `progress`. Cancelling, or leaving the page, aborts the session and clears
 * all three.
 */
import { reactive, ref } from 'vue'
import type { NetdiskItem } from '@/api/netdisk/netdisk'
import { confirmOperation, showFailure, showLoading, showToast } from '@/platform/dialogs'
import { downloadToFile, openInViewer } from '@/platform/downloads'
import type { Progress } from '@/platform/http'
import { onUnload, usePage } from '@/platform/pages'
import { webAddress } from '@/utils/page/link'
import { push } from '@/utils/page/navigation'
import { useOnce } from '@/utils/request/once'
import { getToken, post } from '../requests'

const SAMPLE_MS = 500

/** Empty when there is none to be had. */
export async function getDownloadUrl({ id }: NetdiskItem) {
  const reply = getToken() ? await post('netdisk_download', { id }).catch(() => undefined) : undefined
  return reply?.code === 0 ? webAddress(reply.data?.url) : ''
}

/** One download at a time. What arrives for one that was cancelled is dropped. */
export function useDownload(copy: (address: string) => unknown) {
  const page = usePage()
  const prompt = ref<{ item: NetdiskItem; code: string }>()
  /** The total is 0 while it is unknown; the speed is in bytes a second. */
  const progress = ref<{ name: string; bytes: number; total: number; speed: number }>()
  // Set from the request for the address until the transfer ends; while it is set, no other
  // download starts.
  let session: AbortController | undefined

  /** `ask` gives the address, or why there is none. */
  async function beginDownload(
    item: NetdiskItem,
    loading: string,
    ask: () => Promise<{ url?: string; failure?: string }>,
  ) {
    if (session) return
    // Claimed before the first await, so a second tap can't slip in between.
    const { signal } = (session = new AbortController())
    const endLoading = showLoading({ title: loading })
    // A cancel must take the loading display away at once, since the code after the await returns
    // early for an aborted session.
    signal.addEventListener('abort', endLoading)
    const { url, failure } = await ask()
    if (signal.aborted) return
    endLoading()
    if (url) return doDownloadWithUrl(item, url, signal)
    session = undefined
    showFailure(failure || '获取下载链接失败')
  }

  async function doDownloadWithUrl({ filename }: NetdiskItem, url: string, signal: AbortSignal) {
    // The prompt closes only now that an address is there; after a wrong code it stays open for
    // another try.
    prompt.value = undefined
    // Reports write to this object rather than to `progress.value`, so a late one from a cancelled
    // download can't alter the figures of its successor.
    const shown = (progress.value = reactive({ name: filename, bytes: 0, total: 0, speed: 0 }))
    let sample = { time: Date.now(), bytes: 0 }

    function report({ loaded, total }: Progress) {
      Object.assign(shown, { bytes: Math.max(0, loaded || 0), total: Math.max(0, total || 0) })
      const passed = Date.now() - sample.time
      if (passed < SAMPLE_MS) return
      // The speed is measured over the last sample, not the whole transfer: 300000 bytes in 600 ms
      // give 1000 * 300000 / 600 = 500000 bytes a second.
      shown.speed = (1000 * Math.max(0, shown.bytes - sample.bytes)) / passed
      sample = { time: Date.now(), bytes: shown.bytes }
    }

    const file = await downloadToFile(url, filename, report, signal).catch(() => undefined)
    // This has to come before the reset: after a cancel, `session` and `progress` may already
    // belong to a newer download.
    if (signal.aborted) return
    session = progress.value = undefined
    // When the transfer itself failed, the address is opened in the web view page instead. A file
    // without a path was saved by the browser.
    if (!file) await push('/pages/webview/webview', { url })
    else if (file.status !== 200) showToast({ title: '下载失败' })
    else if (!file.path) showToast({ title: '文件已保存到浏览器的下载中', icon: 'success' })
    else if (!(await openInViewer(file.path))) showToast({ title: '文件已下载到临时目录', icon: 'success' })
  }

  async function downloadFile(item: NetdiskItem) {
    if (prompt.value || session) return
    if (item.download_code) prompt.value = { item, code: '' }
    else await beginDownload(item, '获取下载链接...', async () => ({ url: await getDownloadUrl(item) }))
  }

  async function submitDownloadCode() {
    if (!prompt.value) return
    const { item, code } = prompt.value
    if (!code.trim()) return showToast({ title: '请输入下载码' })
    await beginDownload(item, '验证下载码...', () =>
      post('netdisk_download', { id: item.id, download_code: code.trim() }).then(
        ({ code, msg, data }) =>
          code === 0 ? { url: webAddress(data?.url) } : { failure: code === -2 ? '下载码错误' : msg },
        () => ({ failure: '网络错误' }),
      ),
    )
  }

  function cancelDownload() {
    session?.abort()
    session = progress.value = prompt.value = undefined
  }
  onUnload(cancelDownload)

  const { once } = useOnce<number>()
  const copyLink = (item: NetdiskItem) =>
    once(item.id, async () => {
      const url = await getDownloadUrl(item)
      // The address may arrive after the page was left; the clipboard is then not touched.
      if (page.gone) return
      if (url) await copy(url)
      else showToast({ title: '获取链接失败' })
    })

  const ask = (title: string, message: string, confirmText: string) =>
    confirmOperation({ variant: 'ios', title, message, confirmText })

  return reactive({
    prompt,
    progress,
    downloadFile,
    submitDownloadCode,
    cancelDownload,
    copyLink,
    confirmDownload: async (item: NetdiskItem) =>
      (await ask('下载文件', `确定要下载“${item.filename}”吗？`, '下载')) && downloadFile(item),
    confirmCopyLink: async (item: NetdiskItem) =>
      (await ask('复制文件链接', `确定要复制“${item.filename}”的下载链接吗？`, '复制链接')) && copyLink(item),
  })
}

export type Download = ReturnType<typeof useDownload>
