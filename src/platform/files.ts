import { Directory, Encoding, Filesystem } from '@capacitor/filesystem'
import { Capacitor } from '@capacitor/core'
import { isNative, platformName } from './device'
import { send, type Progress } from './http'

/** Lets the user choose files; empty on cancel. */
export function pickFiles({ accept = '', several = false, capture = false } = {}): Promise<File[]> {
  return new Promise(resolve => {
    const input = Object.assign(document.createElement('input'), {
      type: 'file',
      accept,
      multiple: several,
      hidden: true,
    })
    if (capture) input.setAttribute('capture', 'environment')
    input.onchange = input.oncancel = () => {
      input.remove()
      resolve([...(input.files ?? [])])
    }
    // Older engines don't say that a chooser was closed without a choice: its input goes now.
    document.querySelector('body > [type=file]')?.remove()
    // Outside the page, WebKit may collect it while its chooser is open, and the choice is lost.
    document.body.append(input)
    input.click()
  })
}

/**
 * The app's private files: on a phone in a folder without cloud backup, in a browser in cache storage, which is missing
 * on plain http except on localhost.
 */
const FOLDER = 'saved'
const directory = Directory.LibraryNoCloud
export const canSaveFiles = isNative || 'caches' in globalThis

const pathOf = (name: string) => `${FOLDER}/${fileName(name)}`
const openCache = () => caches.open('norv-files')
const cacheKey = (name: string) => `/${FOLDER}/${encodeURIComponent(name)}`

/** A multiple of three, so that no chunk's base64 needs padding. */
const PART_BYTES = 3 * 256 * 1024

export async function saveFile(name: string, content: Blob) {
  if (!isNative) return (await openCache()).put(cacheKey(name), new Response(content))
  const path = pathOf(name)
  await Filesystem.writeFile({ path, directory, data: '', recursive: true })
  // Write in chunks: a whole video as one base64 string would take several times its size in memory.
  for (let start = 0; start < content.size; start += PART_BYTES)
    await Filesystem.appendFile({ path, directory, data: await toBase64(content.slice(start, start + PART_BYTES)) })
}

/** A URL to play or show a saved file, or undefined if it is gone. In a browser, revoke it after use to free memory. */
export async function savedFileUrl(name: string): Promise<string | undefined> {
  try {
    if (isNative) return Capacitor.convertFileSrc((await Filesystem.stat({ path: pathOf(name), directory })).uri)
    const saved = await (await openCache()).match(cacheKey(name))
    return saved && URL.createObjectURL(await saved.blob())
  } catch {
    return undefined
  }
}

/** Writes a file to the system's cache folder, from where it can be shared with other apps. Returns its URI. */
export const cacheFile = async (name: string, content: Blob) =>
  (await Filesystem.writeFile({ path: fileName(name), directory: Directory.Cache, data: await toBase64(content) })).uri

/** Removing a missing file is not an error. */
export async function removeSavedFile(name: string) {
  try {
    if (isNative) await Filesystem.deleteFile({ path: pathOf(name), directory })
    else await (await openCache()).delete(cacheKey(name))
  } catch {
    // Already gone.
  }
}

export async function savedFiles(): Promise<{ name: string; size: number }[]> {
  try {
    if (isNative) return (await Filesystem.readdir({ path: FOLDER, directory })).files
    const cache = await openCache()
    return await Promise.all(
      (await cache.keys()).map(async request => ({
        name: decodeURIComponent(request.url.slice(request.url.lastIndexOf('/') + 1)),
        size: (await (await cache.match(request))?.blob())?.size ?? 0,
      })),
    )
  } catch {
    return []
  }
}

/** Makes an untrusted name safe: no folders, no forbidden characters, at most 80 long, with the extension kept. */
export const fileName = (name: string) =>
  name
    .replace(/[\\/:*?"<>|\p{Cc}]/gu, '_')
    .replace(/^\.+/, '')
    .slice(-80) || 'file'

/** Saves a text to the phone's documents or the browser's downloads. Returns its URI; in a browser only the name. */
export async function saveDocument(name: string, text: string) {
  if (isNative)
    return (
      await Filesystem.writeFile({
        path: fileName(name),
        directory: Directory.Documents,
        data: text,
        encoding: Encoding.UTF8,
        recursive: true,
      })
    ).uri
  return offerDownload(name, new Blob([text], { type: 'text/plain;charset=utf-8' }))
}

/** Returns where the picture went. On an iPhone the album is reached through the share sheet. */
export async function savePicture(picture: Blob): Promise<'album' | 'download' | 'sheet'> {
  const name = `norv-${Date.now()}.${/^image\/([a-z]+)/.exec(picture.type)?.[1] ?? 'jpg'}`
  if (!isNative) {
    offerDownload(name, picture)
    return 'download'
  }
  if (platformName === 'android') {
    await Filesystem.writeFile({
      path: `Pictures/${name}`,
      directory: Directory.ExternalStorage,
      data: await toBase64(picture),
      recursive: true,
    })
    return 'album'
  }
  const uri = await cacheFile(name, picture)
  const { share } = await import('./share')
  if (!(await share({ files: [uri] }))) throw new Error('The share sheet did not open')
  return 'sheet'
}

export function offerDownload(name: string, content: Blob) {
  const url = URL.createObjectURL(content)
  Object.assign(document.createElement('a'), { href: url, download: name }).click()
  setTimeout(() => URL.revokeObjectURL(url), 10_000)
  return name
}

export async function download(url: string, onDownload?: (progress: Progress) => void, signal?: AbortSignal) {
  return send({ url, as: 'blob', onDownload, signal, timeout: 0 })
}

export function toBase64(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result).split(',', 2)[1] ?? '')
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(content)
  })
}
