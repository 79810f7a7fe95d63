import { spawn, spawnSync } from 'node:child_process'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { stripVTControlCharacters } from 'node:util'
import { expect, test, type Page } from '@playwright/test'

// The other page tests run a test build and hand its requests to a service. These two run what people get, over real connections.
const env = { ...process.env, SERVICE_HOST: '', HOST: '', PORT: '5300' }

/** Starts a server, and waits until its output matches `ready`. A taken port makes it choose the next one. */
async function serve(command: string, ready: RegExp) {
  // In a process group of its own, so that stopping npm stops the server too.
  const server = spawn(command, { env, shell: true, detached: true })
  let output = ''
  for (const stream of [server.stdout, server.stderr])
    stream.on('data', piece => (output += stripVTControlCharacters(String(piece))))
  stopServer = () => server.pid && process.kill(-server.pid)
  await expect.poll(() => output, { timeout: 60_000 }).toMatch(ready)
  return ready.exec(output)?.slice(1) ?? []
}

let stopServer: (() => unknown) | undefined
test.afterEach(() => {
  stopServer?.()
  stopServer = undefined
})

/** From the first start of a new phone to the personal centre. Gives the page on top. */
async function signIn(page: Page, address = '', user = '', password = '') {
  const top = page.locator('.page-frame:not(.is-covered)').last()
  await page.goto(address)
  await page.getByRole('button', { name: '查看完毕' }).click()
  await top.getByRole('button', { name: '我是开发者' }).click()
  await top.getByLabel('账号', { exact: true }).fill(user)
  await top.getByLabel('密码', { exact: true }).fill(password)
  await top.getByRole('checkbox', { name: '我已阅读并同意' }).click()
  await top.getByRole('button', { name: '登录', exact: true }).click()
  await expect(top).toHaveAttribute('data-route', 'pages/mine/mine', { timeout: 60_000 })
  return top
}

test('npm start lets the account that it prints sign in', async ({ page }) => {
  test.slow()
  const [address, user, password] = await serve('npm start', /Norv云验证 +(http\S+)\s+Developer +(\S+) \/ (\S+)\s/)
  await signIn(page, address, user, password)
})

test('the production build leads from a cold start to the card keys, and has no workshop', async ({ page }, {
  outputDir,
}) => {
  test.slow()
  const folder = join(outputDir, 'dist')
  const built = spawnSync('npm', ['run', 'build', '--', '--outDir', folder], { env, encoding: 'utf8' })
  expect(built.status, built.stderr).toBe(0)
  const files = readdirSync(join(folder, 'assets'))
  expect(
    files.filter(file =>
      /workshop|thousand-keys|组件工坊/.test(file + readFileSync(join(folder, 'assets', file), 'utf8')),
    ),
  ).toEqual([])

  const problems: string[] = []
  page.on('pageerror', error => problems.push(error.message))
  const [address] = await serve(`npx vite preview --outDir "${folder}"`, /Local: +(http\S+)\s/)
  // Only development builds open a page by its address.
  const top = await signIn(page, `${address}#/pages/kami/kami`, 'demo', 'demo1234')
  // The demo account has receipts waiting.
  await page.addLocatorHandler(page.getByRole('dialog'), () => page.keyboard.press('Escape'), { noWaitAfter: true })
  await top.locator('.custom-tab-bar').getByRole('button', { name: '更多', exact: true }).click()
  await top.getByRole('button', { name: /^卡密管理/ }).click()
  await expect(top).toHaveAttribute('data-route', 'pages/kami/kami')
  await expect(top.getByRole('article')).toHaveCount(10)
  expect(problems).toEqual([])
})
