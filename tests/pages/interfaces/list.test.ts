/*
 * Exercises the list of an app's interfaces: opening, renewing, banning, deleting, filtering and
 * configuring them, singly and in bulk. Small helpers find an interface on the screen by name, or
 * in the service's store, so tests can compare what is shown with what is held. Much of it
 * concerns money and doubt: prices that are missing or late, and replies that are lost after the
 * service has done its work. In the faults, "nothing" leaves a request without an answer, while
 * "lost" carries the change out and drops the reply.
 */
import { interfaceStore } from '../../../service/interfaces'
import { CATALOGUE } from '../../../service/interfaces/catalogue'
import { newInterface } from '../../../service/interfaces/store'
import { expect, test, type App } from '../app'

const PAGE = '/pages/jklist/jklist?id=1'
const developer = (app: App) => app.service.world.accounts[0]!
/**
 * Returns the service's live record rather than a copy, so a test can change its config beforehand
 * and see later what a save did. The appid matches the id in PAGE.
 */
const stored = (app: App, name: string) =>
  interfaceStore(app.service.world).opened.find(item => item.appid === 1 && item.kind.name === name)
/**
 * Anchored to the start of the card's text, so a name mentioned further down in another card
 * doesn't match. The name goes into the pattern unescaped and must hold no special characters.
 */
const card = (app: App, name: string) => app.cards.filter({ hasText: new RegExp(`^${name}`) })
const press = (app: App, name: string, button: string | RegExp) =>
  card(app, name).getByRole('button', { name: button }).click()
const unfold = (app: App, name: string) => press(app, name, /接口ID/)
const offer = (app: App, name: string) => app.top.getByRole('listitem').filter({ hasText: name })
const tick = (app: App, name: string) => app.top.getByRole('checkbox', { name: `选择 ${name}` }).click()

test('opens an interface at the price shown, and none whose price is missing or too high', async ({ app, page }) => {
  const before = developer(app).rmb
  // The route reads this flag at each request, so flipping it later restores real prices without
  // removing the route.
  let priceless = true
  await page.route('**/app/api/index.php', route =>
    priceless && route.request().postData()?.includes('act=jk_price')
      ? route.fulfill({ json: { code: 0, data: { free: false } } })
      : route.fallback(),
  )
  await app.openSignedIn(PAGE)
  await expect(page).toHaveTitle('接口列表 - 影音助手 Pro')
  await offer(app, '云端函数').getByRole('button', { name: '开通' }).click()
  await expect(page.getByText('获取价格失败')).toBeVisible()

  priceless = false
  await offer(app, '云端函数').getByRole('button', { name: '开通' }).click()
  await expect(page.getByText('月费用：12.00元')).toBeVisible()
  await app.choose('确认')
  await expect(card(app, '云端函数')).toBeVisible()
  // Balances count hundredths: 12.00元 takes 1200 off.
  expect(developer(app).rmb).toBe(before - 1200)

  // 399 stands for 3.99元, which is less than this interface costs. The refusal must also leave
  // nothing opened.
  Object.assign(developer(app), { rmb: 399, rmb_tc: 0 })
  await offer(app, '远程变量').getByRole('button', { name: '开通' }).click()
  await app.choose('确认')
  await expect(page.getByText('余额不足，请先充值')).toBeVisible()
  expect(stored(app, '远程变量')).toBeUndefined()
})

test('opening many pays only for those that are named', async ({ app, page }) => {
  await app.openSignedIn(PAGE)
  await app.tap('批量开通')
  for (const name of ['远程变量', '云端函数', '积分扣除']) await tick(app, name)
  // Opens 云端函数 behind the page's back after it was ticked. The search below reloads the list, and
  // the choice must shrink from three to two, or the user would pay for an interface that the
  // question doesn't name.
  interfaceStore(app.service.world).opened.push(newInterface(1, 1, CATALOGUE[8]!))
  await app.top.getByRole('searchbox').press('Enter')
  await expect(app.top.getByText('已选 2 项')).toBeVisible()
  await app.tap('确认开通')
  await expect(page.getByText('确定开通以下 2 个接口？ 远程变量、积分扣除')).toBeVisible()
  await app.choose('确认')
  await expect(app.top.getByText('共 10 个接口')).toBeVisible()
  expect(app.sent('jk_batch_add')).toMatchObject([{ appid: '1', ids: '8,10' }])
})

test('a late price is not taken for another interface, and a missing one is asked for again', async ({ app, page }) => {
  await app.openSignedIn(PAGE)
  for (const name of ['应用配置', '卡密登录']) await unfold(app, name)
  // The promise runs its callback at once, so `release` is the real resolver before any request is
  // held. The empty function only gives the variable a value to start with.
  let release = () => {}
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route('**/app/api/index.php', async route => {
    // Compares the end of the body, so an id such as 10 isn't held back as well. It relies on
    // proid being the last field.
    if (route.request().postData()?.endsWith('proid=1')) await released
    await route.fallback()
  })
  await press(app, '应用配置', '续费')
  await press(app, '卡密登录', '续费')
  const sheet = page.getByRole('dialog', { name: '接口续费 - 卡密登录' })
  await expect(sheet).toBeVisible()
  // Listening starts before the release; otherwise the reply could finish unnoticed and the wait
  // would hang.
  const late = page.waitForEvent('requestfinished', request => request.postData()?.endsWith('proid=1') ?? false)
  release()
  await late
  await sheet.getByRole('radio', { name: '一个季度' }).click()
  // Checked after the late reply for 应用配置 has come in: the sheet must still show the prices of
  // 卡密登录.
  await expect(sheet.getByRole('radio')).toHaveText([/一个月\s*3.00元/, /一个季度\s*8.10元/, /一年\s*30.00元/])
  await app.choose('取消')

  // Two failures, one for opening the sheet and one for confirming. The periods then show without
  // prices, and no renewal may be sent while the price is unknown.
  app.service.faults.set('jk_price', { answer: 'nothing', times: 2 })
  await press(app, '卡密登录', '续费')
  await expect(sheet.getByRole('radio')).toHaveText(['一个月', '一个季度', '一年'])
  await sheet.getByRole('radio', { name: '一年' }).click()
  await app.choose('确认续费')
  await expect(page.getByText('获取价格失败')).toBeVisible()
  expect(app.sent('jk_xf')).toEqual([])

  const before = developer(app).rmb
  app.service.faults.set('jk_xf', { answer: 'lost', times: 1 })
  await app.choose('确认续费')
  await expect(page.getByText('续费「卡密登录」一年 费用：30.00元')).toBeVisible()
  // The first 确认 renews, but its reply is lost. The next attempt gets as far as a warning, and
  // 先去核对 backs out of it, so the balance falls by 3000 once, not twice.
  for (const answer of ['确认', '确认续费', '确认', '先去核对']) await app.choose(answer)
  expect(developer(app).rmb).toBe(before - 3000)
})

test('renews a free one without a question, and renews, bans and deletes many', async ({ app, page }) => {
  await app.openSignedIn(PAGE)
  await unfold(app, '应用配置')
  await press(app, '应用配置', '续费')
  await app.choose('确认续费')
  await expect(page.getByText('续费成功')).toBeVisible()

  await app.tap('批量')
  // Used afresh before each bulk action, which works only if the previous action has emptied the
  // choice: a tick that remained would be taken off by the click.
  const tickBoth = async () => {
    for (const name of ['卡密登录', '心跳验证']) await tick(app, name)
  }
  await tickBoth()
  await app.tap('批量操作')
  for (const answer of ['批量续费', '确认批量续费', '确认']) await app.choose(answer)
  await expect(page.getByText('已续费 2 个接口，共 8.00 元')).toBeVisible()
  await tickBoth()
  await app.tap('批量操作')
  for (const answer of ['批量封禁', '确认']) await app.choose(answer)
  await expect(card(app, '心跳验证')).toContainText('已封禁')
  await tickBoth()
  await app.tap('删除')
  await app.choose('确认')
  await expect(offer(app, '心跳验证')).toBeVisible()
})

test('a card shows what the service holds, and filters count once they are confirmed', async ({ app, page }) => {
  await app.openSignedIn(PAGE)
  await unfold(app, '卡密解绑')
  app.service.faults.set('jk_active', { answer: 'lost', times: 1 })
  await card(app, '卡密解绑').getByRole('switch').click()
  // The second list request is the page checking for itself what became of the change. The card
  // then shows the ban although no reply said so.
  await expect.poll(() => app.sent('jklist_get').length).toBe(2)
  await expect(card(app, '卡密解绑')).toContainText('已封禁')

  // When the reload is lost too, the second tap must not switch it back.
  app.service.faults.set('jk_active', { answer: 'lost', times: 1 })
  app.service.faults.set('jklist_get', { answer: 'nothing', times: 1 })
  const switched = app.sent('jk_active').length
  await card(app, '卡密解绑').getByRole('switch').click()
  await expect.poll(() => app.sent('jklist_get').length).toBe(3)
  // The state is unknown after the lost reload, so this tap only asks for the list. That is why
  // the count of switch requests grows by one over two taps.
  await card(app, '卡密解绑').getByRole('switch').click()
  await expect.poll(() => app.sent('jklist_get').length).toBe(4)
  await expect(card(app, '卡密解绑')).toContainText('已激活')
  expect(app.sent('jk_active')).toHaveLength(switched + 1)
  // Bans it again, so that the filter for 未激活 can find it below.
  await card(app, '卡密解绑').getByRole('switch').click()

  await press(app, '卡密解绑', /点击添加备注/)
  await page.getByPlaceholder('输入备注内容').fill('维护')
  await app.choose('保存')
  await expect(card(app, '卡密解绑')).toContainText('备注: 维护')

  await app.tap('高级筛选')
  await app.tap('精确')
  await app.tap(/^接口状态/)
  await app.choose('未激活')
  await expect(app.top.getByText('可开通接口')).toBeHidden()
  // Still four requests: choices in the open panel count only once 确定 is tapped.
  expect(app.sent('jklist_get')).toHaveLength(4)
  await app.top.getByRole('searchbox').fill('维护')
  await app.tap('确定')
  await expect(app.cards).toHaveCount(1)
  await app.tap('清除')
  await expect(app.cards).toHaveCount(2)
  // The token differs from one sign-in to the next, so it is taken out before the exact
  // comparison. 清除 has dropped the search text but kept the filters.
  const { token: _token, ...fields } = app.sent('jklist_get').at(-1)!
  expect(fields).toEqual({ appid: '1', page: '1', limit: '20', use: '1', type: '0', method: '0' })
})

test("an interface's own protection opens only with its real settings, and keeps the keys it hides", async ({
  app,
  page,
}) => {
  const item = stored(app, '卡密登录')!
  // Gives the interface a key that belongs to another type of encryption, to see whether switching
  // the type destroys it.
  Object.assign(item.config, { mi_state: 'y', mi_type: 1, rc4_key: 'old-key', mi_time: '0' })
  await app.openSignedIn(PAGE)
  await unfold(app, '卡密登录')
  // Without the real settings the dialog must stay shut: a form filled with defaults could
  // overwrite them on saving.
  app.service.faults.set('jk_config_get', { answer: 'nothing', times: 1 })
  await press(app, '卡密登录', '独立配置')
  await expect(page.getByText('网络错误')).toBeVisible()
  await expect(page.getByRole('dialog', { name: '独立配置' })).toBeHidden()

  await press(app, '卡密登录', '独立配置')
  for (const answer of [/^加密类型/, 'AES-256-CBC加密(独立IV)', '生成', '保存']) await app.choose(answer)
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(item.config).toMatchObject({ mi_type: 6, rc4_key: 'old-key', mi_time: '0' })
  // AES-256 needs 32 bytes of key and 16 of IV, one per character here. The generated text also
  // avoids the listed letters and digits.
  expect(`${item.config.aes_key} ${item.config.aes_iv}`).toMatch(/^[^ILOUVgloquv019]{32} [^ILOUVgloquv019]{16}$/)
})
