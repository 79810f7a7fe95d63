// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

function stylesOf(file: string) {
  const text = readFileSync(`src/${file}`, 'utf8')
  return file.endsWith('.css')
    ? text
    : [...text.matchAll(/<style>([^]*?)<\/style>/g)].map(([, rules]) => rules).join('\n')
}

// Styles are global and arrive with their pages: a shared name would change one page's look once the other has been open.
test.each([
  ['class', /(?<!,\n)^\.([\w-]+) \{/gm],
  ['animation', /@keyframes ([\w-]+)/g],
])('no two files define the same %s', (_kind, definition) => {
  const owners = new Map<string, Set<string>>()
  for (const file of readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file =>
    /\.(vue|css)$/.test(file),
  )) {
    for (const [, name = ''] of stylesOf(file).matchAll(definition))
      owners.set(name, (owners.get(name) ?? new Set<string>()).add(file))
  }
  expect(
    [...owners].filter(([, files]) => files.size > 1).map(([name, files]) => `${name}: ${[...files].join(', ')}`),
  ).toEqual([])
})
