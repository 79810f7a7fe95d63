/*
 * Watches the data wall in the browser: its figures, its maps and its behaviour on a turned
 * screen, and beside it the page that chooses a widget's style. What moves by itself is checked by
 * comparing two moments, with retries instead of fixed waits. Where the page depends on a timer
 * its clock is replaced, while the globe is watched in real time.
 */
import { expect, test } from '../app'

const WALL = '/pages/visualization/visualization'

test('the figures come after a failure, move on by themselves, and end with the sign-in', async ({ app, page }) => {
  await page.clock.install()
  app.service.faults.set('visualization_data', { answer: 'nothing' })
  await app.openSignedIn(WALL)
  await expect(app.top.getByText('请检查网络后重新加载')).toBeVisible()
  app.service.faults.clear()
  const total = app.top.getByText(/^\d+ 次$/)
  // Each attempt moves the page's clock on by five seconds and then looks, until the check holds.
  // The checks bring a short timeout of their own, so that one attempt does not use up the time
  // meant for many.
  const reloadUntil = (check: () => Promise<void>) =>
    expect(async () => {
      await page.clock.fastForward(5000)
      await check()
    }).toPass()
  await reloadUntil(() => expect(total).toBeVisible({ timeout: 1000 }))
  const first = await total.innerText()
  await reloadUntil(() => expect(total).not.toHaveText(first, { timeout: 1000 }))
  // The list is refilled again and again but must not grow beyond 24 rows.
  expect(await app.top.locator('.wall-cards li').count()).toBeLessThanOrEqual(24)

  app.service.faults.set('visualization_data', { answer: 'signed out' })
  await reloadUntil(() =>
    expect(app.top).toHaveAttribute('data-route', 'pages/quick-login/quick-login', { timeout: 1000 }),
  )
  // However many requests were turned away, the message appears once.
  await expect(page.getByText('登录已在其他设备失效')).toHaveCount(1)
})

test('on a screen that does not turn the wall does, with its touches and messages', async ({ app, page }) => {
  test.slow()
  // Must run before the page's own scripts. With both ways to a landscape screen refused, the page
  // has to turn its content by itself.
  await page.addInitScript(() => {
    screen.orientation.lock = () => Promise.reject(new Error('not here'))
    Element.prototype.requestFullscreen = () => Promise.reject(new Error('not here'))
  })
  await app.openSignedIn(WALL)
  await app.tap('横屏')
  await expect(app.top.getByText('卡密列表')).toBeHidden()
  await app.tap('大屏版')

  // The map's west is the screen's top.
  await expect(async () => {
    // The box is that of the turned canvas. A third of the way down the screen is therefore a
    // third from the map's west, and 64 percent across is 36 percent from its north.
    const { x = 0, y = 0, width = 0, height = 0 } = (await app.top.locator('canvas').boundingBox()) ?? {}
    await page.touchscreen.tap(x + width * 0.64, y + height * 0.33)
    await expect(app.top.getByRole('status')).toContainText(/新疆[1-9]/, { timeout: 1000 })
  }).toPass()
  await app.tap('全球')
  await expect(app.top.getByText('全球业务数据中心')).toBeVisible()
  // The province picked before belongs to the other map, so its details have to go.
  await expect(app.top.getByRole('status')).toBeHidden()

  app.service.faults.set('visualization_data', { answer: 'error page' })
  await app.tap('刷新')
  // A message turned with the page is higher than it is wide, although its text still runs along
  // its long side.
  await expect
    .poll(() =>
      page
        .locator('.toast')
        .evaluateAll(toasts =>
          toasts.some(toast => toast.getBoundingClientRect().height > toast.getBoundingClientRect().width),
        ),
    )
    .toBe(true)
  app.service.faults.clear()

  await page.goBack()
  await expect(app.top.getByText('账户数据总览')).toBeVisible()
  // Leaving landscape must take the turn back too, or the pages after it would stay on their side.
  await expect(page.locator('#app')).toHaveCSS('transform', 'none')
  await app.tap('横屏')
  // The large display chosen earlier is still in force when landscape is entered again.
  await expect(app.top.getByRole('button', { name: '大屏版' })).toHaveAttribute('aria-pressed', 'true')
})

test('the globe turns by itself, and rests under a finger', async ({ app, page }) => {
  // Already wider than high, so the wall can be watched in landscape from the start.
  await page.setViewportSize({ width: 844, height: 390 })
  await app.openSignedIn(WALL, { visualization_display_mode: 'large' })
  await app.tap('横屏')
  await app.tap('全球')
  const canvas = app.top.locator('canvas')
  // Compares two pictures of the canvas taken half a second apart; any difference counts as
  // movement.
  const changes = () =>
    canvas.evaluate(async (canvas: HTMLCanvasElement) => {
      const before = canvas.toDataURL()
      await new Promise(resolve => setTimeout(resolve, 500))
      return canvas.toDataURL() !== before
    })
  await expect.poll(changes).toBe(true)
  await canvas.hover()
  await page.mouse.down()
  // Polled, because the first comparison may still catch the last of the movement.
  await expect.poll(changes).toBe(false)
  await page.mouse.up()
  await expect(app.top.getByRole('status')).toBeVisible()
  await expect.poll(changes).toBe(true)
})

test('with less motion the list of keys still moves on, row by row', async ({ app, page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await app.openSignedIn(WALL)
  const rows = app.top.locator('.wall-cards li')
  // Holds on to the text of the first row, not to its place, so the locator follows that key when
  // the list moves on.
  const first = rows.getByText((await rows.locator('code').first().textContent()) ?? '').first()
  await first.scrollIntoViewIfNeeded()
  await expect(first).toBeInViewport()
  await expect(first).not.toBeInViewport()
})

test('without its plugin the widget page is a chooser of styles', async ({ app, page }) => {
  // With the data held back, the stored style must already be marked while applying it is still
  // blocked.
  const release = await app.holdBack('app_desktop_widget_data')
  await app.openSignedIn('/pages/desktop-widget/desktop-widget', { desktop_widget_layout: 'small_checkin' })
  await expect(app.top.getByRole('radio', { name: /签到胶囊/ })).toBeChecked()
  await expect(app.top.getByRole('button', { name: '应用到桌面组件' })).toBeDisabled()
  release()
  await app.top.getByRole('radio', { name: '大组件' }).click()
  await expect(page.getByText('已选择账户总览')).toBeVisible()
  await app.top.getByRole('radio', { name: /实时统计/ }).click()
  // Back at the large size, its style is chosen again without a further tap.
  await app.top.getByRole('radio', { name: '大组件' }).click()
  await expect(app.top.getByRole('radio', { name: /账户总览/ })).toBeChecked()
  await app.tap('应用到桌面组件')
  await expect(page.getByText('请在 App 内使用桌面组件功能')).toBeVisible()
  // Values are stored as JSON, hence the inner quotes.
  expect(await page.evaluate(() => localStorage.desktop_widget_layout)).toBe('"large_overview"')
})
