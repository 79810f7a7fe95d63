/** What some browsers bring along for reading codes. */
interface BarcodeReader { detect: (picture: ImageBitmapSource) => Promise<{ rawValue: string }[]> }
declare const BarcodeDetector: { new(options: { formats: string[] }): BarcodeReader, getSupportedFormats: () => Promise<string[]> } | undefined

type Source = HTMLVideoElement | ImageBitmap
type Read = (source: Source) => Promise<string | undefined>

let reader: Promise<Read> | undefined
const getReader = () => reader ??= findReader().catch(error => {
  // It may have been the network: the next look asks again.
  reader = undefined
  throw error
})

/** The system's reader where it works, else our own. */
async function findReader(): Promise<Read> {
  if (typeof BarcodeDetector !== 'undefined' && (await BarcodeDetector.getSupportedFormats()).includes('qr_code')) {
    const detector = new BarcodeDetector({ formats: ['qr_code'] })
    const read = async (source: ImageBitmapSource) => (await detector.detect(source))[0]?.rawValue
    // Many phones have one that sees nothing: the part that does the work has to come from a shop that they can't reach.
    if (await read(await sampleCode('1')).catch(() => undefined) === '1') return read
  }
  const { default: jsqr } = await import('jsqr')
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d', { willReadFrequently: true })
  return async source => {
    const [width, height] = source instanceof HTMLVideoElement ? [source.videoWidth, source.videoHeight] : [source.width, source.height]
    // A code that fills the picture reads best when it's small, a distant one needs the detail.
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
  const pixels = Uint32Array.from({ length: width ** 2 }, (_, i) => data[Math.floor(i / width / scale)]?.[Math.floor(i % width / scale)] ? 0xFF000000 : 0xFFFFFFFF)
  return new ImageData(new Uint8ClampedArray(pixels.buffer), width)
}

/** The text of the QR code in a picture, or undefined when there is none to read. */
export async function readQrCode(picture: Blob): Promise<string | undefined> {
  const bitmap = await createImageBitmap(picture).catch(() => undefined)
  if (!bitmap) return undefined
  try {
    return await (await getReader())(bitmap)
  }
  finally {
    bitmap.close()
  }
}

/** Browsers hand the camera only to safe addresses; there a picture is left. */
export const canUseCamera = Boolean(navigator.mediaDevices)

const LOOK_EVERY_MS = 120

/**
 * Shows the camera in `view` until a QR code comes into sight, and gives its text. Gives undefined when `signal` ends it,
 * and fails when the user or the phone refuses the camera.
 */
export async function scanQrCode(view: HTMLVideoElement, signal: AbortSignal): Promise<string | undefined> {
  const camera = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment', width: { ideal: 1280 } } })
  try {
    // An iPhone would open its own player otherwise.
    view.playsInline = true
    view.muted = true
    view.srcObject = camera
    await view.play()
    const read = await getReader()
    while (!signal.aborted) {
      const text = await read(view)
      if (text) return signal.aborted ? undefined : text
      await new Promise(resolve => setTimeout(resolve, LOOK_EVERY_MS))
    }
  }
  catch (error) {
    // A view that was taken away with its page fails, too.
    if (!signal.aborted) throw error
  }
  finally {
    for (const track of camera.getTracks()) track.stop()
    view.srcObject = null
  }
}
