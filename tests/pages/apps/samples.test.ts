import { readFile } from 'node:fs/promises'
import { expect, test, type App } from '../app'
import { expectToast, LIST, sheet, stored, tapOn } from './words'

async function ask(app: App, name: string, way: string, sample: string) {
  await tapOn(app, name, '下载示例')
  await app.choose(way)
  await app.choose(sample)
}

test('switches to the cipher that a sample needs, and previews it with the new key', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await ask(app, '云剪辑大师', '预览', 'GG (RC4)')
  await expect(sheet(app, '加密类型不匹配')).toContainText('当前应用传输安全未开启示例要求RC4加密')
  await app.choose('自动切换')
  await expect(app.top.getByRole('heading', { name: 'GG (RC4)' })).toBeVisible()
  const { rc4_key } = stored(app, 3).safe
  expect(rc4_key).toMatch(/^\w{16}3$/)
  await expect(app.top.getByRole('region', { name: '示例代码' })).toContainText(rc4_key)
  expect(await page.evaluate(() => localStorage.getItem('sample_preview_code'))).toBeNull()
})

test('a cipher whose keys cannot be drawn is left to the developer', async ({ app, page }) => {
  await page.route(/act=sample/, route =>
    route.fulfill({ json: { code: 1, data: { encrypt_mismatch: { required_mi_type: '13' } } } }),
  )
  await app.openSignedIn(LIST)
  await ask(app, '影音助手 Pro', '下载', 'RL (RC4)')
  await app.choose('自动切换')
  await expect(sheet(app, '安全传输')).toBeVisible()
  expect(stored(app, 1).safe.mi_type).toBe(1)
})

test('downloads a sample, but never a refusal in its place', async ({ app, page }) => {
  const files: string[] = []
  page.on('download', download => files.push(download.suggestedFilename()))
  await page.route(
    url => url.searchParams.get('act') === 'sample' && !url.searchParams.has('check'),
    route => route.fulfill({ json: { code: 1, msg: '下载过于频繁' } }),
    { times: 1 },
  )
  await app.openSignedIn(LIST)
  await ask(app, '影音助手 Pro', '下载', 'RL (RC4)')
  await expectToast(app, '下载过于频繁')
  await expect(sheet(app, '正在下载')).toBeHidden()

  const download = page.waitForEvent('download')
  await ask(app, '影音助手 Pro', '下载', 'RL (RC4)')
  expect(await readFile(await (await download).path(), 'utf8')).toContain(stored(app, 1).appkey)
  await expect(sheet(app, '下载完成')).toContainText('RL__RC4_.lua')
  expect(files).toEqual(['RL__RC4_.lua'])
  await app.choose('打开位置')
  await expect(app.top.getByRole('region', { name: '示例代码' })).toContainText(stored(app, 1).appkey)
})
