// @vitest-environment node
import { expect, test } from 'vitest'
import { isFromOtherPage } from '../../../build/local-service'
import { findLeads } from '../../../build/page-leads'

// A request that names no origin at all passes as the page's own, while "same-site" already counts
// as foreign. The port matters too: 8080 differs from the host's 5173 on the same machine.
test.each([
  [{}, false],
  [{ 'sec-fetch-site': 'same-origin' }, false],
  [{ 'sec-fetch-site': 'none' }, false],
  [{ referer: 'http://192.168.1.5:5173/' }, false],
  [{ 'sec-fetch-site': 'cross-site' }, true],
  [{ 'sec-fetch-site': 'same-site' }, true],
  [{ origin: 'http://192.168.1.5:8080' }, true],
  [{ origin: 'null' }, true],
  [{ referer: 'https://other.test/' }, true],
])('a request with %o comes from another web page: %s', (headers, other) => {
  expect(isFromOtherPage({ host: '192.168.1.5:5173', ...headers })).toBe(other)
})

// Traced by hand, a.vue names b itself, part.vue adds "pages/c/", cut off where the template's
// variable starts, and utils/go adds d. "pages/e/e" must stay out, though a.vue imports a type
// from utils/unused and utils/go imports a value from it.
test('a page leads to the addresses that it and its parts name', () => {
  expect(
    findLeads(
      new Map(
        Object.entries({
          'pages/a/a.vue': `import Part from './part.vue'\nimport type {\n  B,\n} from '@/utils/unused'\npush('/pages/b/b?id=1')`,
          'pages/a/part.vue': `import { go } from '@/utils/go'\npush(\`/pages/c/\${name}\`)`,
          'pages/b/b.vue': '',
          'utils/go/index.ts': `import { far } from '../unused'\npush('/pages/d/d')`,
          'utils/unused.ts': `push('/pages/e/e')`,
        }),
      ),
    ),
  ).toEqual({ 'pages/a/a': ['pages/b/b', 'pages/c/', 'pages/d/d'], 'pages/b/b': [] })
})
