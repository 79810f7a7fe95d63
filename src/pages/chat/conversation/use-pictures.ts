/*
 * Picks pictures and sends them to the room as photos, sends emojis saved earlier, and adds new
 * ones to the viewer's favorites. Both kinds of sending pass through `post`, which reports a
 * failure and reloads the messages, while a new emoji is uploaded without posting a message.
 * Stickers and photos are told apart by `isSticker`, which also keeps stickers out of the photo
 * preview.
 */
import type { ChatMessage } from '@/api/community/chat'
import { formPost, upload, wentUnanswered } from '@/api/request'
import { chooseImage, previewImage, showToast } from '@/platform/dialogs'
import type { PictureSource } from '@/platform/pictures'
import { saveShownPicture } from '@/utils/page/save-picture'
import { attempt } from '@/utils/request/attempt'
import { useExpiry } from '../expiry'
import { addFavorite, isImageEmoji } from './favorites'
import type { ChatWindowModel } from './use-chat-window'
import type { Draft } from './use-draft'

export const isSticker = ({ image, image_type }: ChatMessage) => image !== '' && image_type === 'emoji'

async function choosePicture(sourceType?: PictureSource[]) {
  try {
    // An empty choice gives undefined just as a failure does, so callers need a single check; only
    // the failure shows a toast.
    return (await chooseImage({ count: 1, sourceType }))[0]
  } catch {
    showToast({ title: '无法选择图片，请检查相册和相机权限' })
  }
}

/** Sends photos and stickers to the room. */
export function usePictureSending({ loadMessages }: ChatWindowModel, { once }: Draft) {
  const { mindExpiry } = useExpiry()

  /** Reloads after a lost reply too, to show whether it was delivered. */
  async function post(request: ReturnType<typeof formPost<'chat_upload'>>, refused: string) {
    const sent = await attempt(request, { refused, network: '网络错误' })
    // `wentUnanswered` looks at the same promise that `attempt` awaited, so nothing is sent twice.
    // A request that was answered with a refusal causes no reload.
    if (sent || (await wentUnanswered(request))) void loadMessages(!sent, true)
    return Boolean(sent)
  }

  async function sendPhoto(source: PictureSource) {
    const picture = await choosePicture([source])
    if (picture) await post(upload('chat_upload', picture.file, {}, { name: picture.name }), '图片发送失败')
  }

  const sendSavedEmoji = (image_url: string, sent: () => void) =>
    once('send', async () => {
      // `sent` runs only after an accepted send, so the caller's follow-up is skipped when the
      // emoji was refused or the reply was lost.
      if (await post(mindExpiry(formPost('chat_upload', { mode: 'send_saved', image_url })), '表情发送失败')) sent()
    })

  async function chooseCustomEmoji() {
    const picture = await choosePicture()
    const reply =
      picture &&
      (await attempt(upload('chat_upload', picture.file, { mode: 'emoji' }, { name: picture.name }), {
        refused: '表情上传失败',
        network: '网络错误',
      }))
    if (!reply) return
    const sticker = reply.data?.emoji
    // An accepted upload may still carry no usable emoji, and then nothing is added to the
    // favorites.
    if (!isImageEmoji(sticker)) return showToast({ title: '表情上传失败' })
    addFavorite({ type: 'image', url: sticker.url })
    showToast({ title: '表情已添加', icon: 'success' })
  }

  return { sendPhoto, sendSavedEmoji, chooseCustomEmoji }
}

export function previewPhoto(message: ChatMessage, messages: ChatMessage[]) {
  const photos = messages.filter(other => other.image && !isSticker(other))
  previewImage(
    photos.map(({ image }) => image),
    photos.findIndex(({ id }) => id === message.id),
    { save: saveShownPicture },
  )
}
