/*
 * Keeps a report's screenshots in step with their attachments on the service. A picture is listed
 * first and then uploaded, so its progress or failure shows; removing one releases its attachment
 * before it leaves the list. Adding, retrying and removing share one `once` key, and `uploading`
 * covers all three. `releaseAll` runs outside that key.
 */
import { reactive, ref } from 'vue'
import { readId } from '@/api/read'
import type { ReportLimits, ReportType } from '@/api/community/reports'
import { formPost, isErrorPage, upload } from '@/api/request'
import { chooseImage, previewImage } from '@/platform/dialogs'
import type { PickedPicture } from '@/platform/pictures'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'
import { useReportRequest } from './request'

/** `id` is the attachment's, once the service has it. */
export interface Screenshot extends PickedPicture {
  key: number
  id: string | number
  failed: boolean
}

const MOST_AT_ONCE = 9

/** A report's screenshots, each uploaded as it is added. */
export function useScreenshots(target_uid: number, limits: ReportLimits, type: () => ReportType) {
  const { request, notify, texts } = useReportRequest()
  const images = ref<Screenshot[]>([])
  const { busy: uploading, once } = useOnce()
  // Keys are never reused, so a screenshot can be found even before it has an id.
  let imageSeq = 0

  async function uploadImage(image: Screenshot) {
    image.failed = false
    const reply = await request(() =>
      upload('report_upload', image.file, { target_uid, type_id: type().id }, { name: image.name }),
    ).catch(() => undefined)
    // A reply without a usable attachment id counts as a failure, because the report couldn't
    // refer to the picture.
    image.id = reply?.code === 0 ? readId(reply.data?.attachment_id) : ''
    image.failed = !image.id
    if (image.failed)
      notify(!reply ? '图片上传失败，请重试' : isErrorPage(reply) ? '上传响应异常，请重试' : reply.msg || '上传失败')
  }

  /**
   * Releases that got no reply. If one went through, the service refuses the retry, and the screenshot must still be
   * removable.
   */
  const unanswered = new Set<Screenshot['id']>()

  function removeAttachment(id: Screenshot['id']) {
    const sent = request(() =>
      reloading(formPost, () => unanswered.add(id))('report_remove_attachment', { target_uid, attachment_id: id }),
    )
    // After an unanswered release, a refusal most likely means that the attachment is already
    // gone, so it is turned into a success. An error page or an ended sign-in tells nothing about
    // the attachment and stays a failure.
    return attempt(
      sent.then(reply =>
        unanswered.has(id) && !isErrorPage(reply) && reply.code !== -401
          ? ({ ...reply, code: 0 } as typeof reply)
          : reply,
      ),
      texts,
    )
  }

  /** Tells whether the screenshot is gone. */
  async function release({ key, id }: Screenshot) {
    // A screenshot whose upload failed has no id, so it is just dropped from the list.
    if (id && !(await removeAttachment(id))) return false
    images.value = images.value.filter(image => image.key !== key)
    return true
  }

  async function releaseAll() {
    // Stops at the first failure and leaves the rest listed. `release` replaces the array instead
    // of changing it, so this loop still walks the original one without skipping.
    for (const image of images.value) if (!(await release(image))) return false
    return true
  }

  async function addImages() {
    // Computed anew on each call, since the list can change while the picker is open. With a limit
    // of 5 and 3 present, 2 may be chosen.
    const room = () => limits.image_count - images.value.length
    const pictures =
      (await chooseImage({ count: Math.min(room(), MOST_AT_ONCE) }).catch(() => void notify('选择图片失败'))) ?? []
    await once('images', async () => {
      for (const picture of pictures.slice(0, room())) {
        if (picture.file.size > limits.image_size) {
          notify('图片超过当前大小限制')
          // Only the oversized picture is skipped; the others are still uploaded.
          continue
        }
        // Made reactive before it is pushed, so that the changes `uploadImage` makes to this very
        // object reach the page.
        const image = reactive({ ...picture, key: ++imageSeq, id: '', failed: false })
        images.value.push(image)
        await uploadImage(image)
      }
    })
  }

  return reactive({
    images,
    uploading,
    addImages,
    releaseAll,
    retryImage: (image: Screenshot) => once('images', () => uploadImage(image)),
    removeImage: (image: Screenshot) => once('images', () => release(image)),
    preview: ({ url }: Screenshot) =>
      previewImage(
        images.value.map(image => image.url),
        url,
      ),
  })
}

export type Screenshots = ReturnType<typeof useScreenshots>
