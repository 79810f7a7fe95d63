/*
 * Signs, swipes away and clears gifts in the browser, with faults for lost and failed replies. The
 * helpers find a gift's card by its name and drag it sideways, and the tests compare what is left
 * on the page with the demo account.
 */
import { expect, test, type App } from '../app'
import { stroke } from '../finger'
import { demoOf } from './demo'

const gift = (app: App, name: string) => app.cards.filter({ hasText: name })

async function swipe(app: App, name: string, pixels: number) {
  // Hovering scrolls the card into view and waits for it to rest, so the box measured next is
  // still right when the stroke begins.
  await gift(app, name).hover({ position: { x: 150, y: 30 } })
  const { x, y } = (await gift(app, name).boundingBox()) ?? { x: 0, y: 0 }
  await stroke(app.page, [x + 150, y + 30], [x + 150 + pixels, y + 30])
}

test('a gift whose signing got no reply counts as signed at the next tap, and pays once', async ({ app, page }) => {
  const before = demoOf(app).ai_currency
  app.service.faults.set('app_admin_gift_sign', { answer: 'lost', times: 1 })
  await app.openSignedIn('/pages/discover/admin-gift-records')
  await expect(gift(app, '问卷答谢').getByRole('button', { name: '已过期' })).toBeDisabled()
  await app.tap('确认签收')
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible()
  // The first attempt was carried out without a reply. The second must settle the card without
  // paying the 120 again.
  await app.tap('确认签收')
  await expect(gift(app, '活跃开发者奖励')).toContainText('已到账')
  expect(demoOf(app).ai_currency).toBeCloseTo(before + 120)
  await app.top.getByRole('radio', { name: '待签收' }).click()
  await expect(app.cards).toHaveCount(1)
})

test('only what has arrived can be swiped away or cleared', async ({ app, page }) => {
  await app.openSignedIn('/pages/discover/admin-gift-records')
  // A long swipe on a gift not yet signed and a short one on an arrived gift both leave the card
  // closed. The limit lies between 30 and 40 pixels.
  await swipe(app, '活跃开发者奖励', -80)
  await swipe(app, '维护补偿', -30)
  await expect(app.top.locator('.is-swiped')).toHaveCount(0)
  // An open card closes by a swipe back or by a tap on its text.
  for (const close of [
    () => swipe(app, '维护补偿', 40),
    () => gift(app, '维护补偿').getByText('发放原因').locator('+ dd').tap(),
  ]) {
    await swipe(app, '维护补偿', -40)
    await expect(app.top.locator('.is-swiped')).toHaveCount(1)
    await close()
    await expect(app.top.locator('.is-swiped')).toHaveCount(0)
  }
  await swipe(app, '维护补偿', -40)
  await gift(app, '维护补偿').getByRole('button', { name: '删除' }).click()
  app.service.faults.set('app_admin_gift_delete', { answer: 'error page', times: 1 })
  await app.choose('确认删除')
  await expect(page.getByText('删除失败，请稍后重试')).toBeVisible()
  // The dialog stays open after the failure, so the same button can be pressed again.
  await app.choose('确认删除')
  await expect(app.top.getByText('已加载全部 3 份礼品')).toBeVisible()
  await app.tap('一键清理已签收')
  await app.choose('确认清理')
  await expect(page.getByText('已清理 1 条记录')).toBeVisible()
  // Of four gifts one was deleted and one cleared. The unsigned and the expired one stay.
  await expect(app.cards).toHaveText([/活跃开发者奖励/, /问卷答谢/])
})
