import { readdirSync, readFileSync } from 'node:fs'
import { join, posix } from 'node:path'
import type { Plugin } from 'vite'

const ID = 'virtual:page-leads'

const TYPE_IMPORT = /^import type [^']*'[^']*'/gm
const IMPORT = /\b(?:from |import\(\s*)'(@\/|\.)([^']+)'/g
/** A whole address, or the folder of one that is put together: `/pages/kami/${name}`. */
const ADDRESS = /['"`]\/?(pages\/[\w-]+\/[\w-]*)/g

/**
 * For every page, the routes named by it, its components and the utils that they use; its own come first. Sources are
 * keyed by their paths below src/.
 */
export function findLeads(sources: Map<string, string>): Record<string, string[]> {
  const imports = new Map(
    [...sources].map(([file, code]) => [
      file,
      [...code.replace(TYPE_IMPORT, '').matchAll(IMPORT)].flatMap(([, start, rest = '']) => {
        const path = start === '.' ? posix.join(posix.dirname(file), `.${rest}`) : rest
        return [path, `${path}.ts`, `${path}/index.ts`].find(name => sources.has(name)) ?? []
      }),
    ]),
  )
  const ofPages = [...sources.keys()].filter(file => file.startsWith('pages/'))
  const parts = new Set(ofPages.flatMap(file => imports.get(file) ?? []))

  return Object.fromEntries(
    ofPages
      .filter(file => file.endsWith('.vue') && !parts.has(file))
      .map(page => {
        const files = new Set([page])
        // Utils import one another far and wide: through them every page would lead everywhere.
        for (const file of files)
          if (!file.startsWith('utils/')) imports.get(file)?.forEach(imported => files.add(imported))
        const named = [...files].flatMap(file =>
          [...(sources.get(file)?.matchAll(ADDRESS) ?? [])].map(([, address = '']) => address),
        )
        return [page.replace(/\.vue$/, ''), [...new Set(named)]]
      }),
  )
}

/** Tells the app where each page leads, so that nobody has to keep a list of it. */
export function pageLeads(src: string): Plugin {
  let hasWorkshop = false
  return {
    name: 'page-leads',
    configResolved: ({ define }) => void (hasWorkshop = define?.__WORKSHOP__ === 'true'),
    resolveId: id => (id === ID ? `\0${ID}` : undefined),
    load(id) {
      if (id !== `\0${ID}`) return
      const files = readdirSync(src, { recursive: true, encoding: 'utf8' })
        .map(file => file.replaceAll('\\', '/'))
        .filter(
          file =>
            /^(pages|components|utils)\/.*\.(ts|vue)$/.test(file) &&
            (hasWorkshop || !file.startsWith('pages/workshop/')),
        )
      return `export default ${JSON.stringify(findLeads(new Map(files.map(file => [file, readFileSync(join(src, file), 'utf8')]))))}`
    },
  }
}
