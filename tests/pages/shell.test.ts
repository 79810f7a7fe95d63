/*
 * Checks that the system's back undoes one step at a time. From the wallet it returns to the
 * workshop that opened it, and with a sheet open it closes just the sheet, so the workshop's
 * heading must still show.
 */
import { expect, test } from './app'

test('the system\'s back leads through the open pages, and to nowhere else', async ({ app, page }) => {
  await app.open('/pages/workshop/workshop')
  await app.top.getByRole('button', { name: '我的钱包' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/wallet/wallet')
  await page.goBack()
  await expect(app.top.getByRole('heading', { name: '组件工坊' })).toBeVisible()

  // An open sheet closes first; the page under it stays.
  await app.top.getByRole('button', { name: '打开面板' }).click()
  await expect(page.getByRole('dialog', { name: '批量加时' })).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('dialog', { name: '批量加时' })).toBeHidden()
  await expect(app.top.getByRole('heading', { name: '组件工坊' })).toBeVisible()
})
