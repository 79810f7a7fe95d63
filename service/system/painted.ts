import { Hono } from 'hono'
import sharp from 'sharp'

/** Serves drawings as `/files/<folder>/<name>.webp`. They are painted here, once: a phone would take long over their shading. */
export function paintedPictures(folder: string, drawn: Record<string, () => string>) {
  const drawings = new Map(Object.entries(drawn))
  const painted = new Map<string, Promise<Buffer>>()

  return new Hono().get(`/files/${folder}/:file`, async ({ req, notFound }) => {
    const name = req.param('file').replace('.webp', '')
    const draw = drawings.get(name)
    if (!draw) return notFound()
    const bytes = painted.get(name) ?? sharp(Buffer.from(draw())).webp({ quality: 88 }).toBuffer()
    painted.set(name, bytes)
    return new Response(new Uint8Array(await bytes), {
      headers: { 'Content-Type': 'image/webp', 'Cache-Control': 'max-age=3600' },
    })
  })
}
