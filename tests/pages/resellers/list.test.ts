import { inviteCodeOf, resellerStore } from '../../../service/resellers/store'
import { expect, test } from '../app'
import { resellerOf, unfold } from './agent'

const LIST = '/pages/agent-list/agent-list'

test('adds a reseller before the applications have come, limits him, and pays for his level', async ({ app, page }) => {
  app.service.faults.set('app_list', { answer: 'nothing', times: 1 })
  await app.openSignedIn(LIST)
  await app.tap('添加代理')
  await expect(page.getByText('当前可用：12 代理额度')).toBeVisible()
  const drawn = await page.getByLabel('密码', { exact: true }).inputValue()
  expect(drawn).toMatch(/^\d{6}$/)
  await page.getByLabel('用户名').fill('agent')
  await page.getByLabel('QQ', { exact: true }).fill('123456')
  await page.getByRole('radio', { name: '代理商' }).click()
  await expect(page.getByRole('button', { name: /^归属应用/ })).toContainText('影音助手 Pro')

  await app.choose(/^限制应用/)
  await page.getByRole('checkbox', { name: /云剪辑大师/ }).click()
  await page.getByPlaceholder('搜索应用名称或ID').fill('PRO')
  await app.choose('全选过滤')
  await app.choose('确定')
  await expect(page.getByText('云剪辑大师, 影音助手 Pro')).toBeVisible()

  // A refusal costs nothing of what was typed.
  await app.choose('保存')
  await expect(page.getByText('该用户名已存在')).toBeVisible()
  await page.getByLabel('用户名').fill('xiaoli')
  await app.choose('保存')
  await expect(app.cards).toHaveCount(5)
  expect(resellerOf(app, 'xiaoli')).toMatchObject({ pass: drawn, power: 7, proid: 1, permission: '3,1' })
  await app.tap('添加代理')
  await expect(page.getByText('当前可用：10 代理额度')).toBeVisible()
})

test('asks for the applications again after an error page, and adds nobody without them', async ({ app, page }) => {
  app.service.faults.set('app_list', { answer: 'error page' })
  await app.openSignedIn(LIST)
  await app.tap('添加代理')
  await expect(page.getByText('应用列表加载失败，请重试')).toBeVisible()
  await page.getByLabel('用户名').fill('xiaoli')
  await page.getByLabel('QQ', { exact: true }).fill('123456')
  await app.choose('保存')
  await expect.poll(() => app.sent('app_list').length).toBe(3)
  app.service.faults.clear()
  await app.choose('保存')
  await expect(app.cards).toHaveCount(5)
  expect(app.sent('app_agent_add')).toMatchObject([{ proid: '1' }])
})

test('a second edit starts from what the first one saved', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await unfold(app, 'starsoft')
  await app.tap('编辑资料')
  await page.getByRole('radio', { name: '普通' }).click()
  app.service.faults.set('app_agent_list', { answer: 'nothing', times: 1 })
  await app.choose('保存')
  await expect(app.cards.filter({ hasText: 'starsoft' })).toContainText('普通代理')
  await app.tap('编辑资料')
  await expect(page.getByRole('radio', { name: '普通' })).toBeChecked()

  // After a lost reply the open form counts the quota from the level that he has now.
  await page.getByRole('radio', { name: '代理商' }).click()
  await expect(page.getByText('升级补 1 个额度')).toBeVisible()
  app.service.faults.set('app_agent_edit', { answer: 'lost' })
  await app.choose('保存')
  await expect(page.getByText('等级未变更')).toBeVisible()

  // When the reload is lost too, the next edit asks for his level first, and doesn't open without it.
  const loads = () => app.sent('app_agent_list').length
  const before = loads()
  await page.getByRole('radio', { name: '超管' }).click()
  app.service.faults.set('app_agent_list', { answer: 'nothing', times: 2 })
  await app.choose('保存')
  await expect.poll(loads).toBe(before + 1)
  await app.choose('取消')
  await app.tap('编辑资料')
  await expect.poll(loads).toBe(before + 2)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await app.tap('编辑资料')
  await expect(page.getByRole('radio', { name: '超管' })).toBeChecked()
})

test('edits, bans, gives a new password to and deletes a reseller', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await unfold(app, 'starsoft')
  await app.tap('编辑资料')
  await page.getByRole('radio', { name: '普通' }).click()
  await expect(page.getByText('降级退 3 个额度')).toBeVisible()
  await page.getByLabel('月卡').fill('18.5')
  await app.choose('保存')
  await expect(app.cards.filter({ hasText: 'starsoft' })).toContainText('普通代理')
  expect(resellerOf(app, 'starsoft')).toMatchObject({ pass: 'agent1234', price_month: '18.5', price_year: '128.00' })
  expect(app.service.world.accounts[0]?.daili).toBe(15)

  await app.tap('封禁账号')
  await app.choose('确认')
  await expect(app.top.getByRole('button', { name: '激活账号' })).toBeVisible()

  await app.tap('重置密码')
  await page.getByPlaceholder('请输入新密码').fill('12345 ')
  await app.choose('确定')
  await expect.poll(() => resellerOf(app, 'starsoft').pass).toBe('12345 ')

  // Without a reply the list itself tells that he is gone.
  app.service.faults.set('app_agent_delete', { answer: 'lost' })
  await app.tap('删除代理')
  await app.choose('确认')
  await expect(app.cards).toHaveCount(3)
})

test('moves money only as it was meant, and not again before a lost reply is cleared up', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await unfold(app, 'UID 20001')
  await app.tap(/^代理余额/)
  const sheet = page.getByRole('dialog', { name: '余额管理' })
  await page.getByLabel('操作金额').fill('1,000')
  await app.choose('确认充值加款')
  await expect(page.getByText('请输入有效金额')).toBeVisible()

  app.service.faults.set('app_agent_recharge', { answer: 'lost', times: 1 })
  app.service.faults.set('app_agent_list', { answer: 'nothing', times: 1 })
  await page.getByLabel('操作金额').fill('10.50')
  await app.choose('确认充值加款')
  await expect(page.getByText('确定要为该代理充值 ¥10.5 吗？')).toBeVisible()
  await app.choose('确认')
  await expect(sheet.getByRole('alert')).toContainText('可能已经生效')
  await expect(sheet.getByRole('button', { name: '确认充值加款' })).toBeHidden()
  await app.choose('重新加载余额')
  await expect(sheet).toContainText('879.00')

  await app.choose(/^当前余额/)
  await expect(page.getByLabel('目标余额')).toHaveValue('879.00')
  await page.getByLabel('目标余额').fill('0')
  for (const answer of ['确认修改', '确认', '先去核对']) await app.choose(answer)
  await expect(page.getByLabel('目标余额')).toHaveValue('0')
  for (const answer of ['确认修改', '确认', '仍要提交']) await app.choose(answer)
  await expect(app.top.getByRole('button', { name: /^代理余额/ })).toContainText('¥0.00')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(app.sent('app_agent_recharge')).toMatchObject([
    { actdo: '0', rmb: '10.5' },
    { actdo: '2', rmb: '0' },
  ])
  expect(app.service.world.accounts[0]?.rmb).toBe(28_650 + 86_850)
})

test('a refused list is a failure, and offers no invite link without its code', async ({ app, page }) => {
  app.service.faults.set('app_agent_list', { answer: 'signed out', times: 1 })
  await app.openSignedIn(`${LIST}?id=2&appid=1`)
  await expect(app.top.getByText('加载失败')).toBeVisible()
  await app.tap('添加代理')
  await expect(page.getByText('暂未获取到邀请码')).toBeVisible()
  await app.choose('取消')
  await app.tap('重新加载')
  await expect(app.cards).toHaveCount(3)
  await app.tap('添加代理')
  await expect(page.getByRole('button', { name: /\/agent\/reg\.php\?invitecode=\w+$/ })).toBeVisible()
})

test('the copied invite link leads to the registration, with the code filled in', async ({ app, page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await app.openSignedIn(LIST)
  await app.tap('添加代理')
  await app.choose(/^邀请注册地址/)
  await expect(page.getByText('已复制邀请链接')).toBeVisible()
  const link = await page.evaluate(() => navigator.clipboard.readText())
  const { headers } = await app.service.fetch(new Request(link))
  await page.goto(`/?invited${headers.get('Location')?.slice(1)}`)
  await expect(app.top.getByLabel('邀请码')).toHaveValue(inviteCodeOf(app.service.world.accounts[0]!))
})

test('the settings show no form before they have come, and are saved whole', async ({ app, page }) => {
  app.service.faults.set('app_agent_global_config_get', { answer: 'error page', times: 1 })
  await app.openSignedIn(LIST)
  await app.tap('代理配置')
  await expect(app.top.getByText('配置加载失败', { exact: true })).toBeVisible()
  await expect(app.top.getByRole('button', { name: '保存配置' })).toBeHidden()
  await app.tap('重新加载')
  await app.top.getByLabel('QQ群链接').fill('qun.norv.test')
  await app.tap('保存配置')
  await expect(page.getByText('QQ群链接需以 http 或 https 开头')).toBeVisible()
  await app.top.getByLabel('QQ群链接').fill(' https://qun.norv.test ')
  await app.top.getByRole('switch', { name: '在线充值' }).click()
  await app.tap('保存配置')
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(resellerStore(app.service.world).configs.get(10086)).toMatchObject({
    communication: 'https://qun.norv.test',
    agent_recharge_open: 0,
    mi_state: 1,
    zsprice: '388.00',
  })
})
