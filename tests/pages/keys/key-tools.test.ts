/*
 * Plays a signed-in user on the private-data, recycle and device pages, and checks both what the
 * page shows and what the service was sent. Faults spoil a chosen reply, holding back keeps a
 * request waiting until it is released, and the key store is read directly to follow a key after
 * it leaves the screen. The steps within a test build on each other, so the expected counts hold
 * only in this order.
 */
import { cardKeyStore } from '../../../service/card-keys'
import { expect, test } from '../app'

test('a template is edited only once its texts are there', async ({ app, page }) => {
  await app.openSignedIn('/pages/kami/private-data')
  // The fault is spent after one request, so the first load fails and the reload further down
  // succeeds.
  app.service.faults.set('kami_private_data_detail', { answer: 'nothing', times: 1 })
  await app.cards.filter({ hasText: '高清线路' }).getByRole('button', { name: /^预览/ }).click()
  const sheet = page.getByRole('dialog', { name: '编辑私有数据' })
  await expect(sheet.getByText('加载失败')).toBeVisible()
  await expect(sheet.getByRole('button', { name: '保存' })).toHaveCount(0)
  await app.choose('重新加载')
  await expect(sheet.getByRole('checkbox', { name: '合作商' })).toBeChecked()
  await expect(sheet.getByRole('textbox', { name: '数据项 1' })).toHaveAttribute('autocorrect', 'off')
  await sheet.getByRole('switch').click()
  await app.choose('+ 添加')
  await app.choose('保存')
  await expect(app.cards.filter({ hasText: '高清线路' })).toContainText('不支持代理')
  // The level 合作商 was ticked, yet agent_levels goes out empty because the switch turned agents
  // off. The item added and left blank is not sent either: private_data holds just the two texts.
  expect(app.sent('kami_private_data_edit')).toMatchObject([
    { id: '1', agent_support: '0', agent_levels: '', private_data: '["https://cdn.norv.test/hd","线路1"]' },
  ])
})

test('adds a template, and works on the chosen ones', async ({ app, page }) => {
  await app.openSignedIn('/pages/kami/private-data')
  await app.tap('添加私有数据')
  await app.choose(/^归属应用/)
  await app.choose('批量工具箱')
  await expect(page.getByRole('dialog').getByRole('button', { name: '归属应用 批量工具箱' })).toBeVisible()
  await page.getByRole('textbox', { name: '标题' }).fill(' 新模板 ')
  await app.choose('保存')
  await expect(page.getByText('请至少输入一条私有数据')).toBeVisible()
  await page.getByRole('textbox', { name: '数据项 1' }).fill('内容')
  await app.choose('保存')
  await expect(app.cards).toHaveCount(4)

  await app.tap('批量')
  await app.top.getByRole('checkbox', { name: '全选' }).click()
  await app.tap('启用代理')
  await expect(app.cards.getByText('支持代理', { exact: true })).toHaveCount(4)
  // Three of the four cards must survive the deletion, so the earlier choice of all four has to be
  // gone by now. If it still stood, this click would take the new template out of the choice
  // instead of picking it.
  await app.top.getByRole('checkbox', { name: '选择 新模板' }).click()
  await app.top.locator('.batch').getByRole('button', { name: '删除' }).click()
  await app.choose('确认删除')
  await expect(app.cards).toHaveCount(3)
})

test('the bin gives a key back, and emptying it names all that will go, whatever is searched for', async ({
  app,
  page,
}) => {
  const store = cardKeyStore(app.service.world)
  // Read before the restore, which takes this entry out of the deleted list.
  const newest = store.deleted[0]?.kami
  await app.openSignedIn('/pages/kami/recycle')
  await app.cards.first().getByRole('button', { name: '恢复' }).click()
  await expect(app.top.getByText('回收站共 12 条')).toBeVisible()
  expect(store.keys.some(key => key.kami === newest)).toBe(true)
  await app.tap('清理过期')
  await app.choose('确认清理')
  await expect(app.top.getByText('回收站共 10 条')).toBeVisible()

  // The search matches nothing, but emptying still concerns the whole bin: 12 keys less the 2
  // expired ones makes the 10 that the question must name.
  await app.top.getByRole('searchbox').fill('没有这个')
  await app.top.getByRole('searchbox').press('Enter')
  await expect(app.top.getByText('没有找到相关卡密')).toBeVisible()
  await app.tap('清空回收站')
  await app.choose('继续清空')
  await expect(page.getByText('永久删除回收站中的 10 条卡密，此操作不可恢复。')).toBeVisible()
  // Without the hold the reply could arrive before the waiting text is looked for.
  const release = await app.holdBack('kami_recycle_clear')
  await app.slide()
  await expect(page.getByText('删除中...')).toBeVisible()
  release()
  await expect.poll(() => store.deleted).toEqual([])
  expect(app.sent('kami_recycle_clear')).toMatchObject([{ danger_ticket: '' }])
})

test('bans an IP range, never for good by a slip; prolongs and lifts bans', async ({ app, page }) => {
  // The wait starts before the page opens, because the request may leave while it loads. Address
  // and body are joined so that the action is found in either, and the method is then checked
  // separately.
  const appList = page.waitForRequest(request => `${request.url()}${request.postData()}`.includes('act=app_list'))
  await app.openSignedIn('/pages/kami/device')
  expect((await appList).method()).toBe('POST')
  await app.tap('添加设备')
  await app.choose(/^选择应用/)
  await app.choose('全局应用')
  await expect(page.getByRole('button', { name: '选择应用 全局应用' })).toBeVisible()
  await page.getByRole('radio', { name: 'IP段拉黑' }).click()
  await page.getByRole('textbox', { name: 'IP地址' }).fill('10.1.2.3')
  // Blank, half an hour and 0.1 hours written as an exponent are each refused.
  for (const hours of ['', '0.5', '1e-1']) {
    await page.getByRole('textbox', { name: '封禁时长' }).fill(hours)
    await app.choose('添加')
    await expect(page.getByText('请输入有效的封禁时长').first()).toBeVisible()
  }
  await page.getByRole('textbox', { name: '封禁时长' }).fill('12')
  await app.choose('添加')
  const card = app.cards.filter({ hasText: '10.1.2.*' })
  await expect(card).toContainText('12小时')
  // The array must match in length too, so the three refused attempts sent nothing.
  expect(app.sent('kami_device_add')).toMatchObject([{ appid: '0', ban_type: 'ip', device_code: '' }])

  await card.getByRole('button', { name: '加时' }).click()
  await page.getByPlaceholder('增加小时数').fill('0.5')
  await app.choose('确定')
  await expect(page.getByText('请输入有效的小时数')).toBeVisible()
  await page.getByPlaceholder('增加小时数').fill('24')
  await app.choose('确定')
  await expect(page.getByText('确定为该设备增加 24小时 吗？')).toBeVisible()
  await page.getByRole('dialog', { name: '确认加时' }).getByRole('button', { name: '确定' }).click()
  // The ban of 12 hours plus 24 gives 36; the refused 0.5 added nothing.
  await expect(card).toContainText('36小时')

  await app.tap('全选')
  await app.tap('批量操作')
  await app.choose('批量解封')
  await app.choose('确定')
  await expect(app.cards.getByText('已解封')).toHaveCount(5)
  await expect(app.top.getByRole('checkbox')).toHaveCount(0)
})
