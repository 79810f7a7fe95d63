import { readFileSync } from 'node:fs'
import { expect, test, type App } from '../app'

/** The route table's areas, each with its pages. The start has tests of its own. */
const areas = readFileSync('src/shell/routes.ts', 'utf8')
  .split(/^ {2}\/\/ /m)
  .slice(2)
  .map(area => ({
    name: area.split('\n', 1)[0],
    paths: [...area.matchAll(/^ {2}route\(\s*'([^']+)'/gm)].map(([, path = '']) => path),
  }))
  .filter(({ paths }) => paths.length)

// The table is read by a pattern, which a change of its layout could break unnoticed.
test('the areas hold all 94 pages but the four of the start', () => {
  expect(new Set(areas.flatMap(({ paths }) => paths)).size).toBe(90)
})

/** What the pages that show one record need to find it. */
const QUERIES: Record<string, string> = {
  'pages/agent-kami/agent-kami': 'agent_uid=20001&agent_name=agent',
  'pages/chat/user': 'uid=10087',
  'pages/chat/report': 'target_uid=10087',
  'pages/chat/red-packet': 'type=public',
  'pages/chat/notice-manage': 'type=public',
  'pages/cloud-function/cloud-function-edit': 'id=40',
  'pages/cloud-function/cloud-function-execute': 'id=40',
  'pages/variable-list/variable-edit': 'id=300',
  'pages/doc/doc': 'api_path=ini',
}

/** The browser's note of a failed request, and what a page logs on purpose. */
const FORESEEN = /^Failed to load resource| at pages\/[\w/-]+$/

const ODD = [null, false, 7, '怪', [null], {}]

/** Every third value becomes something that it should not be. */
function spoil(value: unknown, turn: { count: number }): unknown {
  if (Array.isArray(value)) return [null, ...value.map(item => spoil(item, turn))]
  if (value && typeof value === 'object')
    return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, spoil(field, turn)]))
  return ++turn.count % 3 ? value : ODD[(turn.count / 3) % ODD.length]
}

const services: Record<string, (app: App) => void> = {
  works: () => {},
  "can't be reached": ({ service }) => service.faults.set('*', { answer: 'nothing' }),
  'sends odd values': ({ service }) => {
    const { fetch } = service
    service.fetch = async request => {
      const response = await fetch(request)
      if (!response.headers.get('Content-Type')?.includes('json')) return response
      const reply = await response.json()
      return Response.json({ ...reply, data: spoil(reply.data, { count: 0 }) })
    }
  },
}

test.use({ viewport: { width: 320, height: 640 } })

for (const [state, prepare] of Object.entries(services)) {
  for (const { name, paths } of areas) {
    test(`${name}: every page holds on a small phone when the service ${state}`, async ({ app, page }) => {
      test.slow()
      const signIn = await app.service.fetch(
        new Request('http://service/app/api/index.php?act=agent_login&user=agent&pass=agent1234'),
      )
      const { token: agent_token } = await signIn.json()
      prepare(app)
      const problems: string[] = []
      page.on('pageerror', error => problems.push(`${page.url()} ${error.message}`))
      page.on(
        'console',
        message =>
          message.type() === 'error' &&
          !FORESEEN.test(message.text()) &&
          problems.push(`${page.url()} ${message.text()}`),
      )

      for (const path of paths) {
        // Each page is the first of its run, on a phone that has stored nothing.
        await page.goto('/static/favicon.svg')
        await page.evaluate(() => [localStorage, sessionStorage].forEach(store => store.clear()))
        await app.openSignedIn(`/${path}?${QUERIES[path] ?? 'id=1&appid=1'}`, { agent_token })
        const content = app.top.locator('.page-scroll')
        await expect(content.locator('> *').first()).toBeAttached()
        await page.waitForLoadState('networkidle')
        expect.soft(await content.innerText(), path).not.toMatch(/undefined|NaN|\[object |页面出错了/)
        expect
          .soft(await content.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth), path)
          .toBeLessThanOrEqual(1)
        // On a phone a bare path points into the app, which has only its own pictures.
        expect
          .soft(await content.locator('img[src^="/"]:not([src^="/static/"], [src^="/assets/"])').count(), path)
          .toBe(0)
      }
      expect(problems).toEqual([])
    })
  }
}
