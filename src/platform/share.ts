import { Share } from '@capacitor/share'
import { isNative } from './device'
import { cacheFile } from './files'

/** Closing the sheet is no failure. */
const wasClosed = (error: unknown) => /cancel|abort/i.test(String(error))

/** Opens the system's share sheet; tells whether it could. */
export async function share(content: { title?: string, text?: string, url?: string, files?: string[] }): Promise<boolean> {
  if (!(await Share.canShare()).value) return false
  try {
    await Share.share(content)
    return true
  }
  catch (error) {
    return wasClosed(error)
  }
}

/** The same for pictures. A browser shares them only shortly after a tap, if at all. */
export async function sharePictures(pictures: File[]): Promise<boolean> {
  try {
    if (isNative) return await share({ files: await Promise.all(pictures.map(picture => cacheFile(picture.name, picture))) })
    if (!navigator.canShare?.({ files: pictures })) return false
    await navigator.share({ files: pictures })
    return true
  }
  catch (error) {
    return wasClosed(error)
  }
}
