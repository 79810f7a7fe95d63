import type { App } from '../app'

const DOT = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==',
  'base64',
)

export const picture = (bytes = DOT.length) => ({
  name: 'shot.png',
  mimeType: 'image/png',
  buffer: Buffer.concat([DOT], bytes),
})

/** Answers the open question for a source with these pictures from the album. */
export async function pickPictures(app: App, ...pictures: ReturnType<typeof picture>[]) {
  const chooser = app.page.waitForEvent('filechooser')
  await app.choose('从相册选择')
  await (await chooser).setFiles(pictures)
}
