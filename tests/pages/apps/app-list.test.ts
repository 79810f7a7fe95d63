import { expect, test } from '../app'
import { card, expectToast, LIST, pick, sheet, stored, tapOn } from './words'

test('finds an application, shows and copies its key, switches it, and leaves one alone that is being transferred', async ({
  app,
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await app.openSignedIn(LIST)
  const { appkey } = stored(app, 1)
  const appkeyRow = card(app, '影音助手 Pro').getByRole('group', { name: 'APPKEY' })
  await expect(appkeyRow).toContainText('****')
  await appkeyRow.getByRole('button', { name: '复制' }).click()
  await expectToast(app, 'APPKEY复制成功')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(appkey)
  await appkeyRow.getByRole('button', { name: '查看' }).click()

  await card(app, '桌面便签').getByRole('switch', { name: '运行状态' }).click()
  await expectToast(app, '应用延迟转让中，暂时不可操作')
  expect(app.sent('app_toggle')).toEqual([])

  await app.top.getByRole('searchbox').fill('影音助手 pro')
  await app.tap('高级筛选')
  await app.tap('精确')
  await app.tap('确定')
  await expect(app.cards).toHaveCount(1)
  expect(app.sent('app_list').at(-1)).toMatchObject({ search_method: '2', pagesize: '5' })
  await expect(appkeyRow).toContainText(appkey)

  // The switch shows what the service has, also when its reply was lost.
  const running = app.cards.getByRole('switch', { name: '运行状态' })
  await running.click()
  await expect(running).not.toBeChecked()
  app.service.faults.set('app_toggle', { answer: 'lost', times: 1 })
  await running.click()
  await expect(running).toBeChecked()
  expect(app.sent('app_toggle')).toHaveLength(2)

  // When the reload is lost too, the second tap must not switch it back.
  app.service.faults.set('app_toggle', { answer: 'lost', times: 1 })
  app.service.faults.set('app_list', { answer: 'nothing', times: 1 })
  const loads = app.sent('app_list').length
  await running.click()
  await expect.poll(() => app.sent('app_list').length).toBe(loads + 1)
  await running.click()
  await expect(running).not.toBeChecked()
  expect(app.sent('app_toggle')).toHaveLength(3)
})

test('deleting leaves no empty page and no application out of reach; a batch counts its failures', async ({ app }) => {
  await app.openSignedIn(LIST)
  await app.tap('下一页')
  await tapOn(app, '新项目', '删除')
  await app.choose('确认删除')
  await expect(app.cards).toHaveCount(5)
  await expect(app.top.getByText('共 5 个应用')).toBeVisible()

  await app.tap('批量')
  await app.tap('运行关闭')
  await expectToast(app, '请先选择应用')
  await app.top.getByRole('checkbox', { name: '全选' }).click()
  await app.tap('运行关闭')
  await expectToast(app, '操作完成，1 个失败')
  await expect(app.top.getByRole('switch', { name: '运行状态', checked: true })).toHaveCount(1)

  await app.top.locator('.app-page-bottom').getByRole('button', { name: '删除' }).click()
  await expect(sheet(app, '批量删除')).toContainText('（影音助手 Pro、批量工具箱、云剪辑大师 等 5 个应用）')
  await app.choose('确认删除')
  await expectToast(app, '删除完成，1 个失败')
  await expect(app.cards).toHaveText([/桌面便签/])
  await expect(app.top.getByText(/已选/)).toBeHidden()
  await app.tap('退出批量')
  await expect(app.top.getByRole('checkbox')).toHaveCount(0)
})

test('an application from the next page moves up when that page is gone', async ({ app }) => {
  await app.openSignedIn(LIST)
  await tapOn(app, '批量工具箱', '删除')
  await app.choose('确认删除')
  await expect(card(app, '新项目')).toBeAttached()
})

test('adds an application with an uploaded icon, and never twice by accident', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await app.tap('添加应用')
  await app.choose('添加')
  await expectToast(app, '请输入应用名称')
  await page.getByRole('textbox', { name: '应用名称' }).fill('图床')
  await app.choose('上传')
  const chooser = page.waitForEvent('filechooser')
  await app.choose('从相册选择')
  await (await chooser).setFiles({ name: '图标.png', mimeType: 'image/png', buffer: Buffer.from('no picture') })
  await expect(page.getByLabel('应用图标')).toHaveValue(/^files\//)

  app.service.faults.set('app_add', { answer: 'lost', times: 1 })
  await app.choose('添加')
  await expect(card(app, '图床').locator('img')).toHaveAttribute('src', '/static/res/nop.png')
  await app.choose('添加')
  await app.choose('先去核对')
  expect(app.sent('app_add')).toMatchObject([{ name: '图床', version: '1.0', switchauth: 'n', active: 'y' }])
})

test('a note or an edit brings back nothing that was changed elsewhere', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await tapOn(app, '影音助手 Pro', /^备注/)
  Object.assign(stored(app, 1), { active: false, appgg: '维护中' })
  await sheet(app, '编辑备注').getByRole('textbox').fill('')
  app.service.faults.set('app_list', { answer: 'nothing', times: 1 })
  await app.choose('保存')
  await expectToast(app, '网络错误')
  expect(app.sent('app_edit')).toEqual([])
  await app.choose('保存')
  await expect(card(app, '影音助手 Pro')).toContainText('暂无备注')
  expect(stored(app, 1)).toMatchObject({ note: '', active: false, appgg: '维护中' })

  await tapOn(app, '影音助手 Pro', '编辑')
  stored(app, 1).note = '别处写的'
  await page.getByRole('textbox', { name: '应用名称' }).fill('影音助手 Max')
  await pick(app, '应用模板', '自定义DIY模板')
  await sheet(app, '编辑应用').getByLabel('DIY模板').fill('<b>欢迎</b>')
  await app.choose('保存')
  await expect(card(app, '影音助手 Max')).toContainText('自定义DIY模板')
  expect(stored(app, 1)).toMatchObject({
    note: '别处写的',
    active: false,
    diy_template: '<b>欢迎</b>',
    trial_kami: '30',
  })
})
