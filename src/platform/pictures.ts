/*
 * Lets the user choose pictures or take one, through a file input in a browser and the Camera
 * plugin in the app, and turns both results into the same shape, with the bytes already read into
 * a blob.
 */
import { Camera, CameraResultType, CameraSource } from '@capacitor/camera'
import { isNative } from './device'
import { pickFiles } from './files'

export type PictureSource = 'album' | 'camera'

/** A picture to show (`url`) and to send (`file`). */
export interface PickedPicture {
  url: string
  file: Blob
  /**
   * Not unique in the app: two picked pictures of the same format get the same name.
   */
  name: string
}

/** Empty when the user cancels. */
export async function pickPictures(source: PictureSource, count: number): Promise<PickedPicture[]> {
  if (!isNative) {
    const files = await pickFiles({ accept: 'image/*', several: count > 1, capture: source === 'camera' })
    // `several` carries no number, so the slice enforces the limit: with a `count` of 3, five
    // chosen files become three.
    return files.slice(0, count).map(file => ({ url: URL.createObjectURL(file), file, name: file.name }))
  }
  try {
    const paths =
      source === 'camera' || count === 1
        ? [
            await Camera.getPhoto({
              resultType: CameraResultType.Uri,
              source: source === 'camera' ? CameraSource.Camera : CameraSource.Photos,
              quality: 85,
            }),
          ]
        : (await Camera.pickImages({ limit: count, quality: 85 })).photos
    // Keeps the order of picking; one picture that can't be read rejects the whole call.
    return await Promise.all(
      paths.map(async ({ webPath = '', format }) => ({
        url: webPath,
        file: await (await fetch(webPath)).blob(),
        name: `picture.${format}`,
      })),
    )
  } catch (error) {
    if (/cancel/i.test(String(error))) return []
    throw error
  }
}
