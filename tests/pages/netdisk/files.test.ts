/*
 * Covers the disk as a list of files: paging, folders, touch selection, batches, sharing, buying
 * space and statistics. The helpers open the disk, find rows and choose options, while the entries
 * and the purchased space are read from the service to confirm what the page claims. Replies are
 * spoiled by faults or by page routes, and the tests then look at which state survives. Several
 * counts are sums of earlier steps, so a new step in between can change them.
 */
import { expect, test } from '../app'
import { act, diskIn, entry, openDisk, row, touch } from './words'

test('further pages keep the search that is shown', async ({ app }) => {
  await openDisk(app)
  await app.top.getByRole('searchbox').fill('zip')
  await app.tap('全部')
  await app.choose('文件类型')
  await expect(app.top.locator('.search')).toContainText('文件类型')
  await app.top.getByRole('searchbox').press('Enter')
  await expect(app.cards).toHaveCount(20)
  // This text is typed but not submitted. Page 2 must still ask for zip, the search to which the
  // 20 cards on screen belong, and add 5 more.
  await app.top.getByRole('searchbox').fill('还没搜')
  await app.scrollToEnd()
  await expect(app.cards).toHaveCount(25)
  expect(app.sent('netdisk_list').at(-1)).toMatchObject({ page: '2', kw: 'zip', type: '2', method: '1' })
})

test('a folder whose list failed is still the one that is named, and gets what is new', async ({ app }) => {
  await openDisk(app)
  // Only the first listing of the folder fails. The new folder must be created there and not in
  // the root, and the list that follows shows all three entries.
  app.service.faults.set('netdisk_list', { answer: 'nothing', times: 1 })
  await row(app, '脚本与配置').click()
  await expect(app.top.getByText('加载失败')).toBeVisible()
  await expect(app.top.getByRole('navigation', { name: '当前位置' })).toHaveText(/根目录 \/ 脚本与配置/)
  await app.tap('新建文件夹')
  await app.top.getByPlaceholder('文件夹名称').fill(' 备份 ')
  await app.choose('保存')
  await expect(app.cards).toHaveText([/备份/, /update\.lua/, /settings\.ini/])

  await act(app, '备份', /^移动/)
  // A folder is not offered as a target for its own move.
  await expect(app.top.getByRole('radio', { name: /备份/ })).toHaveCount(0)
  await app.top.getByRole('radio', { name: '/', exact: true }).click()
  await app.choose('移动')
  await expect(app.cards).toHaveCount(2)
  await app.tap('返回上级')
  await act(app, '备份', /^删除文件夹/)
  await app.choose('确认删除')
  await expect.poll(() => entry(app, '备份')).toBeUndefined()
})

test('a long press leads to a file’s details, which take no banned ending', async ({ app, page }) => {
  await openDisk(app)
  // No distance means no move event: the finger rests until the options show and for another 700
  // ms. Lifting it afterwards must not close them.
  await touch(app, '.apk', [0, 0], () =>
    expect(app.top.getByRole('dialog', { name: '操作选项' }))
      .toBeVisible()
      .then(() => page.waitForTimeout(700)),
  )
  await app.choose(/^编辑/)
  await expect(app.top.getByPlaceholder('文件名', { exact: true })).toHaveValue('批量工具箱-3.2.1')
  // Capital letters do not get a banned ending through.
  await app.top.getByLabel('后缀').fill('JSP')
  await app.choose('保存')
  await expect(page.getByText('禁止使用此类型后缀')).toBeVisible()
  // The spaces must be gone when it is stored, since the entry is looked up by its exact name.
  await app.top.getByLabel('后缀').fill(' xapk ')
  await app.top.getByLabel('下载码').fill('42')
  await app.choose('保存')
  await expect(row(app, '3.2.1.xapk')).toBeVisible()
  expect(entry(app, '批量工具箱-3.2.1.xapk')?.download_code).toBe('42')
})

test('a batch stops at an error page, and what is left can be moved', async ({ app, page }) => {
  await openDisk(app)
  await touch(app, '宣传素材', [-80, 10])
  await expect(app.top.getByText('已选 1 项')).toBeVisible()
  await app.tap('全选已加载')
  // Counts deletions only, because the increment is reached just for requests that name that
  // operation. The second one gets an error page.
  let deletions = 0
  await page.route('**/app/api/**', route =>
    route.request().postData()?.includes('netdisk_del') && ++deletions === 2
      ? route.fulfill({ status: 502, body: 'Bad Gateway' })
      : route.fallback(),
  )
  await app.tap('批量删除')
  await app.choose('确认删除')
  // Of nine entries one is deleted, one is uncertain and the other seven are not tried. Eight
  // therefore stay listed and chosen.
  await expect(page.getByText('根项成功 1，失败或结果待核实 1，未执行 7。网络异常已停止')).toBeVisible()
  await page.goBack()
  await expect(app.cards).toHaveCount(8)
  await expect(app.top.getByText('已选 8 项')).toBeVisible()

  // For half a second after a swipe, rows take no tap.
  await page.waitForTimeout(500)
  // A tap while choosing takes the folder out of the choice. Seven entries remain to be moved, and
  // the folder can now be their target.
  await row(app, '脚本与配置').click()
  await app.tap('批量移动')
  await expect(app.top.getByRole('radio')).toHaveText(['/', '/脚本与配置'])
  await app.top.getByRole('radio').last().click()
  await app.choose('移动')
  await expect(page.getByText('根项成功 7，失败 0，未执行 0。')).toBeVisible()
  await expect(app.cards).toHaveCount(1)
})

test('shares a folder with a code, shows a link that the browser would not copy, and closes the share', async ({
  app,
  page,
}) => {
  // Must come before the page opens, because an init script applies to pages loaded after it. Both
  // ways of copying are made to fail, so the link has to be shown as text.
  await page.addInitScript(() => {
    navigator.clipboard.writeText = () => Promise.reject(new Error('refused'))
    document.execCommand = () => false
  })
  await openDisk(app)
  await act(app, '脚本与配置', /^分享/)
  await app.top.getByLabel('提取码').fill('a')
  await app.choose('创建')
  await expect(page.getByText('提取码须为2-16位字母数字')).toBeVisible()
  await app.top.getByLabel('提取码').fill('a1')
  await app.choose('创建')
  const [address, code] = (await app.top.locator('.copy-address').innerText()).split('\n')
  expect(code).toBe('提取码：a1')
  // Asks the service directly, without the browser, so that what a visitor gets does not depend on
  // the signed-in page.
  const visit = async (query: string) => (await app.service.fetch(new Request(address + query))).text()
  expect(await visit('')).not.toContain('update.lua')
  expect(await visit('?code=a1')).toContain('update.lua')
  await page.goBack()
  await app.choose('关闭分享')
  await page.getByRole('dialog', { name: '关闭分享' }).getByRole('button', { name: '关闭分享' }).click()
  await expect(app.top.getByText('已关闭或过期')).toBeVisible()
  expect(await visit('?code=a1')).not.toContain('update.lua')
})

test('buys whole units, and after a lost reply shows the new figures as often as somebody checks them', async ({
  app,
  page,
}) => {
  await openDisk(app)
  await app.tap('购买空间')
  await app.top.getByRole('radio', { name: '自定义' }).click()
  // An amount between units is rounded up: 250 becomes 300 MB for 5.70.
  await app.top.getByLabel('购买容量').fill('250')
  app.service.faults.set('netdisk_buy_storage', { answer: 'lost', times: 1 })
  await app.choose('购买')
  await expect(page.getByRole('dialog', { name: '确认购买' })).toContainText(/300MB 存储空间.*5\.70 余额/)
  await app.choose('确认购买')
  await expect(app.top.getByRole('dialog')).toContainText('当前总空间800 MB')
  await app.top.getByLabel('购买容量').fill('99999')
  // Changes the balance behind the page's back after the first check. The figure shown next can be
  // right only if the second check fetches it again.
  app.service.world.accounts[0]!.rmb -= 100
  for (const answer of ['购买', '确认购买', '先去核对']) await app.choose(answer)
  await expect(app.top.getByRole('dialog')).toContainText('账户余额1279.80 元')
  // With 800 MB in use of a possible 4000 MB, 99999 is cut to the 3200 that can still be bought.
  await expect(app.top.getByLabel('购买容量')).toHaveValue('3200')
  for (const answer of ['购买', '确认购买', '仍要提交']) await app.choose(answer)
  await expect(page.getByRole('dialog', { name: '购买成功' })).toContainText(/\+3200 MB.*60\.80 余额.*4000 MB/)
  await app.choose('完成')
  // The purchase whose reply was lost counts as well: 300 and 3200 make 3500.
  expect(diskIn(app).extraMb).toBe(3500)
  await app.tap('购买空间')
  await expect(app.top.getByText('存储空间已达到上限，无法继续购买')).toBeVisible()
})

test('back closes no dialog that waits for its reply', async ({ app, page }) => {
  // Sets the failure and the hold before pressing the button, then goes back while the request
  // waits. The dialog has to outlast both the step back and the error; the callers check this by
  // using a field in it afterwards.
  async function backWhileWaiting(operation: string, button: string, waiting: string) {
    app.service.faults.set(operation, { answer: 'error page' })
    const release = await app.holdBack(operation)
    await app.choose(button)
    await expect(page.getByText(waiting)).toBeVisible()
    await page.goBack()
    release()
    await expect(page.getByText(waiting)).toBeHidden()
  }
  await openDisk(app)
  await act(app, 'config.json', /^编辑/)
  await app.top.getByLabel('文件描述').fill('新的描述')
  await backWhileWaiting('netdisk_edit', '保存', '保存中...')
  await expect(app.top.getByLabel('文件描述')).toHaveValue('新的描述')
  await app.choose('取消')

  await app.tap('购买空间')
  await app.choose('购买')
  await backWhileWaiting('netdisk_buy_storage', '确认购买', '购买中...')
  await app.top.getByRole('radio', { name: '自定义' }).click()
})

test('the statistics mark the period of the data that they show', async ({ app }) => {
  await openDisk(app)
  await app.tap('存储空间')
  const bars = app.top.locator('.disk-chart').first().getByRole('button')
  await expect(bars).toHaveCount(30)
  const week = app.top.getByRole('radiogroup', { name: '流量趋势' }).getByRole('radio', { name: '7天' })
  app.service.faults.set('netdisk_stats', { answer: 'error page', times: 1 })
  await week.click()
  await expect(app.top.getByText('数据未能更新')).toBeVisible()
  // The failed request leaves the data of 30 days on show, so the mark must not move to 7 days
  // until the second attempt brings the new data.
  await expect(week).not.toBeChecked()
  await week.click()
  await expect(bars).toHaveCount(7)
  await expect(week).toBeChecked()
  await app.top.getByRole('radio', { name: '按数量' }).click()
  await expect(app.top.locator('.disk-ring')).toHaveText('37个文件总数')
})

test('without a sign-in nothing is sent, and the sign-in page opens', async ({ app }) => {
  await app.open('/pages/netdisk/netdisk')
  await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')
  // Being sent to the sign-in page is not enough: a disk request made before the redirect would
  // show up here.
  expect(app.service.requests.filter(({ act }) => act.startsWith('netdisk'))).toEqual([])
})
