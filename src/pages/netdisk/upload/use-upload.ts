/*
 * Runs the upload panel, from choosing a file and checking it against the limits to sending it and
 * showing the outcome. The AbortController in task marks the upload that holds the panel.
 * Cancelling only aborts it and leaves startUpload to settle the state once sendFile returns;
 * closing also clears task, so a late result no longer touches the panel.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { extensionOf } from '@/api/netdisk/netdisk'
import { showFailure, showToast } from '@/platform/dialogs'
import { pickFiles } from '@/platform/files'
import { onHide, onUnload } from '@/platform/pages'
import { MB } from '@/utils/text/bytes'
import type { Files } from '../list/use-files'
import { getToken } from '../requests'
import { sendFile, type UploadProgress } from './send-file'

const NOTHING: UploadProgress = { percent: 0, bytes: 0, speed: 0 }

export function useUpload(files: Files) {
  const showUpload = ref(false)
  const selectedFile = shallowRef<File>()
  const uploadForm = reactive({ description: '', download_code: '' })
  const progress = shallowRef(NOTHING)
  const task = shallowRef<AbortController>()
  const uploading = computed(() => Boolean(task.value))
  const unsure = ref(false)
  let pickId = 0

  function showUploadPanel() {
    Object.assign(uploadForm, { description: '', download_code: '' })
    take(undefined)
    showUpload.value = true
  }

  function take(file: File | undefined) {
    selectedFile.value = file
    progress.value = NOTHING
    unsure.value = false
  }

  /** Keeps waiting while the page is hidden, since Android's file chooser hides it. */
  async function chooseFile() {
    if (task.value || !getToken()) return
    // A later pick or a closed panel raises pickId, and the file chosen here is then ignored.
    const mine = ++pickId
    const [file] = await pickFiles()
    if (file && mine === pickId && !task.value) take(file)
  }

  async function startUpload() {
    const file = selectedFile.value
    if (task.value) return
    if (!file) return showToast({ title: '请先选择文件' })
    if (file.size > files.config.max_file_size_mb * MB) return showToast({ title: '文件超过单文件大小限制' })
    if (files.config.banned_extensions.includes(extensionOf(file.name)))
      return showToast({ title: '禁止上传此类型文件' })
    const token = getToken()
    if (!token) return

    // Clears the progress and the unsure mark that an earlier try with the same file left behind.
    take(file)
    // Nothing is awaited between the check of task above and this line, so a second call can't
    // slip in and start another upload.
    const mine = (task.value = new AbortController())
    const result = await sendFile(
      file,
      { parent_id: files.parentId, ...uploadForm },
      token,
      mine.signal,
      made => (progress.value = made),
    )
    // Also after a cancel, which may have come too late.
    if ('success' in result) {
      void files.refresh()
      showToast({ title: '上传成功', icon: 'success' })
    } else if (result.unsure) await files.refresh()
    // The panel was closed, and perhaps a new upload started, while this one ran; its progress and
    // errors no longer belong on show.
    if (task.value !== mine) return
    task.value = undefined
    if ('success' in result) progress.value = { ...progress.value, percent: 100 }
    else {
      unsure.value = result.unsure
      // A cancelled upload shows no error, but its unsure mark is still kept.
      if (!mine.signal.aborted) showFailure(result.error)
    }
  }

  const cancelUpload = () => task.value?.abort()

  function closeUpload() {
    cancelUpload()
    task.value = undefined
    pickId++
    showUpload.value = false
  }

  onHide(cancelUpload)
  onUnload(closeUpload)

  return reactive({
    showUpload,
    selectedFile,
    uploadForm,
    progress,
    uploading,
    unsure,
    showUploadPanel,
    chooseFile,
    startUpload,
    closeUpload,
  })
}

export type Upload = ReturnType<typeof useUpload>
