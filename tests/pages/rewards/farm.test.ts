/*
 * Plays the farm in the browser and checks the coins after each deed. The page's clock is replaced
 * where crops must ripen or time must pass, and the service's own state is changed beside it,
 * since the two keep time separately. The sums follow from a starting balance of 860 coins.
 */
import { farmStore } from '../../../service/rewards/farm-demo'
import { expect, test, type App } from '../app'
import { demoOf } from './demo'

/**
 * The space after the number keeps plot 1 from matching plot 10 as well.
 */
const plot = (app: App, number: number) => app.top.getByRole('button', { name: new RegExp(`^#${number} `) })
const coins = (app: App) => app.top.getByRole('listitem').filter({ hasText: /^\d+农场币$/ })

test('sows, waters and harvests; the countdown goes on while the phone sleeps', async ({ app, page }) => {
  await page.clock.install()
  await app.openSignedIn('/pages/farm/farm')
  await plot(app, 5).click()
  await expect(page.getByText('请先选择种子')).toBeVisible()
  await expect(app.top.getByRole('radiogroup', { name: '种子商店' })).toBeInViewport({ ratio: 0.99 })
  await app.top.getByRole('radio', { name: /西瓜/ }).click()
  await plot(app, 5).click()
  await expect(plot(app, 5)).toContainText('西瓜')
  await plot(app, 7).click()
  // Two melons were sown, on plots 5 and 7: 860 - 2 × 120 = 620. Watering one then costs 5.
  await expect(coins(app)).toHaveText('620农场币')
  await plot(app, 5).click()
  await app.choose('确定')
  await expect(coins(app)).toHaveText('615农场币')

  // Ripens the crops at the service, while the clock below moves only the page's countdown. The
  // harvest needs both.
  for (const plant of farmStore(app.service.world)[0]?.plots ?? []) if (plant) plant.ripeAt = 0
  await page.clock.fastForward('06:00')
  await expect(plot(app, 5)).toContainText('可收获')
  await plot(app, 5).click()
  // 615 and the 260 for the melon.
  await expect(coins(app)).toHaveText('875农场币')
  await app.tap('动态')
  await expect(app.top.getByText('收获了西瓜，获得 260 农场币')).toBeInViewport()
})

test('a purchase without a reply is offered again after the farm was seen, and asks first', async ({ app, page }) => {
  const before = demoOf(app).rmb
  await app.openSignedIn('/pages/farm/farm')
  await app.tap('兑换币')
  // The coins are bought but the reply is lost, and the first look at the farm afterwards fails
  // too, so the page cannot yet know the outcome.
  app.service.faults.set('farm_buy_coin', { answer: 'lost' }).set('farm_status', { answer: 'nothing', times: 1 })
  await page.getByPlaceholder('输入余额金额，1元=100币').fill('2')
  await page.keyboard.press('Enter')
  await expect.poll(() => app.sent('farm_status').length).toBe(2)
  // This tap fetches the farm instead of opening the dialog: 860 + 200 = 1060 coins.
  await app.tap('兑换币')
  await expect(coins(app)).toHaveText('1060农场币')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await app.tap('兑换币')
  // Written differently, but the same amount as before, so the page must ask before buying again.
  await page.getByPlaceholder('输入余额金额，1元=100币').fill('2.0')
  await page.keyboard.press('Enter')
  await app.choose('先去核对')
  expect(before - demoOf(app).rmb).toBe(200)
})

test('steals from a neighbour; the covered farm asks for nothing and shows the loot afterwards', async ({
  app,
  page,
}) => {
  await page.clock.install()
  await app.openSignedIn('/pages/farm/farm')
  await expect(coins(app)).toHaveText('860农场币')
  await app.tap('偷菜')
  await app.top.getByRole('searchbox').fill('20418')
  await app.tap('搜索')
  await expect(app.top.getByText('拜访', { exact: true })).toHaveCount(1)
  await page.clock.fastForward('06:00')
  await app.tap(/星河软件/)
  await plot(app, 4).click()
  await expect(page.getByText('这里偷不到')).toBeVisible()
  await plot(app, 1).click()
  await expect(plot(app, 1)).toContainText('可偷 · 剩 2')
  // Six minutes passed under other pages, and the farm still made no request beyond its first.
  expect(app.sent('farm_status')).toHaveLength(1)
  await app.tap('返回')
  await expect(app.top.getByRole('searchbox')).toBeVisible()
  await page.goBack()
  // The loot of 26 coins on top of 860.
  await expect(coins(app)).toHaveText('886农场币')
})
