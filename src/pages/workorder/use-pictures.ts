/*
 * Lets the user pick pictures, uploads them one after another and collects the addresses of those
 * that succeeded. A failed upload doesn't stop the rest; failures are summed up in one toast at
 * the end.
 */
import { ref } from 'vue'
import { CONFIG } from '@/api/config'
import { readText } from '@/api/read'
import { upload } from '@/api/request'
import { chooseImage, showLoading, showToast } from '@/platform/dialogs'
import type { PickedPicture } from '@/platform/pictures'

export const MOST_PICTURES = 3

/** The addresses of a new work order's pictures. */
export function usePictures() {
  const picList = ref<string[]>([])
  const uploading = ref(false)

  async function uploadImages(pictures: PickedPicture[]) {
    uploading.value = true
    const done = showLoading({ title: '上传中...' })
    const reasons: string[] = []
    for (const { file, name } of pictures) {
      // A rejected upload becomes undefined and is counted as a failure below, so the loading
      // layer still gets closed.
      const reply = await upload('workorder_upload', file, {}, { name }).catch(() => undefined)
      const path = reply?.code === 0 && readText(reply.path)
      if (path) picList.value.push(`${CONFIG.API_BASE}/${path}`)
      else reasons.push((reply?.code && reply.msg) || '请重试')
    }
    done()
    uploading.value = false
    if (reasons.length) showToast({ title: `${reasons.length} 张图片上传失败，${reasons[0]}`, duration: 3000 })
  }

  async function addPictures() {
    if (uploading.value) return
    // With one picture held, two more may be chosen. After a failure the toast's undefined result
    // ends the call below, as an empty choice does.
    const pictures = await chooseImage({ count: MOST_PICTURES - picList.value.length }).catch(() =>
      showToast({ title: '选择图片失败' }),
    )
    if (pictures?.length) await uploadImages(pictures)
  }

  return { picList, uploading, addPictures, removePic: (place: number) => picList.value.splice(place, 1) }
}
