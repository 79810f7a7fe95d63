/*
 * Checks when notices from the service may appear: transfer receipts, sponsorships and the end of
 * a sign-in. The tests put notices into the demo world or set a fault, let the app ask for news,
 * and look at what is shown. To prove that something stays hidden, they first wait for a later
 * request that shows the notice has arrived. Tests with an installed clock move the time forward
 * themselves instead of waiting for the next question.
 */
import { noticesOf } from '../../../service/notices'
import { expect, test } from '../app'

test('money that arrives is shown, one transfer after another', async ({ app, page }) => {
  const { world, faults } = app.service
  const [account] = world.accounts
  if (!account) throw new Error('The demo world has no account')
  const before = account.rmb_tc
  const sender = { sender_username: '青柠工作室', sender_uid: 23107, sender_avatar: '' }
  for (const yuan of [188, 20.5, 9.9]) noticesOf(world).transfer(account, yuan, sender)
  await app.openSignedIn('/pages/workshop/workshop')

  const receipt = page.getByRole('dialog', { name: '余额到账' })
  await expect(receipt).toContainText('188.00')
  await expect(receipt).toContainText('青柠工作室')
  // Three transfers are waiting and one is shown, which leaves two. They come in the order in
  // which they were sent.
  await expect(receipt).toContainText('还有 2 笔到账通知待查看')
  await receipt.getByRole('button', { name: '确认到账' }).click()

  // The next one is sent back; a lost request leaves it open.
  await expect(receipt).toContainText('20.50')
  // Only the first refusal is lost. The receipt must keep its confirming button, so that the same
  // click works the second time.
  faults.set('app_transfer_reject', { answer: 'nothing', times: 1 })
  await receipt.getByRole('button', { name: '拒收' }).click()
  await receipt.getByRole('button', { name: '确认拒收' }).click()
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible()
  await receipt.getByRole('button', { name: '确认拒收' }).click()
  await expect(page.getByText('已拒收并原路退回')).toBeVisible()
  // The balance counts in hundredths of a yuan: 188 gives 18,800 and 9.9 gives 990. The refused
  // 20.5 adds nothing, while the 9.9 is already included although its receipt is still open.
  expect(account.rmb_tc).toBe(before + 18_800 + 990)

  // The last one waits through a restart.
  await expect(receipt).toContainText('9.90')
  await page.reload()
  await expect(receipt).toContainText('9.90')
  // Looking at the details settles the receipt as well: after the next reload it must not come
  // back.
  await receipt.getByRole('button', { name: '查看明细' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/transfer/records')
  await page.reload()
  // A question that starts after the last transfer's id shows that the app has that transfer
  // behind it. Without this wait, a hidden dialog could just mean that no answer had come yet.
  await expect
    .poll(() => app.sent('app_transfer_receipts').at(-1)?.after_id)
    .toBe(String(noticesOf(world).transfers.at(-1)?.id))
  await expect(receipt).toBeHidden()
})

test('no receipt leads past a forced update, not even over a web page that its notes link to', async ({
  app,
  page,
}) => {
  const { world } = app.service
  const [account] = world.accounts
  if (!account) throw new Error('The demo world has no account')
  noticesOf(world).transfer(account, 188, { sender_username: '青柠工作室', sender_uid: 23107, sender_avatar: '' })
  const log = '<a href="https://norv.test/">全部更新</a>'
  // The announcement is switched off so that it can't stand in front of the update, whose version
  // number is far above the app's own. The link in the notes opens a page on top, and that is
  // where a receipt might slip through.
  Object.assign(world.config, { notice_show: false, update: { version_code: 9999, force: true, log } })
  // The stored configuration shortens the splash to one second for this start.
  await app.openSignedIn('', { splash_config_cache: { splash: { duration: 1 } } })
  await page.getByRole('link', { name: '全部更新' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/webview/webview')
  // The second round of asking shows that the first has had its time.
  await expect.poll(() => app.sent('app_transfer_receipts').length, { timeout: 20_000 }).toBeGreaterThan(1)
  await expect(page.getByRole('dialog', { name: '余额到账' })).toBeHidden()
})

test('when the service ends the sign-in, the way leads to the quick sign-in', async ({ app, page }) => {
  app.service.faults.set('stats_report', { answer: 'signed out' })
  await app.openSignedIn('/pages/workshop/workshop')
  const dialog = page.getByRole('dialog', { name: '登录已失效' })
  await expect(dialog).toContainText('登录已在其他设备失效')
  // The token must be gone before the user presses anything. The mark for signing out is stored as
  // JSON, hence the quotes within the string.
  expect(
    await page.evaluate(() => [localStorage.getItem('user_token'), localStorage.getItem('manual_logout')]),
  ).toEqual([null, '"1"'])
  await dialog.getByRole('button', { name: '重新登录' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/quick-login/quick-login')
  await expect(dialog).toBeHidden()
})

test('a receipt waits until the user pauses in typing', async ({ app, page }) => {
  const { world } = app.service
  const [account] = world.accounts
  if (!account) throw new Error('The demo world has no account')
  await app.openSignedIn('/pages/kami/kami')
  const field = app.top.locator('input').first()
  await field.pressSequentially('a')
  noticesOf(world).transfer(account, 8, { sender_username: '青柠工作室', sender_uid: 23107, sender_avatar: '' })
  // The second question after it shows that the answer to the first has come.
  const asked = app.sent('app_transfer_receipts').length
  let typed = 'a'
  // Every round presses one key and takes about 200 ms, so the typing never pauses for long while
  // the loop waits for two more questions.
  for (; app.sent('app_transfer_receipts').length < asked + 2; typed += 'a')
    await page.keyboard.type('a', { delay: 200 })
  // All letters must have reached the field: a dialog that opened in between would have taken the
  // focus and swallowed some. Only now, with the typing over, may the receipt appear.
  await expect(field).toHaveValue(typed)
  await expect(page.getByRole('dialog', { name: '余额到账' })).toContainText('8.00')
})

for (const { where, route, enter, leave } of [
  { where: 'the wall', route: '/pages/visualization/visualization', enter: '横屏', leave: '退出横屏' },
  { where: 'the music page', route: '/pages/index/index', enter: '背景音乐', leave: '返回' },
])
  test(`on ${where} receipts wait and sponsorships pass by`, async ({ app, page }) => {
    // The clock has to be replaced before the app opens, so that the app's timers run on it and
    // can be moved forward below.
    await page.clock.install()
    const { world } = app.service
    const notices = noticesOf(world)
    await app.openSignedIn(route, { sponsor_broadcast_last_id: 1 })
    await app.tap(enter)
    await expect(app.top.getByRole('button', { name: leave })).toBeVisible()
    notices.transfer(world.accounts[0]!, 188, { sender_username: '青柠工作室', sender_uid: 23107, sender_avatar: '' })
    notices.sponsor()
    // Each kind of question carries the id of the newest notice that the app knows. Both ids
    // together tell whether the transfer and the sponsorship have come in.
    const seen = () => [
      app.sent('app_transfer_receipts').at(-1)?.after_id,
      app.sent('app_sponsor_broadcast').at(-1)?.since_id,
    ]
    // One jump may come too early for a question or its answer, so the clock moves on by 8 seconds
    // in each try until both ids match.
    await expect(async () => {
      await page.clock.fastForward(8000)
      expect(seen()).toEqual([notices.transfers.at(-1)?.id, notices.broadcasts.at(-1)?.id].map(String))
    }).toPass()
    const receipt = page.getByRole('dialog', { name: '余额到账' })
    await expect(receipt).toBeHidden()
    await expect(page.getByText('刚刚赞助')).toHaveCount(0)

    await app.tap(leave)
    // The receipt was kept and shows as soon as the user leaves. The sponsorship was dropped for
    // good and must not follow it.
    await expect(receipt).toContainText('188.00')
    await expect(page.getByText('刚刚赞助')).toHaveCount(0)
  })

test("with less motion a sponsor's long message is shown whole", async ({ app, page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.clock.install()
  await app.openSignedIn('/pages/workshop/workshop', { sponsor_broadcast_last_id: 1 })
  // Eight characters five times make 40, too long for the notice's line unless the layout makes
  // room.
  const remark = '祝平台越办越好，'.repeat(5)
  noticesOf(app.service.world).sponsor({ display_name: '青柠工作室', username: '', avatar: '', remark, amount: '8.00' })
  const line = page.locator('.island-line')
  await expect(async () => {
    await page.clock.fastForward(8000)
    await expect(line).toBeVisible({ timeout: 1000 })
  }).toPass()
  // A line without width gives 0 instead of a division by zero, so the poll goes on. A ratio of 1
  // means that no text is cut off at the side.
  await expect
    .poll(() => line.evaluate(({ scrollWidth, clientWidth }) => clientWidth && scrollWidth / clientWidth))
    .toBe(1)
})

test("a sponsor's notice leaves the way back free, and shows a short message whole", async ({ app, page }) => {
  const remark = '祝平台越办越好，天天向上加油'
  noticesOf(app.service.world).sponsor({
    display_name: '青柠工作室',
    username: '',
    avatar: '',
    remark,
    amount: '188.00',
  })
  await app.openSignedIn('/pages/kami/kami?appid=1', { sponsor_broadcast_last_id: 1 })
  await expect(app.cards.first()).toBeVisible()
  // Scrolling down narrows the bar at the top, which moves the back button towards the place where
  // the notice appears.
  await app.scrollToEnd()
  await expect(page.locator('.island-line')).toBeVisible()
  expect(await page.locator('.island-line').evaluate(line => line.scrollWidth - line.clientWidth)).toBe(0)
  // Its left edge moves while it grows, and so does the button in the narrowing bar.
  await page.waitForTimeout(800)
  const island = await page.locator('.island').boundingBox()
  const back = await app.top.getByRole('button', { name: '返回' }).boundingBox()
  // The notice's left edge may touch the button's right edge but not lie before it, or it would
  // cover part of the way back.
  expect(island!.x).toBeGreaterThanOrEqual(back!.x + back!.width)
})
