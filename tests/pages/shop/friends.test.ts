/*
 * Follows the rankings and the invitation rewards through failures, lost replies and further
 * pages. The tests change accounts, invitations and faults directly in the service's world, act
 * through the page, and then compare the screen with the requests that were sent. Faults and held
 * replies have to be set before the tap that triggers the request. The amounts on screen build on
 * a starting balance of ¥286.50 for the signed-in account.
 */
import { inviteCodeOf } from '../../../service/resellers/store'
import { invitationsOf, welcome } from '../../../service/shop/invitations'
import { personOf } from '../../../service/wallet/people'
import { expect, test } from '../app'

test('the rankings come in one request, and a failed one is not empty', async ({ app, page }) => {
  app.service.faults.set('app_leaderboard', { answer: 'nothing', times: 1 })
  await page.setViewportSize({ width: 320, height: 640 })
  // Balances are whole hundredths, so this one is ¥1234567.89, the seven digits before the point
  // that the pattern below looks for on a narrow screen.
  personOf(app.service.world, 10087).rmb = 123_456_789
  await app.openSignedIn('/pages/leaderboard/leaderboard')
  await app.tap('重新加载')
  const winner = app.top.locator('.podium-place').first()
  await expect(winner).toContainText('星河软件¥1374.00')
  await app.top.getByRole('tab', { name: /签到榜/ }).click()
  await app.tap('累计签到')
  await app.top.getByRole('tab', { name: /余额榜/ }).click()
  await expect(app.top.getByRole('button', { name: /林小北/ })).toContainText('¥1286.50')
  // A range over the text yields one rectangle for each line it takes. A wrapped sum would give
  // two entries and an overflowing one a false, so a single true proves both points.
  const lines = await winner.getByText(/^¥\d{7}\./).evaluate(sum => {
    const range = document.createRange()
    range.selectNodeContents(sum)
    return [...range.getClientRects()].map(({ width }) => width <= sum.clientWidth)
  })
  expect(lines, 'a large sum fits on one line').toEqual([true])
  await app.top.getByRole('tab', { name: /签到榜/ }).click()
  await expect(winner).toContainText(/\d+ 次/)
  // The failed request and its retry make two; switching between the tabs has added none.
  expect(app.sent('app_leaderboard')).toHaveLength(2)
  await winner.click()
  await expect(page.getByRole('region', { name: '用户主页' })).toBeVisible()
})

test('rewards are claimed one by one, also when a reply is lost', async ({ app }) => {
  await app.openSignedIn('/pages/invite/invite')
  const pending = app.top.getByRole('listitem').filter({ hasText: '待领取' })
  await expect(pending).toContainText('¥6.00')
  // While the first claim is held back, the second button has to be disabled, or two claims could
  // run at the same time.
  const release = await app.holdBack('app_invite_claim')
  const [first, second] = [0, 1].map(place => app.top.getByRole('button', { name: /^领取/ }).nth(place))
  await first!.click()
  await expect(second!).toBeDisabled()
  release()
  // One reward of ¥3.00 has moved: 6.00 pending becomes 3.00, and the balance goes from 286.50 to
  // 289.50.
  await expect(pending).toContainText('¥3.00')
  await expect(app.top.getByText('余额 ¥289.50')).toBeVisible()
  expect(app.sent('app_invite_claim')).toHaveLength(1)

  // The service carries out this claim but its reply never arrives, so the screen can learn of it
  // only by asking again.
  app.service.faults.set('app_invite_claim', { answer: 'lost' })
  await app.tap('领取')
  await expect(pending).toContainText('¥0.00')
  await expect(app.cards.nth(1)).toContainText('已领取')
})

test('without a share sheet the link is copied, and it brings its code along', async ({ app, page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  // Has to be registered before the app loads, because init scripts run ahead of the page's own
  // scripts.
  await page.addInitScript(() => Object.defineProperty(navigator, 'share', { value: undefined }))
  await app.openSignedIn('/pages/invite/invite')
  const code = await app.top.locator('.refer-code > b').innerText()
  await app.tap('分享给好友')
  await expect(page.getByText('分享不可用，链接已复制')).toBeVisible()
  const link = await page.evaluate(() => navigator.clipboard.readText())
  await page.goto('about:blank')
  await page.goto(link)
  await expect(page.getByLabel('邀请码')).toHaveValue(code)
})

test('further invitations join the list, and a lost claim among them keeps them there', async ({ app }) => {
  const { world } = app.service
  const me = world.accounts[0]!
  // The copies differ from the account in their qq number alone, and the invite code ties each of
  // them to it as the inviter.
  for (let count = 0; count < 20; count++) welcome(world, { ...me, qq: `5000${count}` }, inviteCodeOf(me))
  await app.openSignedIn('/pages/invite/invite')
  await expect(app.cards).toHaveCount(15)
  await app.scrollToEnd()
  await expect(app.cards.nth(15)).toBeAttached()
  app.service.faults.set('app_invite_claim', { answer: 'lost' })
  // Index 17 lies beyond the first 15 cards. Were the list reloaded from its first page after the
  // lost reply, this card would vanish from under the user.
  await app.cards.nth(17).getByRole('button').click()
  await expect(app.cards.nth(17)).toContainText('已领取')
  await expect(app.cards.nth(17)).toBeInViewport()
  expect(invitationsOf(world, me).list[17]?.claimed).toBeDefined()
})
