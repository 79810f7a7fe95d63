/*
 * Moves between the main tabs by tap, swipe, long press and the system's back, and checks the
 * route on top after each step. `drag` sends real touch input through the DevTools protocol, while
 * `tab` and `isAt` find a button of the bar and await a route. Gestures that must change nothing
 * are tested beside those that must. The last test turns to the account itself, shown and signed
 * out on its own tab.
 */
import type { Page } from '@playwright/test'
import { expect, test, type App } from '../app'

/** Moves a finger over the screen, as the browser itself would report it. */
async function drag(page: Page, from: { x: number; y: number }, dx: number, dy = 0) {
  const cdp = await page.context().newCDPSession(page)
  // `part` is the share of the way covered. From x = 80 with dx = 120 the finger reports 80, 110,
  // 140, 170 and 200, then lifts with no touch point left.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', part: number) =>
    cdp.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x: from.x + dx * part, y: from.y + dy * part }],
    })
  await touch('touchStart', 0)
  for (const part of [0.25, 0.5, 0.75, 1]) await touch('touchMove', part)
  await touch('touchEnd', 1)
}

const tab = (app: App, name: string) => app.top.getByRole('navigation').getByRole('button', { name })
/**
 * Returns the expectation's promise, so callers must await it; the assertion retries until the
 * route is there.
 */
const isAt = (app: App, route: string) => expect(app.top).toHaveAttribute('data-route', route)

test('taps and swipes lead from tab to tab, and the unread count goes along', async ({ app, page }) => {
  await app.openSignedIn('/pages/index/index')
  await expect(tab(app, '发现').getByLabel('6 条未读')).toBeVisible()

  await tab(app, '更多').tap()
  await isAt(app, 'pages/more/more')
  await expect(tab(app, '发现').getByLabel('6 条未读')).toBeVisible()
  // A move to the right leads to the tab before, one to the left to the tab after. The 20 pixels
  // of slant in the second are small enough beside 120 to count as a swipe.
  await drag(page, { x: 80, y: 400 }, 120)
  await isAt(app, 'pages/ai-assistant/ai-assistant')
  await drag(page, { x: 300, y: 400 }, -120, 20)
  await isAt(app, 'pages/more/more')

  // The bar, a scroll and a short move keep the tab.
  await drag(page, { x: 300, y: 820 }, -200)
  await drag(page, { x: 300, y: 500 }, -90, -200)
  await drag(page, { x: 300, y: 500 }, -60)
  await isAt(app, 'pages/more/more')
  await expect(page.locator('.page-frame')).toHaveCount(1)
  // Once for all the bars, and once for the assistant's own page.
  expect(app.sent('ai_chat/info')).toHaveLength(2)
})

test('the simple mode has three tabs, for the finger too', async ({ app, page }) => {
  await app.openSignedIn('/pages/index/index', { home_display_mode: 'simple' })
  await expect(app.top.getByRole('navigation').getByRole('button')).toHaveCount(3)
  await drag(page, { x: 300, y: 500 }, -120)
  await isAt(app, 'pages/ai-assistant/ai-assistant')
  await drag(page, { x: 300, y: 500 }, -120)
  await isAt(app, 'pages/mine/mine')
  // The last tab has no neighbour to the right, so this swipe must change nothing. The next line
  // needs a button of the same tab.
  await drag(page, { x: 300, y: 500 }, -120)
  await app.top.getByRole('button', { name: '切换到经典模式' }).tap()
  // Changing the mode adds two tabs to the bar but must not move the user off the current one.
  await expect(app.top.getByRole('navigation').getByRole('button')).toHaveCount(5)
  await isAt(app, 'pages/mine/mine')
})

test('the assistant takes a question along, and stays away when asked to', async ({ app, page }) => {
  await app.openSignedIn('/pages/index/index')
  const figure = app.top.getByRole('button', { name: '问问小诺' })
  const bubble = page.getByRole('dialog', { name: 'AI 助手' })
  await figure.tap()
  await expect(bubble).toContainText('你好，我是 小诺')
  await bubble.getByRole('button', { name: '卡密登录失败应该怎么排查？' }).tap()
  await isAt(app, 'pages/ai-assistant/ai-assistant')
  await expect(app.cards.first()).toContainText('卡密登录失败应该怎么排查？')
  // On the assistant's own page the figure would be superfluous, so it is hidden there; it returns
  // with the next tab.
  await expect(figure).toBeHidden()

  await tab(app, '我的').tap()
  await figure.tap()
  // A finger that moves inside the dialog leaves the tab alone.
  await drag(page, { x: 300, y: 600 }, -150)
  await isAt(app, 'pages/mine/mine')
  await bubble.getByRole('button', { name: '隐藏形象' }).click()
  await expect(page.getByText('可在设置中重新开启')).toBeVisible()
  // The figure must stay away on another tab too, not just where it was dismissed.
  await tab(app, '首页').click()
  await isAt(app, 'pages/index/index')
  await expect(figure).toBeHidden()
})

test('the way back leads to the tab as it was left', async ({ app, page }) => {
  // A low window makes sure that the page has to scroll at all.
  await page.setViewportSize({ width: 390, height: 400 })
  await app.openSignedIn('/pages/index/index')
  const scroller = app.top.locator('.page-scroll')
  const recharge = app.top.getByRole('button', { name: '在线充值' })
  await expect(recharge).toBeVisible()
  // The recommendations must be there before the position is taken; content that arrives later
  // could shift the page and falsify the comparison.
  await expect(app.top.getByRole('region', { name: '推荐' })).toBeVisible()
  await recharge.evaluate(element => element.scrollIntoView({ block: 'center' }))
  const left = await scroller.evaluate(element => element.scrollTop)
  // Guards the test itself: with a position of 0, a page that lost its place would pass as well.
  expect(left).toBeGreaterThan(0)
  await recharge.tap()
  await isAt(app, 'pages/recharge/recharge')
  await page.goBack()
  await isAt(app, 'pages/index/index')
  expect(await scroller.evaluate(element => element.scrollTop)).toBe(left)
})

test('a long press on the bar opens its settings, and its end taps no tab', async ({ app, page }) => {
  await app.openSignedIn('/pages/index/index')
  const box = await tab(app, '更多').boundingBox()
  // The page's code is still on its way when the finger lifts.
  const pageCode = /home-style.*\.js$/
  // Listening begins before the press, so the request cannot slip by unseen.
  const asked = page.waitForRequest(pageCode)
  await page.route(pageCode, async route => {
    await page.waitForTimeout(500)
    await route.continue()
  })
  await page.mouse.move((box?.x ?? 0) + 20, (box?.y ?? 0) + 20)
  await page.mouse.down()
  // The request shows that the press was recognised as a long one. The script itself is delayed by
  // 500 ms, so the mouse button is released over the bar, whose 更多 tab must not react.
  await asked
  await page.mouse.up()
  await isAt(app, 'pages/settings/home-style')
  await page.goBack()
  await isAt(app, 'pages/index/index')
})

test('the personal centre shows who is signed in, and signs out', async ({ app, page }) => {
  // One failure is enough: the first visit has to make do with the name already known, and the
  // reload gets the full account.
  app.service.faults.set('get_info', { answer: 'error page', times: 1 })
  await app.openSignedIn('/pages/mine/mine', { home_display_mode: 'simple' })
  await expect(page.getByText('网络错误，请检查网络连接')).toBeVisible()
  await expect(app.top).toContainText('林小北')
  await page.reload()
  await expect(app.top).toContainText('钻石会员')
  await app.top.getByRole('button', { name: '退出登录' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await expect(app.top).toContainText('登录后解锁完整账户中心')
  await expect(app.top).not.toContainText('林小北')
  // The value is a JSON string, hence the quotes inside it.
  expect(await page.evaluate(() => localStorage.getItem('manual_logout'))).toBe('"1"')
})
