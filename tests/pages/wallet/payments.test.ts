/*
 * Covers the ways money comes in and goes out as support: online recharge, recharge cards, and
 * sponsoring online or from the balance. Online orders are created through the page and paid
 * either in a separate tab or directly in the service's world with payOrder, after which the app
 * has to find out by asking. Lost replies are resolved from the balance or the records. Unpaid
 * orders are kept across restarts, separately for each account. Amounts in the world are whole
 * hundredths.
 */
import { orders, payOrder } from '../../../service/wallet/orders'
import { personOf } from '../../../service/wallet/people'
import { sponsorships } from '../../../service/wallet/sponsorships'
import { expect, test, type App } from '../app'

/**
 * Returning null is what window.open does when a browser blocks the popup. The script takes effect
 * at the next page load, so this has to be called before the app is opened.
 */
const blockTabs = ({ page }: App) => page.addInitScript(() => (window.open = () => null))
const unpaid = (app: App) => app.top.getByRole('region', { name: '待支付订单' })

test('a recharge is paid in a tab of its own', async ({ app, page, context }) => {
  // The payment page opens in a new tab, so the route covers the whole context. The handler passes
  // the method and the address, but no body, to the service and shows its HTML in the tab.
  await context.route('**/other/submit.php?*', async route => {
    const response = await app.service.fetch(new Request(route.request().url(), { method: route.request().method() }))
    await route.fulfill({ contentType: 'text/html', body: await response.text() })
  })
  await app.openSignedIn('/pages/recharge/recharge')
  await app.tap(/^¥\s?100$/)
  await app.top.getByRole('radio', { name: '微信支付' }).click()
  // The wait for the new page starts together with the tap; started afterwards, it could miss the
  // event.
  const [tab] = await Promise.all([context.waitForEvent('page'), app.tap('立即充值')])
  await expect(tab.getByText('在线充值 · 微信支付')).toBeVisible()
  await app.tap('查询支付结果')
  await expect(page.getByText('等待支付')).toHaveCount(2)

  await tab.getByRole('button', { name: '确认支付' }).click()
  await expect(tab.getByText('支付成功')).toBeVisible()
  // These two events imitate leaving the app and coming back, which makes it check the order
  // without another tap.
  await page.evaluate(() => ['pagehide', 'pageshow'].forEach(name => dispatchEvent(new Event(name))))
  await expect(page.getByText('充值成功，余额已到账')).toBeVisible()
  // A recharge of 100 adds 105.00 here: 286.50 becomes 391.50.
  await expect(app.top.locator('.recharge-balance')).toHaveText('¥391.50')
  await expect(unpaid(app)).toBeHidden()
})

test('an order outlives the app, for its own account; a late status leaves a newer one alone', async ({
  app,
  page,
}) => {
  const { world } = app.service
  await blockTabs(app)
  await app.openSignedIn('/pages/recharge/recharge')
  await app.tap(/^¥\s?10$/)
  await app.tap('立即充值')
  await expect(page.getByText('浏览器拦截了支付页面')).toBeVisible()
  await expect(unpaid(app)).toBeInViewport()

  // Pays the order for ¥10 behind the app's back, so that the held status reply will report a
  // success.
  orders(world).forEach(payOrder)
  const answer = await app.holdBack('app_recharge_status')
  await app.tap('查询支付结果')
  await app.tap(/^¥\s?30$/)
  await app.tap('立即充值')
  await expect(unpaid(app)).toContainText('¥ 30.00')
  answer()
  // The late answer credits its own order, 286.50 + 10.00, while the newer order for ¥30 has to
  // remain pending.
  await expect(app.top.locator('.recharge-balance')).toHaveText('¥296.50')
  await expect(unpaid(app)).toContainText('¥ 30.00')

  // Swaps the stored sign-in for another account's and reloads, leaving everything else in the
  // storage as it was. The values are written as JSON, so the token is stored with its quotes.
  async function restartAs(uid: number) {
    const stored = { user_token: world.signIn(personOf(world, uid)), user_uid: uid }
    await page.evaluate(
      stored => Object.entries(stored).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
      stored,
    )
    await page.reload()
  }
  await restartAs(10087)
  await expect(app.top.locator('.recharge-balance')).toHaveText('¥12.80')
  // The order is still stored but belongs to 10086, so it must not show here; the next restart
  // proves that it was not deleted.
  await expect(unpaid(app)).toBeHidden()
  await restartAs(10086)
  await expect(unpaid(app)).toContainText('¥ 30.00')
})

test('a recharge card is redeemed; after a lost reply the balance tells', async ({ app, page }) => {
  await app.openSignedIn('/pages/recharge/recharge')
  const code = page.getByLabel('充值卡密')
  await app.tap('兑换充值卡')
  await expect(code).toBeFocused()
  // The spaces around the code must not keep it from being redeemed.
  await code.fill(' NORV-DEMO-10 ')
  await code.press('Enter')
  await expect(app.top.locator('.recharge-balance')).toHaveText('¥296.50')
  await expect(code).toBeHidden()

  app.service.faults.set('app_recharge_card', { answer: 'lost' })
  await app.tap('兑换充值卡')
  await code.fill('NORV-DEMO-50')
  await app.choose('确认兑换')
  // 296.50 + 50.00 = 346.50: the card was redeemed although the reply was lost. The code stays in
  // the field because the app has no confirmed result.
  await expect(app.top.locator('.recharge-balance')).toHaveText('¥346.50')
  await expect(page.getByText('没有收到兑换结果')).toBeVisible()
  await expect(code).toHaveValue('NORV-DEMO-50')
})

test('sponsoring online and from the balance; a lost reply is not paid again unasked', async ({ app, page }) => {
  const { world, faults } = app.service
  await blockTabs(app)
  await app.openSignedIn('/pages/sponsor/sponsor')
  await app.tap(/^¥\s?6$/)
  await app.top.getByLabel('留言').fill(' 加油 ')
  await app.tap('立即赞助')
  await expect(unpaid(app)).toContainText('¥ 6.00')
  orders(world).forEach(payOrder)
  await app.tap('查询支付结果')
  await expect(app.cards.first()).toContainText(/赞助 ¥6\.00.*加油/)
  await expect(app.top.getByLabel('赞助金额')).toHaveValue('')

  await app.top.getByRole('radio', { name: '余额赞助' }).click()
  await app.tap('可提现余额')
  await app.tap(/^¥\s?18$/)
  faults.set('app_sponsor_submit', { answer: 'lost', times: 1 })
  await app.tap('立即赞助')
  await expect(app.top.getByText('共 6 笔')).toBeVisible()
  await app.tap('立即赞助')
  await app.choose('先去核对')
  // One payment of ¥18 from 1000.00 leaves 98 200 hundredths; a second one would have left 96 400.
  expect(personOf(world, 10086).rmb_tc).toBe(98_200)

  // A different amount does not lift the question: the doubt about the earlier payment still has
  // to be answered before ¥1 is sent.
  await app.tap(/^¥\s?1$/)
  await app.tap('立即赞助')
  await app.choose('仍要提交')
  await expect(page.getByText('赞助成功，感谢支持').last()).toBeVisible()
  await expect(app.top.getByText('可提现 ¥981.00')).toBeVisible()
})

test('sponsorship records grow past a failed page, each once, and begin anew when pulled down', async ({
  app,
  page,
}) => {
  const { world, faults } = app.service
  // Adds a record of ¥1.00 straight to the service, stamped with the current time, so that it
  // sorts as the newest.
  const give = (sponsor_no: string) =>
    sponsorships(world).push({ sponsor_no, sponsor: personOf(world, 10086), amount: 100, remark: '', time: Date.now() })
  for (let count = 0; count < 18; count++) give(`SP${count}`)
  await app.openSignedIn('/pages/sponsor/sponsor')
  await expect(app.cards).toHaveCount(10)

  faults.set('app_sponsor_info', { answer: 'nothing', times: 1 })
  await app.tap('加载更多')
  await expect(page.getByText('网络错误')).toBeVisible()
  // A new record at the top shifts the others by one, so page 2 begins with a record that page 1
  // already showed. Dropping that duplicate gives 10 + 9 = 19 cards.
  give('SP-meanwhile')
  await app.tap('加载更多')
  await expect(app.cards).toHaveCount(19)
  await app.tap('加载更多')
  // Page 3 adds the last 3. The new record belongs to page 1 and is not seen until the list starts
  // over.
  await expect(app.cards).toHaveCount(22)
  await expect(app.top.getByRole('button', { name: '加载更多' })).toBeHidden()

  await app.pullDown()
  await expect(app.cards).toHaveCount(10)
  await expect(app.cards.first()).toContainText('SP-meanwhile')
  // The failed page 2 is asked for again before page 3, and pulling down starts from page 1.
  expect(app.sent('app_sponsor_info').map(({ page }) => page)).toEqual(['1', '2', '2', '3', '1'])
})
