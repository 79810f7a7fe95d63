/*
 * Walks through the shop from the shelves to the purchase records, with failures at each stage. A
 * purchase counts only when its answer is sound; otherwise the app shows the newest record and
 * asks before a second try. The tests read the service's world and the sent requests to tell what
 * was bought from what is displayed. Stock and faults are changed between steps, so the order of
 * those lines matters.
 */
import { shelves } from '../../../service/shop/demo'
import { expect, test } from '../app'

const SHOP = '/pages/shop/shop'

test('buys coins with their bonus, and finds them in the records', async ({ app, page }) => {
  await app.openSignedIn(SHOP)
  await app.tap(/荣耀王冠头像框/)
  await expect(page.getByText('库存不足')).toBeVisible()
  expect(app.sent('app_shop_goods_list')).toHaveLength(1)

  await app.tap(/AI币 100 枚/)
  // A fraction is not kept: 3.7 followed by one step up ends at 4 pieces, which bring 2 more as a
  // gift and so 6 in all.
  await page.getByLabel('购买数量').fill('3.7')
  await app.choose('增加')
  await expect(page.getByText('本次赠送：2 件，实际到账 6 件')).toBeVisible()
  await app.choose('立即购买')
  await expect(page.getByRole('dialog', { name: '确认购买' })).toContainText('数量4 件不可提现余额¥40.00应付¥40.00')
  await app.choose('确认支付')
  // Only the 4 paid pieces are charged, at ¥10.00 each: 286.50 − 40.00 = 246.50.
  await expect(app.top.locator('.shop-purse')).toContainText('246.50')
  expect(app.service.world.accounts[0]?.ai_currency).toBe(688.6)

  await app.tap('购买记录')
  await expect(app.cards.first()).toContainText('买 4 赠 2 / 实际到账 6')
  await app.tap(/高级筛选/)
  await app.tap('未完成')
  await app.tap('重置筛选')
  await page.getByPlaceholder('商品名或订单号').fill('长'.repeat(60))
  await page.keyboard.press('Enter')
  await expect(page.getByText('未找到符合条件的记录')).toBeVisible()
  // The reset brings the status back to all, and the 60 characters typed are cut to 50 before they
  // are sent.
  expect(app.sent('app_shop_order_list').at(-1)).toMatchObject({ keyword: '长'.repeat(50), status: 'all', page: '1' })
})

test('after a lost reply the newest record is shown, and a second try asks first', async ({ app, page }) => {
  await app.openSignedIn(`${SHOP}?category=avatar_frame`)
  await expect(app.top.getByRole('button', { name: '头像框', exact: true })).toHaveAttribute('aria-pressed', 'true')
  app.service.faults.set('app_shop_buy', { answer: 'lost', times: 1 })
  await app.tap(/春日樱头像框/)
  // The stock changes after the goods were loaded. The 4 remaining further down can therefore come
  // only from fresh data: 5 less the one bought.
  shelves(app.service.world).find(({ name }) => name === '春日樱头像框')!.stock = 5
  await app.choose('立即购买')
  await app.choose('确认支付')
  await expect(page.getByText(/最近一笔购买记录：\s*春日樱头像框 ×1/)).toBeVisible()
  await expect(page.getByText('库存：剩余 4')).toBeAttached()
  // The first purchase did succeed, so this second confirmation leads to a question, and the count
  // of requests stays at one.
  await app.choose('确认支付')
  await app.choose('先去核对')
  expect(app.sent('app_shop_buy')).toHaveLength(1)
})

test('a failed shop is not an empty one, and who has signed out can only browse', async ({ app, page }) => {
  app.service.faults.set('app_shop_goods_list', { answer: 'error page', times: 1 })
  await app.openSignedIn(SHOP, { manual_logout: '1' })
  await expect(app.top.getByText('商品加载失败')).toBeVisible()
  // Neither a zero balance nor a message about an empty shop may stand in for data that failed to
  // load.
  await expect(app.top).not.toContainText(/0\.00|暂无/)
  await app.tap('重新加载')
  await app.tap('购买记录')
  await expect(page.getByText('需要登录')).toBeVisible()
  await app.choose('取消')
  await app.tap(/新人见面礼/)
  await app.choose('立即领取')
  await expect(page.getByText('请先登录')).toBeVisible()
  expect(app.sent('app_shop_goods_list').at(-1)?.token).toBe('')
})

test('a success under a failing HTTP status is no purchase that can be counted on', async ({ app, page }) => {
  await app.openSignedIn(SHOP)
  // The body claims success while the status is 500. Such an answer proves nothing, so the app has
  // to report that no result was received.
  await page.route('**/app/api/index.php', route =>
    route.request().postData()?.includes('app_shop_buy')
      ? route.fulfill({ status: 500, json: { code: 0, msg: '购买成功' } })
      : route.fallback(),
  )
  await app.tap(/春日樱头像框/)
  await app.choose('立即购买')
  await app.choose('确认支付')
  await expect(page.getByText('购买失败')).toBeVisible()
  await expect(page.getByText(/没有收到购买结果/)).toBeVisible()
})

test('the records turn pages, and stay when a page fails', async ({ app, page }) => {
  await app.openSignedIn(SHOP)
  await app.tap('购买记录')
  await expect(app.cards).toHaveCount(10)
  const newest = (await app.cards.first().textContent()) ?? ''
  // Page 2 fails once. The records of page 1 stay on screen, and the retry asks for page 2 again
  // and not for page 1, as the list of pages below shows.
  app.service.faults.set('app_shop_order_list', { answer: 'nothing', times: 1 })
  await app.choose('下一页')
  await expect(page.getByText('网络异常，请稍后重试')).toBeVisible()
  await expect(app.cards.first()).toHaveText(newest)
  await app.choose('重新加载')
  await expect(app.cards.first()).not.toHaveText(newest)
  await expect(app.cards.first()).toBeInViewport()
  expect(app.sent('app_shop_order_list').map(({ page }) => page)).toEqual(['1', '2', '2'])
})
