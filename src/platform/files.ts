import { Directory, Encoding, Filesystem } from '@capacitor/filesystem'
import { Capacitor } from '@capacitor/core'
import { isNative } from './device'
import { send, type Progress } from './http'

/** Lets the user choose files; none when he closes the chooser. */
export function pickFiles({ accept = '', several = false, capture = false } = {}): Promise<File[]> {
  return new Promise(resolve => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: several })
    if (capture) input.setAttribute('capture', 'environment')
    input.onchange = () => resolve([...input.files ?? []])
    input.oncancel = () => resolve([])
    input.click()
  })
}

/** Files that the app keeps for itself. In a browser they live in its cache storage, on a phone in the app's folder. */
const CACHE = 'norv-files'

export async function saveFile(name: string, content: Blob): Promise<string> {
  if (isNative) {
    const { uri } = await Filesystem.writeFile({ path: name, directory: Directory.Data, data: await toBase64(content), recursive: true })
    return uri
  }
  const path = `/saved/${encodeURIComponent(name)}`
  await (await caches.open(CACHE)).put(path, new Response(content))
  return path
}

/** An address under which a saved file can be played or shown, or undefined when it is gone. */
export async function savedFileUrl(path: string): Promise<string | undefined> {
  if (isNative) {
    await Filesystem.stat({ path })
    return Capacitor.convertFileSrc(path)
  }
  const saved = await (await caches.open(CACHE)).match(path)
  return saved && URL.createObjectURL(await saved.blob())
}

export async function removeSavedFile(path: string) {
  if (isNative) await Filesystem.deleteFile({ path })
  else await (await caches.open(CACHE)).delete(path)
}

/** Hands a text over as a file: to the phone's documents, or to the browser's downloads. */
export async function saveDocument(name: string, text: string) {
  if (isNative) {
    await Filesystem.writeFile({ path: name, directory: Directory.Documents, data: text, encoding: Encoding.UTF8, recursive: true })
    return
  }
  const url = URL.createObjectURL(new Blob([text], { type: 'text/plain;charset=utf-8' }))
  Object.assign(document.createElement('a'), { href: url, download: name }).click()
  setTimeout(() => URL.revokeObjectURL(url), 10_000)
}

export async function download(url: string, onDownload?: (progress: Progress) => void, signal?: AbortSignal) {
  return send({ url, as: 'blob', onDownload, signal, timeout: 0 })
}

async function toBase64(content: Blob): Promise<string> {
  const bytes = new Uint8Array(await content.arrayBuffer())
  let text = ''
  for (let start = 0; start < bytes.length; start += 0x8000) text += String.fromCharCode(...bytes.subarray(start, start + 0x8000))
  return btoa(text)
}
