import { Share } from '@capacitor/share'
import { isNative } from './device'
import { cacheFile } from './files'

/** Cancelling the sheet is not a failure. */
const wasClosed = (error: unknown) => /cancel|abort/i.test(String(error))

/** Opens the system's share sheet; false when it can't be opened. */
export async function share(content: {
  title?: string
  text?: string
  url?: string
  files?: string[]
}): Promise<boolean> {
  if (!(await Share.canShare()).value) return false
  try {
    await Share.share(content)
    return true
  } catch (error) {
    return wasClosed(error)
  }
}

/** `share` for pictures. A browser allows it only shortly after a tap, if at all. */
export async function sharePictures(pictures: File[]): Promise<boolean> {
  try {
    if (isNative)
      return await share({ files: await Promise.all(pictures.map(picture => cacheFile(picture.name, picture))) })
    if (!navigator.canShare?.({ files: pictures })) return false
    await navigator.share({ files: pictures })
    return true
  } catch (error) {
    return wasClosed(error)
  }
}
