/*
 * Opens the same sheet twice and pulls it down by synthetic touches. With text in its field the
 * sheet must stay, and without any it must close. The first visit also provokes a toast, to
 * compare its place with that of the send button.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../app'

async function pullDown(sheet: Locator) {
  const title = sheet.getByRole('heading').first()
  // Waits until the sheet stands still.
  await title.tap({ trial: true })
  // The finger travels 700 - 120 = 580 pixels down. At the end `touches` is empty, because no
  // finger is left on the screen.
  for (const [type, clientY] of [
    ['touchstart', 120],
    ['touchmove', 700],
    ['touchend', 700],
  ] as const)
    await title.dispatchEvent(type, { touches: type === 'touchend' ? [] : [{ identifier: 0, clientY }] })
}

test('a tall sheet keeps its head clear of toasts, and closes by pulling only while nothing is typed', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/kami/kami')
  await app.top.getByRole('button', { name: '全部应用' }).waitFor()
  const add = app.top.getByRole('button', { name: '添加卡密' })
  const sheet = page.getByRole('dialog')
  await add.click()
  await sheet.getByRole('radio', { name: '导入' }).click()
  const send = sheet.getByRole('button', { name: '导入', exact: true })
  // Sent with an empty field, the form answers with a toast, whose upper edge must not lie above
  // the button's lower one.
  await send.click()
  const button = (await send.boundingBox())!
  // It gets its place a moment after it has appeared.
  await expect
    .poll(async () => (await page.locator('.toast').boundingBox())?.y)
    .toBeGreaterThanOrEqual(button.y + button.height)

  const keys = sheet.getByPlaceholder('在此粘贴卡密')
  await keys.fill('AAAA\nBBBB')
  await pullDown(sheet)
  // Had the pull closed the sheet, the field could be neither tapped nor read here.
  await keys.tap()
  await expect(keys).toHaveValue('AAAA\nBBBB')
  await sheet.getByRole('button', { name: '取消' }).click()
  await expect(sheet).toBeHidden()

  await add.click()
  await pullDown(sheet)
  await expect(sheet).toBeHidden()
})
