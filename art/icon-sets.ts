import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import sharp from 'sharp'

interface IconSet {
  icons: Record<string, { body: string } | undefined>
  aliases?: Record<string, { parent: string } | undefined>
}

const packages = { lucide: 'lucide', vscode: 'vscode-icons', emoji: 'fluent-emoji', tdesign: 'tdesign' }
type SetName = keyof typeof packages

const require = createRequire(import.meta.url)
const loaded = new Map<SetName, IconSet>()

function iconSet(set: SetName) {
  const known = loaded.get(set)
  if (known) return known
  const icons: IconSet = JSON.parse(readFileSync(require.resolve(`@iconify-json/${packages[set]}/icons.json`), 'utf8'))
  loaded.set(set, icons)
  return icons
}

/** What stands inside an icon's `<svg>`: 24 units wide for Lucide and TDesign, 32 for the others. */
export function iconBody(set: SetName, name: string) {
  const { icons, aliases } = iconSet(set)
  const body = (icons[name] ?? icons[aliases?.[name]?.parent ?? ''])?.body
  if (!body) throw new Error(`There is no icon "${name}" in @iconify-json/${packages[set]}`)
  return body
}

const pen = ' fill="none" stroke="currentColor" stroke-linecap="round" stroke-linejoin="round" stroke-width="2"'

/** A Lucide icon without its pen, which the element around it holds: colour and width can then be set from there. */
export function glyph(name: string) {
  return iconBody('lucide', name)
    .replaceAll(pen, '')
    .replace(/^<g>(.*)<\/g>$/, '$1')
}

/** The inline `<svg>` for `bell`, `vscode/<name>` or `emoji/<name>`. */
export async function iconMarkup(id: string) {
  const [set, name] = id.includes('/') ? id.split('/', 2) : ['lucide', id]
  if (set === 'lucide')
    return `<svg width="1em" height="1em" viewBox="0 0 24 24"${pen} aria-hidden="true">${glyph(name ?? '')}</svg>`
  if (set !== 'vscode' && set !== 'emoji') throw new Error(`There is no icon set "${set}": use vscode/… or emoji/…`)
  const body = iconBody(set, name ?? '')
  // Gradients and filters are slow to paint, and their ids clash when an icon stands on a page twice: those become pictures.
  const content = body.includes(' id="') ? `<image width="32" height="32" href="${await dataUrl(body)}"/>` : body
  return `<svg width="1em" height="1em" viewBox="0 0 32 32" aria-hidden="true">${content}</svg>`
}

async function dataUrl(body: string) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 32 32">${body}</svg>`
  return `data:image/webp;base64,${(await sharp(Buffer.from(svg)).webp({ quality: 88 }).toBuffer()).toString('base64')}`
}
