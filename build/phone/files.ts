import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import sharp from 'sharp'

export interface Release {
  version: string
  versionCode: number
}

/** A change to a file's text. Made twice, it gives the same text as made once. */
export type Change = (text: string) => string

/** Rewrites what the anchor matches. A template without the anchor is an error: the project would be silently incomplete. */
export const replace =
  (anchor: RegExp, by: string): Change =>
  text => {
    if (text.search(anchor) < 0) throw new Error(`nothing matches ${anchor}`)
    return text.replace(anchor, by)
  }

/** Sets a value where the file has it already, and otherwise adds it. */
export const replaceOr =
  (present: RegExp, by: string, add: Change): Change =>
  text =>
    present.test(text) ? text.replace(present, by) : add(text)

export const unless =
  (present: string, add: Change): Change =>
  text =>
    text.includes(present) ? text : add(text)

export function edit(path: string, ...changes: Change[]) {
  try {
    writeFileSync(
      path,
      changes.reduce((text, change) => change(text), readFileSync(path, 'utf8')),
    )
  } catch (error) {
    throw new Error(`Can't complete ${path}: ${(error as Error).message}`, { cause: error })
  }
}

export function write(path: string, content: string | Buffer) {
  mkdirSync(dirname(path), { recursive: true })
  writeFileSync(path, content)
}

/** Paints a square drawing as a PNG; on a ground it has no alpha channel. */
export async function paint(path: string, svg: string, pixels: number, ground?: string) {
  const image = sharp(Buffer.from(svg)).resize(pixels, pixels)
  write(path, await (ground ? image.flatten({ background: ground }) : image).png().toBuffer())
}

/** The grounds of the launch screens, as in index.html. */
export const GROUND = { light: '#FFFFFF', dark: '#000000' }
