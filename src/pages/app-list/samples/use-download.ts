/*
 * Fetches a sample's text, saves it as a file and then tries to open it. `doStartDownload` takes
 * `progress` from preparing through percentages to saved; half a second later it fills `saved` and
 * clears `progress`. `locateDownload` consumes `saved` and falls back from viewer to share to
 * preview page. One abort signal, tied to the Vue scope, covers the request.
 */
import { onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { showFailure } from '@/platform/dialogs'
import type { SampleType } from '@/api/apps/samples'
import { isNative } from '@/platform/device'
import { openInViewer } from '@/platform/downloads'
import { saveDocument } from '@/platform/files'
import type { Progress } from '@/platform/http'
import { share } from '@/platform/share'
import { requestSample, showSample } from './sample-request'

const kilobytes = (bytes: number) => (bytes / 1024).toFixed(1)

function describe({ loaded, total }: Progress) {
  // Without a positive total there is nothing to divide by, so the percentage stays 0 and the
  // status leaves out the sizes. 512 of 2048 bytes give 25 and 0.5KB/2.0KB; a count beyond the
  // total is held at 100.
  const percent = total > 0 ? Math.min(100, Math.round((loaded / total) * 100)) : 0
  return {
    percent,
    status: total > 0 ? `下载中 ${kilobytes(loaded)}KB/${kilobytes(total)}KB (${percent}%)` : `下载中... ${percent}%`,
  }
}

/** Downloads a sample to a file; leaving the page cancels it. */
export function useDownload(appid: number) {
  const label = ref('')
  const progress = shallowRef<{ percent: number; status: string }>()
  const saved = shallowRef<{ path: string; text: string }>()

  const leaving = new AbortController()
  onScopeDispose(() => leaving.abort())

  function fail(title: string) {
    progress.value = { percent: 0, status: '下载失败' }
    showFailure(title)
    setTimeout(() => (progress.value = undefined), 1500)
  }

  async function doStartDownload(sample: SampleType) {
    label.value = sample.label
    progress.value = { percent: 0, status: '准备下载...' }
    const reply = await requestSample(
      { type: sample.type, appid },
      { signal: leaving.signal, onDownload: made => (progress.value = describe(made)) },
    )
    // Must come before the check of the reply, or leaving the page would be reported as a network
    // error.
    if (leaving.signal.aborted) return
    if (!reply) return fail('网络错误，请检查网络')
    if (!('text' in reply) || !reply.text) return fail(('refusal' in reply && reply.refusal) || '下载失败，请重试')
    progress.value = { percent: 100, status: '下载完成，正在保存...' }
    // Spaces, slashes, dots and parentheses become underscores: "Lua 5.3 (new)" is saved as
    // Lua_5_3__new_.lua. If saving fails, `fail` returns undefined, so there is no path and the
    // next line stops.
    const path = await saveDocument(`${sample.label.replace(/[ /.()]/g, '_')}.lua`, reply.text).catch(() =>
      fail('下载失败，请重试'),
    )
    if (!path) return
    progress.value = { percent: 100, status: '保存成功' }
    setTimeout(() => {
      progress.value = undefined
      saved.value = { path, text: reply.text }
    }, 500)
  }

  /** A phone shows the file, or else offers its apps for it. A browser can't open what it has downloaded: there the preview page shows it. */
  async function locateDownload() {
    // Kept in a constant because `saved` is cleared at once, while the fallbacks below still need
    // the path and the text.
    const file = saved.value
    saved.value = undefined
    if (!file || (await openInViewer(file.path))) return
    if (isNative && (await share({ title: `${label.value.replace(/[ /]/g, '_')}.lua`, files: [file.path] }))) return
    await showSample(label.value, file.text)
  }

  return reactive({ label, progress, saved, doStartDownload, locateDownload, close: () => (saved.value = undefined) })
}

export type Download = ReturnType<typeof useDownload>
