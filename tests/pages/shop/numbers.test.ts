/*
 * Takes special numbers through buying, wearing, selling back, quoting and renewing, mostly from
 * the mall page. The tests pair each action on screen with the requests sent or the balance left
 * in the service's world. Replies that are late, lost or refuse the sign-in show that a quote
 * stays tied to its number and that a purchase is not repeated unasked. The mall shows a starting
 * balance of ¥1286.50.
 */
import { expect, test } from '../app'

const MALL = '/pages/lianghao/mall'

test('a number that is bought is worn, and can be taken off and sold back', async ({ app, page }) => {
  await app.openSignedIn('/pages/mine/mine')
  await app.tap('UID: 10086')
  await app.tap('去商城')
  await app.tap(/5201314/)
  // Both clicks happen in one script, leaving no time for the page to redraw between them. A
  // disabled button would come too late, so the second click has to be stopped by the handler
  // itself.
  await page.getByRole('button', { name: '确认购买' }).evaluate((button: HTMLElement) => {
    button.click()
    button.click()
  })
  await expect(app.top.getByRole('button', { name: /5201314/ })).toBeDisabled()
  expect(app.sent('app_lh_buy')).toHaveLength(1)
  await page.goBack()
  await expect(app.cards.first()).toContainText('使用中')
  // The list is requested once on opening and once more on return, which is how the bought number
  // gets into it.
  expect(app.sent('app_my_lh_list')).toHaveLength(2)
  await page.goBack()

  await app.tap(/靓号\s*UID: 5201314/)
  await app.tap('恢复真实UID')
  await app.choose('确认')
  await expect(app.top.locator('.number-worn')).toHaveText('真实 UID')
  await expect(app.cards.last().getByRole('button')).toHaveText(['续费', '回收'])
  await app.cards.first().getByRole('button', { name: '回收' }).click()
  await expect(page.getByText('确认回收 5201314？预计返还 ¥93.10')).toBeVisible()
  await app.choose('确认')
  await expect(app.cards).toHaveCount(2)
  // In hundredths: 28 650 − 13 300 + 9310 = 24 660. The refund of 93.10 is 70 percent of the price
  // of 133.00.
  expect(app.service.world.accounts[0]?.rmb).toBe(28_650 - 13_300 + 9310)
})

test('a quote belongs to the number in the field; a lost reply is looked up', async ({ app, page }) => {
  await app.openSignedIn(MALL)
  await app.tap('自定义')
  const field = page.getByPlaceholder('输入你想要的号码')
  const buy = page.getByRole('button', { name: '购买', exact: true })
  await field.fill('246810')
  await app.choose('先估价')
  await expect(buy).toBeEnabled()
  await field.fill('246811')
  await expect(buy).toBeDisabled()

  // The quote for 246811 is held until the field reads 135531. When it finally arrives it must not
  // enable buying, since it prices another number.
  const release = await app.holdBack('app_lh_custom_quote')
  await app.choose('先估价')
  await field.fill('135531')
  // Waiting starts before the release, otherwise the response could pass unnoticed.
  const late = page.waitForResponse(response => Boolean(response.request().postData()?.includes('246811')))
  release()
  await late
  await expect(buy).toBeDisabled()

  await app.choose('先估价')
  app.service.faults.set('app_lh_custom_buy', { answer: 'lost' })
  await buy.click()
  await expect(field).toBeHidden()
  // The lost reply is made up for by looking again: 1286.50 less 128.00 is 1158.50, though the
  // purchase was sent once.
  await expect(app.top.getByText('¥ 1158.50')).toBeVisible()
  expect(app.sent('app_lh_custom_buy')).toMatchObject([{ number: '135531' }])
})

test('further pages keep their search; an ended sign-in leaves the browsing', async ({ app, page }) => {
  await app.openSignedIn(MALL)
  await expect(app.top.getByText('继续上滑看看')).toBeAttached()
  await page.getByPlaceholder('搜个顺眼的号码').fill('888')
  await app.scrollToEnd()
  await expect(app.top.locator('.number-offer')).toHaveCount(32)
  await app.tap('豹子号')
  await expect(app.top.locator('.number-offer')).toHaveCount(1)

  app.service.faults.set('app_lh_buy', { answer: 'signed out' })
  await app.tap(/888888/)
  await app.choose('确认购买')
  await expect(page.getByText('登录已在其他设备失效')).toBeVisible()
  await app.choose('确认购买')
  await expect(page.getByText('请先登录后再操作')).toBeVisible()
  // The ended sign-in removes the token but keeps the uid, and the mall stays usable for browsing.
  expect(await page.evaluate(() => [localStorage.user_token, localStorage.user_uid])).toEqual([undefined, '10086'])
})

test('a renewal without a reply is seen and not repeated unasked; the mall below knows the new balance', async ({
  app,
  page,
}) => {
  await app.openSignedIn(MALL)
  await expect(app.top.getByText('¥ 1286.50')).toBeVisible()
  await app.tap('我的靓号')
  const lapsed = app.cards.filter({ hasText: '521521' })
  app.service.faults.set('app_lh_renew', { answer: 'lost' })
  await lapsed.getByRole('button', { name: '续费' }).click()
  await expect(page.getByText('确认花费 ¥199.00 续费靓号 521521？')).toBeVisible()
  await app.choose('确认')
  // The lapsed number turning switchable is the sign that the renewal took effect even though its
  // reply was lost.
  await expect(lapsed).toContainText('可切换')
  await lapsed.getByRole('button', { name: '续费' }).click()
  await app.choose('确认')
  await app.choose('先去核对')
  await app.tap('返回')
  // 1286.50 − 199.00 = 1087.50, so the page underneath has picked up the one renewal.
  await expect(app.top.getByText('¥ 1087.50')).toBeVisible()
  expect(app.sent('app_lh_renew')).toHaveLength(1)
})
