/*
 * Follows a new account through the app as one long story: registration, empty lists, a first app,
 * five card keys, a top-up and a purchase, with the sums checked at the end. The steps build on
 * each other, so their order matters: keys need the app, and the purchase needs the money. A
 * second test checks that a gift stays back on the sign-in page and is counted once it has been
 * accepted.
 */
import { noticesOf } from '../../../service/notices'
import { gifts } from '../../../service/notices/demo'
import { expectRoute, fill } from '../accounts/phone'
import { expect, test, type App } from '../app'

const tab = (app: App, name: string) =>
  app.top.locator('.custom-tab-bar').getByRole('button', { name, exact: true }).click()

/** Opens an entry of the more tab, and comes back with the browser's button. */
async function visit(app: App, entry: string, use: () => Promise<unknown>) {
  await app.tap(new RegExp(`^${entry}`))
  // Waits until the entry's page is on top, so that `use` doesn't look at the more tab by mistake.
  await expect(app.top).not.toHaveAttribute('data-route', 'pages/more/more')
  await use()
  // An open dialog would take the back for itself, and the page would stay.
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  await app.page.goBack()
  await expectRoute(app, 'pages/more/more')
}

test('a newcomer goes from the first start to his first keys, and the personal centre adds it all up', async ({
  app,
  page,
}) => {
  test.slow()
  const problems: string[] = []
  page.on('pageerror', error => problems.push(error.message))
  // A minute of splash leaves the test time to see the countdown and skip it, before it runs out
  // by itself.
  app.service.world.config.splash = { duration: 60 }
  await app.open()
  // Two digits: the configuration has come, and with it the announcement.
  await app.tap(/^\d\ds \| 跳过/)
  await app.choose('查看完毕')
  await app.tap(/我是开发者/)
  await app.tap(/去注册/)
  await expectRoute(app, 'pages/register/register')
  await fill(app, { 账号: 'newcomer', 密码: 'secret12', QQ: '123456789', 邮箱: 'new@norv.test' })
  await app.tap('获取')
  await expect(app.top.getByLabel('验证码')).toBeFocused()
  await fill(app, { 验证码: '123456' })
  await app.top.getByRole('checkbox').click()
  await app.tap('注册')
  await expectRoute(app, 'pages/mine/mine')
  await tab(app, '更多')

  // These lists must be visited before anything is created. Later steps fill the first of them,
  // 卡密管理.
  const nothingYet = {
    卡密管理: '暂无卡密',
    直链网盘: '暂无文件',
    我的工单: '暂无工单',
    用户管理: '暂无终端用户',
    变量管理: '暂无变量',
    云端函数: '暂无云端函数',
  }
  for (const [entry, text] of Object.entries(nothingYet))
    await visit(app, entry, () => expect(app.top).toContainText(text))

  await visit(app, '应用管理', async () => {
    await app.tap('添加应用')
    await page.getByRole('textbox', { name: '应用名称' }).fill('新手工具')
    await app.choose('添加')
    await expect(app.cards).toHaveCount(1)
  })
  await visit(app, '卡密管理', async () => {
    await expect(app.top).toContainText('新手工具')
    await app.tap('添加卡密')
    await page.getByLabel('生成数量').fill('5')
    await app.choose('生成')
    // 取消 only closes the report of success; the five keys exist already, as the count after it
    // shows.
    await page.getByRole('dialog', { name: '生成成功' }).getByRole('button', { name: '取消' }).click()
    await expect(app.cards).toHaveCount(5)
  })
  await visit(app, '在线充值', async () => {
    await app.tap('兑换充值卡')
    await page.getByRole('textbox', { name: '充值卡密' }).fill('NORV-DEMO-50')
    await app.choose('确认兑换')
    await expect(app.top.locator('.recharge-balance')).toHaveText('¥50.00')
  })
  await visit(app, '小卖铺', async () => {
    await app.tap(/AI币 100 枚/)
    await app.choose('立即购买')
    await app.choose('确认支付')
    await expect(app.top.locator('.shop-purse')).toContainText('40.00')
  })

  await tab(app, '我的')
  // The figures follow from the visits: 50.00 from the recharge card less 10.00 for the coins
  // leaves 40.00, and the five keys have brought the quota from 200 down to 195.
  for (const text of [/账户余额\s*¥\s*40\.00/, /AI币\s*100\.00/, /卡密额度\s*195/, '共 1 个应用', '共 5 个卡密'])
    await expect(app.top).toContainText(text)
  expect(problems).toEqual([])
})

test('a gift waits until the sign-in is passed, and then shows in the figures below it', async ({ app, page }) => {
  const { world } = app.service
  const account = world.accounts[0]!
  // The gift is granted before the app opens, so it is waiting from the very first question on.
  noticesOf(world).grant(
    account,
    gifts.find(({ gift_type }) => gift_type === 'kami'),
  )
  await app.openSignedIn('/pages/login/login')
  // The second round of asking shows that the first has had its time.
  await expect.poll(() => app.sent('app_admin_gift_receipts').length, { timeout: 20_000 }).toBeGreaterThan(1)
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await fill(app, { 账号: account.user, 密码: account.pass })
  await app.top.getByRole('checkbox').check()
  await app.tap('登录')
  // The quota still reads 5000 while the gift's dialog is open. Accepting it adds 500, and the
  // page below must show 5500 without being opened again.
  await expect(app.top).toContainText(/卡密额度\s*5000/)
  await app.choose('确认签收')
  await app.choose('我知道了')
  await expect(app.top).toContainText(/卡密额度\s*5500/)
})
