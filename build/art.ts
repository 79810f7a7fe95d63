import { createHash, randomUUID } from 'node:crypto'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { extname, join, resolve } from 'node:path'
import sharp from 'sharp'
import type { Connect, Plugin } from 'vite'
import { iconMarkup } from '../art/icon-sets.ts'
import { maps } from '../art/maps.ts'
import { pictures } from '../art/pictures/index.ts'
import { sounds } from '../art/sounds.ts'

const types: Record<string, string> = {
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.wav': 'audio/wav',
}
const cacheFolder = resolve('node_modules/.cache/art')
/** Part of every cached render's name: raise it when `render` itself changes. */
const renderVersion = 1

const paths = new Set([...Object.keys(pictures), ...Object.keys(sounds), ...Object.keys(maps)])

async function render(svg: string, extension: string) {
  const image = sharp(Buffer.from(svg))
  return extension === '.webp'
    ? image.webp({ quality: 90, alphaQuality: 95, smartSubsample: true }).toBuffer()
    : image.png({ compressionLevel: 9, effort: 8, palette: true, quality: 95, dither: 0.8 }).toBuffer()
}

/** Renders are kept between runs under a name made from what went into them. */
async function cachedRender(svg: string, extension: string) {
  const hash = createHash('sha256').update(`${renderVersion} ${sharp.versions.sharp} ${svg}`).digest('hex').slice(0, 32)
  const file = join(cacheFolder, hash + extension)
  try {
    return await readFile(file)
  } catch {
    const bytes = await render(svg, extension)
    await mkdir(cacheFolder, { recursive: true })
    // Write, then rename: another run may be reading the file.
    const draft = `${file}.${randomUUID()}`
    await writeFile(draft, bytes)
    await rename(draft, file)
    return bytes
  }
}

async function make(path: string): Promise<Buffer> {
  const sound = sounds[path]
  if (sound) return Buffer.from(sound())
  const map = maps[path]
  if (map) return Buffer.from(map())
  const picture = pictures[path]
  if (!picture) throw new Error(`Nothing is drawn for ${path}`)
  const extension = extname(path)
  const svg = picture()
  if (extension !== '.svg') return cachedRender(svg, extension)
  if (!svg.startsWith('<svg data-flattened')) return Buffer.from(svg)
  const painted = (await cachedRender(svg, '.webp')).toString('base64')
  return Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"><image width="1" height="1" href="data:image/webp;base64,${painted}"/></svg>`,
  )
}

/** A path below /static that no file answered is a plain 404, where the server would send the index page. */
const refuseMissing: Connect.NextHandleFunction = (request, response, next) => {
  if (!request.originalUrl?.startsWith('/static/')) return next()
  response.statusCode = 404
  response.end()
}

/** Makes the pictures, sounds and maps below /static, and the icons that are imported as `icon:<name>`. */
export function art(): Plugin {
  const made = new Map<string, Promise<Buffer>>()

  return {
    name: 'art',
    enforce: 'pre',

    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const path = request.url?.replace(/\?.*/, '') ?? ''
        if (!paths.has(path)) return next()
        const bytes = made.get(path) ?? make(path)
        made.set(path, bytes)
        bytes.then(bytes => {
          response.setHeader('Content-Type', types[extname(path)] ?? 'application/octet-stream')
          response.setHeader('Cache-Control', 'no-cache')
          response.end(bytes)
        }, next)
      })
      return () => void server.middlewares.use(refuseMissing)
    },

    configurePreviewServer(server) {
      return () => void server.middlewares.use(refuseMissing)
    },

    resolveId(id) {
      if (id.startsWith('icon:')) return `\0${id}`
      // Templates import the pictures that they name; those are made here and stay at their path.
      if (paths.has(id)) return `\0static:${id}`
    },

    load(id) {
      if (id.startsWith('\0icon:'))
        return iconMarkup(id.slice(6)).then(markup => `export default ${JSON.stringify(markup)}`)
      if (id.startsWith('\0static:')) return `export default ${JSON.stringify(id.slice(8))}`
    },

    async generateBundle() {
      await Promise.all(
        [...paths].map(async path => {
          this.emitFile({ type: 'asset', fileName: path.slice(1), source: await make(path) })
        }),
      )
    },
  }
}
