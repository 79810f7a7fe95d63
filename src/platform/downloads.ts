import { registerPlugin, type PluginListenerHandle } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { isNative } from './device'
import { download, fileName, offerDownload } from './files'
import { DEFAULT_TIMEOUT_MS, type Progress } from './http'

/**
 * Only the native sides of @capacitor/file-transfer and @capacitor/file-viewer: their scripts just add web fallbacks
 * that we don't need.
 */
const transfer = registerPlugin<{
  downloadFile: (options: {
    url: string
    path: string
    progress: true
    shouldEncodeUrlParams: false
    connectTimeout: number
    readTimeout: number
  }) => Promise<unknown>
  addListener: (
    event: 'progress',
    listener: (status: { url: string; bytes: number; contentLength: number }) => void,
  ) => Promise<PluginListenerHandle>
}>('FileTransfer')
const viewer = registerPlugin<{ openDocumentFromLocalPath: (options: { path: string }) => Promise<void> }>('FileViewer')

/** True when the system opened the file. Always false in a browser. */
export const openInViewer = async (path: string) =>
  isNative &&
  viewer.openDocumentFromLocalPath({ path }).then(
    () => true,
    () => false,
  )

/** With status 200 the file is at `path` on a phone, or in the browser's downloads. */
export interface Downloaded {
  status: number
  path?: string
}

/** Downloads a file of any size, timing out only when it stalls. Rejects on no reply or on abort. */
export const downloadToFile = (
  url: string,
  name: string,
  onProgress: (progress: Progress) => void,
  signal: AbortSignal,
): Promise<Downloaded> => (isNative ? intoTemporaryFile : intoBrowser)(url, name, onProgress, signal)

/** Up to Android 10 every download needs the storage permission, and the user may say no. */
export const isStorageDenied = (error: unknown) => (error as { code?: string }).code === 'OS-PLUG-FLTR-0006'

/** Downloads into memory. It may take any time, but is aborted when nothing arrives for the default time-out. */
export function downloadUnlessStalled(url: string, onProgress?: (progress: Progress) => void, signal?: AbortSignal) {
  const ended = new AbortController()
  const end = () => ended.abort()
  signal?.addEventListener('abort', end)
  let stalled = setTimeout(end, DEFAULT_TIMEOUT_MS)
  return download(
    url,
    progress => {
      clearTimeout(stalled)
      stalled = setTimeout(end, DEFAULT_TIMEOUT_MS)
      onProgress?.(progress)
    },
    ended.signal,
  ).finally(() => clearTimeout(stalled))
}

const intoBrowser: typeof downloadToFile = async (url, name, onProgress, signal) => {
  const { status, body } = await downloadUnlessStalled(url, onProgress, signal)
  // Drop the MIME type: an HTML file opened from a blob URL would run in the app's origin.
  if (status === 200) offerDownload(name, body.slice(0, body.size, 'application/octet-stream'))
  return { status }
}

const FOLDER = 'downloads'
const directory = Directory.Cache

const intoTemporaryFile: typeof downloadToFile = async (url, name, onProgress, signal) => {
  // A native transfer can't be cancelled, so each gets its own folder and an abandoned one overwrites nothing.
  const folder = `${FOLDER}/${crypto.randomUUID()}`
  await Filesystem.mkdir({ path: folder, directory, recursive: true })
  const { uri: path } = await Filesystem.getUri({ path: `${folder}/${fileName(name)}`, directory })
  const listener = await transfer.addListener('progress', status => {
    if (status.url === url && !signal.aborted) onProgress({ loaded: status.bytes, total: status.contentLength })
  })
  try {
    signal.throwIfAborted()
    await transfer.downloadFile({
      url,
      path,
      progress: true,
      shouldEncodeUrlParams: false,
      connectTimeout: DEFAULT_TIMEOUT_MS,
      readTimeout: DEFAULT_TIMEOUT_MS,
    })
    signal.throwIfAborted()
    return { status: 200, path }
  } catch (error) {
    await Filesystem.rmdir({ path: folder, directory, recursive: true })
    const status = (error as { data?: { httpStatus?: number } }).data?.httpStatus
    if (!status || status === 200) throw error
    return { status }
  } finally {
    await listener.remove()
  }
}
