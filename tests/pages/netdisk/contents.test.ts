/*
 * Follows the contents of files through upload, preview, editing, search and download, above all
 * when replies are late or lost. Edits are made in the page, and the result is read from the disk
 * entries of the service, so a message of success alone proves nothing. The hold helper catches a
 * request on its way out, which lets a test type, close or hide the page before the service gets
 * it. Each edit here comes after a tap on 锁定.
 */
import { readFile } from 'node:fs/promises'
import { expect, test, type App } from '../app'
import { act, entry, hold, openDisk, row } from './words'

const editor = (app: App) => app.top.getByRole('textbox', { name: '文件内容' })
/**
 * Gives a promise of the text held by the service, or undefined when no entry has that name.
 */
const stored = (app: App, name: string) => entry(app, name)?.content?.text()

const setVisibility = (app: App, state: string) =>
  app.page.evaluate(value => {
    // The property must stay configurable, or the second call could not redefine it. Redefining it
    // fires no event, so the event is dispatched by hand.
    Object.defineProperty(document, 'visibilityState', { value, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, state)

test('an empty file chosen while the page was hidden is uploaded, edited, and downloaded as it was saved', async ({
  app,
  page,
}) => {
  await openDisk(app)
  await app.tap('上传文件')
  // The wait is set up together with the tap, because the chooser event would be missed if it came
  // first.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), app.choose(/选择文件/)])
  await setVisibility(app, 'hidden')
  await chooser.setFiles({ name: '新配置.ini', mimeType: 'text/plain', buffer: Buffer.alloc(0) })
  await setVisibility(app, 'visible')
  await app.top.getByLabel('下载码').fill('8866')
  // The reply is lost although the file was stored: the page can only say that it may have been
  // saved, and the list then shows it exactly once.
  app.service.faults.set('netdisk_upload_finish', { answer: 'lost' })
  await app.choose('开始上传')
  await expect(app.top.getByText('文件可能已经保存')).toBeVisible()
  await expect(row(app, '新配置.ini')).toHaveCount(1)
  await app.choose('取消')

  await row(app, '新配置.ini').click()
  await app.tap('锁定')
  await editor(app).fill('名字=小北 🙂\n')
  await app.tap('保存')
  await expect(page.getByText('已保存')).toBeVisible()
  await app.choose('下载文件')
  await app.top.getByPlaceholder('输入下载码').fill('1')
  await app.choose('确认')
  await expect(page.getByText('下载码错误')).toBeVisible()
  // The spaces around the code are ignored, while the wrong code 1 was refused just before.
  await app.top.getByPlaceholder('输入下载码').fill(' 8866 ')
  const [download] = await Promise.all([page.waitForEvent('download'), app.choose('确认')])
  expect([download.suggestedFilename(), await readFile(await download.path(), 'utf8')]).toEqual([
    '新配置.ini',
    '名字=小北 🙂\n',
  ])
})

test('what is typed during a save is still unsaved; going back asks, and never throws it away', async ({
  app,
  page,
}) => {
  await openDisk(app)
  const before = await stored(app, '使用说明.txt')
  await row(app, '使用说明.txt').click()
  await app.tap('锁定')
  await editor(app).press('Control+End')
  await page.keyboard.type('a\n')
  // The save is caught after the first line was typed, and b follows while it waits. The service
  // must get the text as it was at the tap, so b is missing from the stored file and still counts
  // as unsaved.
  const release = await hold(app, 'netdisk_edit_content')
  await app.tap('保存')
  await editor(app).press('b')
  release()
  await expect(page.getByText('已保存')).toBeVisible()
  // The editor was given a plain line end, but the file is stored with \r\n.
  expect(await stored(app, '使用说明.txt')).toBe(`${before}a\r\n`)

  const question = page.getByRole('dialog', { name: '保存修改？' })
  await page.goBack()
  await expect(question).toBeVisible()
  // Going back a second time closes just the question. The editor stays open with its text, so
  // closing it can ask again.
  await page.goBack()
  await expect(question).toBeHidden()
  await app.choose('关闭')
  await question.getByRole('button', { name: '保存', exact: true }).click()
  await expect(editor(app)).toBeHidden()
  expect(await stored(app, '使用说明.txt')).toBe(`${before}a\r\nb`)
})

test('after an unanswered save even the old text counts as changed', async ({ app, page }) => {
  await openDisk(app)
  const before = await stored(app, 'config.json')
  await row(app, 'config.json').click()
  await app.tap('锁定')
  await editor(app).press('x')
  app.service.faults.set('netdisk_edit_content', { answer: 'lost', times: 1 })
  await app.tap('保存')
  await expect(page.getByText('网络错误')).toBeVisible()
  // The text is now the same as when it was loaded, but the lost save may have stored the x.
  // Closing must therefore still offer to save; if it compared with the loaded text alone, the x
  // would stay in the file.
  await editor(app).press('Backspace')
  await app.choose('关闭')
  await page.getByRole('dialog', { name: '保存修改？' }).getByRole('button', { name: '保存', exact: true }).click()
  await expect(editor(app)).toBeHidden()
  expect(await stored(app, 'config.json')).toBe(before)
})

for (const stop of ['hidden', 'closed']) {
  test(`an upload that is ${stop} after its last request has left is told and listed`, async ({ app, page }) => {
    await openDisk(app)
    await app.tap('上传文件')
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), app.choose(/选择文件/)])
    await chooser.setFiles({ name: '新配置.ini', mimeType: 'text/plain', buffer: Buffer.from('a=1') })
    const release = await hold(app, 'netdisk_upload_finish')
    // The upload is interrupted only once its last request has left the page, which the service
    // has not yet received because of the hold.
    await Promise.all([
      page.waitForRequest(request => Boolean(request.postData()?.includes('netdisk_upload_finish'))),
      app.choose('开始上传'),
    ])
    if (stop === 'closed') await app.choose('取消')
    else for (const state of ['hidden', 'visible']) await setVisibility(app, state)
    release()
    await expect(page.getByText('上传成功')).toBeVisible()
    await expect(row(app, '新配置.ini')).toHaveCount(1)
  })
}

test('a late save and a failed load touch no other text', async ({ app, page }) => {
  await openDisk(app)
  await row(app, 'config.json').click()
  await app.tap('锁定')
  await editor(app).fill('{}')
  // The first close saves and is held back; the second leaves without waiting for it. The late
  // reply then arrives while another file is shown, whose own load has failed.
  const release = await hold(app, 'netdisk_edit_content')
  await app.choose('关闭')
  await app.choose('保存')
  await app.choose('关闭')
  await app.choose('不保存')
  app.service.faults.set('netdisk_preview', { answer: 'nothing' })
  await row(app, '使用说明.txt').click()
  release()
  await expect(page.getByText('已保存')).toBeVisible()
  await expect(app.top.getByText('网络错误，加载失败')).toBeVisible()
  // A text that failed to load must not become editable, or an empty text could be saved over the
  // file.
  await expect(app.top.getByRole('button', { name: '锁定' })).toBeDisabled()
  expect(await stored(app, 'config.json')).toBe('{}')
})

test('finds and goes to lines among ten thousand, drawing few of them', async ({ app, page }) => {
  await openDisk(app)
  await row(app, 'verify.log').click()
  await expect(app.top.getByText('L1:1 / 10000')).toBeVisible()
  await app.tap('查找')
  await page.keyboard.type('info\n')
  await app.tap('上一个')
  await expect(app.top.getByText('9896/9896')).toBeVisible()
  await expect(app.top.getByText('L10000:9 / 10000')).toBeVisible()
  await expect(app.top.locator('[data-line="10000"] mark')).toBeInViewport()
  // Ten thousand lines and nearly as many results may put fewer than 400 elements on the page.
  expect(await app.top.locator('.code-line, .disk-results button').count()).toBeLessThan(400)
  await app.tap('跳转到行')
  await page.keyboard.type('10001\n')
  await expect(page.getByText('行号无效 (1-10000)')).toBeVisible()
  await app.top.getByLabel('行号').fill('5000')
  await app.tap('跳转')
  await expect(app.top.locator('[data-line="5000"]')).toBeInViewport()
})

test('a download can be cancelled above the preview; one without an answer is tried on the web page', async ({
  app,
  page,
}) => {
  await openDisk(app)
  // A handler that does nothing leaves the request open for good, so the download stays in
  // progress until it is cancelled. It catches one request only.
  await page.route('**/files/netdisk/*', () => {}, { times: 1 })
  await row(app, 'config.json').click()
  await app.choose('下载文件')
  await expect(app.top.getByText('总大小获取中')).toBeVisible()
  await app.choose('取消下载')
  await app.choose('关闭')
  await page.route('**/files/netdisk/*', route => route.abort())
  await act(app, 'config.json', /^下载/)
  await app.choose('下载')
  await expect(app.top).toHaveAttribute('data-route', 'pages/webview/webview')
})
