/*
 * Downloads a picture, passes its body on for saving and reports the outcome in at most one toast.
 */
import { showLoading, showToast } from '@/platform/dialogs'
import { download, savePicture } from '@/platform/files'

/** Saves the picture shown in the preview; a toast says where it went. */
export async function saveShownPicture(url: string) {
  const done = showLoading({ title: '保存中' })
  // Failures here and in the saving are caught, so `done` still runs; a timeout ends as `missing`.
  const reply = await download(url, undefined, AbortSignal.timeout(60_000)).catch(() => undefined)
  const place = reply?.status === 200 ? await savePicture(reply.body).catch(() => 'refused') : 'missing'
  done()
  if (place === 'missing') showToast({ title: '图片下载失败' })
  else if (place === 'refused') showToast({ title: '保存失败，请检查相册权限' })
  else if (place !== 'sheet') showToast({ title: place === 'album' ? '已保存到相册' : '图片已下载', icon: 'success' })
}
