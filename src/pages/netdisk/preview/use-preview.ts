import { reactive, ref } from 'vue'
import type { NetdiskItem } from '@/api/netdisk/netdisk'
import { wentUnanswered } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { formatBytes } from '@/utils/text/bytes'
import { getDownloadUrl } from '../download/use-download'
import { kindOf } from '../file-icons'
import type { Files } from '../list/use-files'
import { get, post } from '../requests'

const PREVIEWS = {
  text: 'txt lua json xml csv log md ini cfg conf bat sh ps1 py js css html htm php sql yml yaml toml',
  image: 'jpg jpeg png gif webp bmp ico svg',
  audio: 'mp3 wav ogg flac aac wma',
  video: 'mp4 webm avi mkv mov flv 3gp',
}

/** One opening of one file. Late replies write into it, so they never reach another file's preview. */
export interface OpenFile {
  item: NetdiskItem
  type: keyof typeof PREVIEWS | 'unsupported'
  /** Shown instead of a text that isn't loaded; it can't be edited or saved. */
  status: string
  text: string
  /** The text as it was loaded or last saved; unknown after a save without an answer. */
  saved?: string
  /** The text that is on its way to the service. */
  saving?: string
  /** A picture's address; empty when there is none to be had. */
  address?: string
  fullscreen: boolean
}

function toBase64(bytes: Uint8Array) {
  let letters = ''
  for (let start = 0; start < bytes.length; start += 8192)
    letters += String.fromCharCode(...bytes.subarray(start, start + 8192))
  return btoa(letters)
}

export function usePreview(files: Files) {
  const open = ref<OpenFile>()
  /** The question whether to save is open. */
  const asking = ref(false)
  /** The newest save of each file: whoever reads or writes that file waits for it. */
  const saves = new Map<number, Promise<unknown>>()

  async function previewFile(item: NetdiskItem) {
    const type = kindOf(PREVIEWS, item.filetype) ?? 'unsupported'
    const file = (open.value = reactive<OpenFile>({
      item,
      type,
      status: '加载中...',
      text: '',
      saved: '',
      fullscreen: false,
    }))
    if (type === 'text') await fetchTextPreview(file)
    else if (type === 'image') file.address = await getDownloadUrl(item)
  }

  async function fetchTextPreview(file: OpenFile) {
    await saves.get(file.item.id)
    const reply = await get('netdisk_preview', { id: file.item.id }).catch(() => undefined)
    if (!reply) file.status = '网络错误，加载失败'
    else if (reply.code === 0 && reply.type === 'url') file.type = 'unsupported'
    else if (reply.code === 0 && typeof reply.content === 'string')
      Object.assign(file, { status: '', text: reply.content, saved: reply.content })
    else file.status = `加载失败：${(reply.code !== 0 && reply.msg) || '未知错误'}`
  }

  async function send(file: OpenFile) {
    const text = (file.saving = file.text)
    const bytes = new TextEncoder().encode(text)
    const request = post('netdisk_edit_content', { id: file.item.id, content: toBase64(bytes), is_base64: 1 })
    const reply = await attempt(request, { refused: '保存失败', network: '网络错误' })
    if (await wentUnanswered(request)) file.saved = undefined
    file.saving = undefined
    if (!reply) return
    file.saved = text
    const size = { filesize: bytes.length, filesize_format: formatBytes(bytes.length) }
    file.item = { ...file.item, ...size }
    files.rows.change(file.item, size)
    void files.loadConfig()
    showToast({ title: '已保存', icon: 'success' })
  }

  async function savePreviewContent(file = open.value) {
    if (!file || file.status || file.saving !== undefined) return
    const saving = send(file)
    saves.set(file.item.id, saving)
    await saving
  }

  const isChanged = ({ text, saved, saving = text }: OpenFile) => text !== saved || text !== saving

  function resetPreview() {
    asking.value = false
    open.value = undefined
  }

  function closePreview() {
    if (open.value && isChanged(open.value)) asking.value = true
    else resetPreview()
  }

  /** What was typed while it was being saved keeps the editor open. */
  async function saveAndClose() {
    const file = open.value
    asking.value = false
    if (!file) return
    await saves.get(file.item.id)
    if (open.value === file && isChanged(file)) await savePreviewContent(file)
    if (open.value === file && !isChanged(file)) resetPreview()
  }

  return reactive({ open, asking, previewFile, savePreviewContent, closePreview, resetPreview, saveAndClose })
}

export type Preview = ReturnType<typeof usePreview>
