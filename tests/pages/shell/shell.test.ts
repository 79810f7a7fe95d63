/*
 * Drives the stack of open pages by the browser's history and by the app's own back button. The
 * tests compare the route on top, the number of page frames and the focus after each way back.
 * They start from the workshop page, which offers rows to other pages and a sheet.
 */
import { expect, test } from '../app'

test("the system's back leads through the open pages, and to nowhere else", async ({ app, page }) => {
  await app.open('/pages/workshop/workshop')
  const row = app.top.getByRole('button', { name: '我的钱包' })
  const workshop = app.top.getByRole('heading', { name: '组件工坊' })
  await row.click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/wallet/wallet')
  await expect(app.top.locator('.page-scroll')).toBeFocused()
  await page.goBack()
  await expect(workshop).toBeVisible()
  // Focus must return to the row that opened the wallet, so that keyboard users go on where they
  // left.
  await expect(row).toBeFocused()

  // What was closed stays closed.
  await page.goForward()
  await expect(page.locator('.page-frame')).toHaveCount(1)

  // An open sheet closes first; the page under it stays.
  await app.top.getByRole('button', { name: '打开面板' }).click()
  await expect(page.getByRole('dialog', { name: '批量加时' })).toBeVisible()
  // A browser leaves the app at the next press when entries are made without a touch.
  await page.evaluate(() => (history.pushState = () => document.body.append('made an entry')))
  await page.goBack()
  await expect(page.getByRole('dialog', { name: '批量加时' })).toBeHidden()
  await expect(workshop).toBeVisible()
  await expect(page.getByText('made an entry')).toHaveCount(0)
})

test('hasty fingers open one page, and close one', async ({ app, page }) => {
  await app.open('/pages/workshop/workshop')
  await app.top.getByRole('button', { name: '卡密管理' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/kami/kami')
  await page.waitForTimeout(350)
  // Both clicks fall on the same back button, yet one page may close: the workshop must remain as
  // the single frame.
  await app.top.getByRole('button', { name: '返回' }).dblclick()
  await expect(page.locator('.page-frame')).toHaveCount(1)
  await expect(app.top).toHaveAttribute('data-route', 'pages/workshop/workshop')
})

test("a page that can't be drawn says so, and leads back", async ({ app, page }) => {
  // The wallet's script, recognised by a name with eight characters before `.js`, is replaced by a
  // component that throws during setup. The row is then tapped as usual, so the failure happens
  // while the page opens.
  await page.route(/\/wallet-[\w-]{8}\.js/, route =>
    route.fulfill({ contentType: 'text/javascript', body: 'export default { setup() { throw new Error("broken") } }' }),
  )
  await app.open('/pages/workshop/workshop')
  await app.top.getByRole('button', { name: '我的钱包' }).click()
  await expect(app.top.getByRole('alert')).toContainText('页面出错了')
  await app.top.getByRole('button', { name: '返回' }).click()
  await expect(app.top.getByRole('heading', { name: '组件工坊' })).toBeVisible()
})
