import { pause } from './pause'

/** The barcode detector built into some browsers. */
interface BarcodeReader {
  detect: (picture: ImageBitmapSource) => Promise<{ rawValue: string }[]>
}
declare const BarcodeDetector:
  | { new (options: { formats: string[] }): BarcodeReader; getSupportedFormats: () => Promise<string[]> }
  | undefined

type Source = HTMLVideoElement | ImageBitmap
type Read = (source: Source) => Promise<string | undefined>

let reader: Promise<Read> | undefined
const getReader = () =>
  (reader ??= findReader().catch(error => {
    // The decoder may have failed to download: retry on the next scan.
    reader = undefined
    throw error
  }))

/** The system's detector where it works, else our own decoder. */
async function findReader(): Promise<Read> {
  if (typeof BarcodeDetector !== 'undefined' && (await BarcodeDetector.getSupportedFormats()).includes('qr_code')) {
    const detector = new BarcodeDetector({ formats: ['qr_code'] })
    const read = async (source: ImageBitmapSource) => (await detector.detect(source))[0]?.rawValue
    // Test it first: on many phones the detector exists, but its module can't be downloaded and it finds nothing.
    if ((await read(await sampleCode('1')).catch(() => undefined)) === '1') return read
  }
  const { default: jsqr } = await import('jsqr')
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d', { willReadFrequently: true })
  return async source => {
    const [width, height] =
      source instanceof HTMLVideoElement ? [source.videoWidth, source.videoHeight] : [source.width, source.height]
    // A close code decodes best scaled down; a distant one needs the full detail.
    for (const size of source instanceof HTMLVideoElement ? [640] : [640, 1600]) {
      const scale = Math.min(1, size / Math.max(width, height))
      canvas.width = Math.round(width * scale)
      canvas.height = Math.round(height * scale)
      if (!context || !canvas.width || !canvas.height) return undefined
      context.drawImage(source, 0, 0, canvas.width, canvas.height)
      const code = jsqr(context.getImageData(0, 0, canvas.width, canvas.height).data, canvas.width, canvas.height)
      if (code?.data) return code.data
    }
  }
}

async function sampleCode(text: string) {
  const { encode } = await import('uqr')
  const { data, size } = encode(text, { border: 4 })
  const scale = 4
  const width = size * scale
  const pixels = Uint32Array.from({ length: width ** 2 }, (_, i) =>
    data[Math.floor(i / width / scale)]?.[Math.floor((i % width) / scale)] ? 0xff000000 : 0xffffffff,
  )
  return new ImageData(new Uint8ClampedArray(pixels.buffer), width)
}

/** The text of the QR code in a picture, or undefined when there is none to read. */
export async function readQrCode(picture: Blob): Promise<string | undefined> {
  const bitmap = await createImageBitmap(picture).catch(() => undefined)
  if (!bitmap) return undefined
  try {
    return await (
      await getReader()
    )(bitmap)
  } finally {
    bitmap.close()
  }
}

/** Browsers allow the camera only on https; elsewhere a picture can still be scanned. */
export const canUseCamera = Boolean(navigator.mediaDevices)

const LOOK_EVERY_MS = 120

/**
 * Shows the camera in `view` until a QR code is found, and resolves to its text. Resolves to undefined on abort, and
 * rejects when camera access is denied.
 */
export async function scanQrCode(view: HTMLVideoElement, signal: AbortSignal): Promise<string | undefined> {
  const camera = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 } },
  })
  try {
    // Otherwise an iPhone opens its full-screen player.
    view.playsInline = true
    view.muted = true
    view.srcObject = camera
    await view.play()
    const read = await getReader()
    while (!signal.aborted) {
      const text = await read(view)
      if (text) return signal.aborted ? undefined : text
      await pause(LOOK_EVERY_MS)
    }
  } catch (error) {
    // Playback also fails when the page is closed; that is no error.
    if (!signal.aborted) throw error
  } finally {
    for (const track of camera.getTracks()) track.stop()
    view.srcObject = null
  }
}
