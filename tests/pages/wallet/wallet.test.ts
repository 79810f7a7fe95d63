/*
 * Drives the wallet and records pages through the `app` fixture and compares what is shown with
 * what was asked of the service. Each test opens a page, acts on it by its visible Chinese labels,
 * then reads the screen and the requests gathered by `app.sent`. Failures are planted by request
 * name in `faults`, before the action that triggers the request, so that the retry after them can
 * be watched too.
 */
import { earn } from '../../../service/wallet/books'
import { personOf } from '../../../service/wallet/people'
import { expect, test } from '../app'

test('the timeline shows no balance under another date', async ({ app }) => {
  await app.openSignedIn('/pages/wallet/wallet')
  const amount = app.top.locator('.purse-amount')
  await expect(amount).toHaveText('1286.50')
  await expect(app.cards).toHaveCount(3)
  expect(app.sent('app_wallet_balance')).toHaveLength(1)
  await app.tap('余额时间轴')

  // A click lands in the middle of the slider, hence the value 50. From there the label must say
  // that the balance is a past one, and the figure need only look like an amount.
  const scrubber = app.top.getByRole('slider')
  await scrubber.click()
  await expect(scrubber).toHaveAttribute('aria-valuenow', '50')
  await expect(app.top.getByText('历史余额', { exact: true })).toBeVisible()
  await expect(app.top.getByText('当前余额')).toBeHidden()
  await expect(amount).toHaveText(/^\d+\.\d\d$/)
  expect(app.sent('app_wallet_balance_history')).toHaveLength(1)

  // The fault lasts for one request. Moving to the start of the range fails and must show dashes
  // instead of the balance of the previous position; the retry then gets a real answer.
  app.service.faults.set('app_wallet_balance_history', { answer: 'nothing', times: 1 })
  await scrubber.press('Home')
  await expect(amount).toHaveText('--')
  await app.tap('历史余额加载失败，点击重试')
  await expect(amount).toHaveText(/^\d+\.\d\d$/)

  // Choosing another range leaves the past date, so the current balance returns, with one trend
  // entry for each of the seven days.
  await app.top.getByRole('radio', { name: '1周' }).click()
  await expect(amount).toHaveText('1286.50')
  await expect(app.top.getByRole('list', { name: '收支趋势' }).getByRole('listitem')).toHaveCount(7)
})

test('a wallet that could not be loaded is not an empty one', async ({ app }) => {
  // The star makes every request fail until `clear`, so neither a zero amount nor an "empty" text
  // would be true here.
  app.service.faults.set('*', { answer: 'nothing' })
  await app.openSignedIn('/pages/wallet/wallet')
  await expect(app.top.getByText('记录加载失败')).toBeVisible()
  await expect(app.top).not.toContainText(/0\.00|暂无/)
  app.service.faults.clear()
  await app.top.getByRole('button', { name: '重新加载' }).first().click()
  await expect(app.top.locator('.purse-amount')).toHaveText('1286.50')
  await expect(app.cards).toHaveCount(3)
})

test('somebody who has spent nothing sees his income as such, in the wallet as in the records', async ({ app }) => {
  const { world } = app.service
  const newcomer = personOf(world, 10087)
  // The service counts in hundredths: 500 is shown as +5.00.
  earn(world, newcomer, 500, { action: '红包', bz: '' })
  await app.open('/pages/wallet/wallet', { user_token: world.signIn(newcomer), user_uid: newcomer.uid })
  await expect(app.cards.first()).toContainText('+5.00')
  await app.tap('明细')
  await expect(app.top).toHaveAttribute('data-route', 'pages/record/record')
  await expect(app.cards.first()).toContainText('+5.00')
})

test('signed out, the wallet asks for nothing', async ({ app }) => {
  await app.openSignedIn('/pages/wallet/wallet', { manual_logout: '1' })
  await app.tap('立即登录')
  await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')
  expect(app.sent('app_wallet_balance')).toEqual([])
})

test('records are filtered and paged, and keep their signs when a filter fails', async ({ app }) => {
  const { faults } = app.service
  await app.openSignedIn('/pages/record/record')
  await app.tap(/\d+年\d+月/)
  await app.choose('全部历史')
  await app.choose('确认选择')
  await expect.poll(() => app.sent('record_list').at(-1)?.month).toBe('')
  // Rows of the previous filter can still be there, marked stale, so they are left out of the
  // count of the first page.
  await expect(app.top.locator('.ledger-days:not(.is-stale) article')).toHaveCount(20)
  await expect(app.top.getByRole('heading', { name: '今日收益 / 今日消费' })).toBeVisible()

  faults.set('record_list', { answer: 'nothing', times: 1 })
  await app.scrollToEnd()
  // Scrolling the button into view would try again by itself.
  await app.top.getByRole('button', { name: '重新加载' }).dispatchEvent('click')
  await expect(app.cards).toHaveCount(40)
  // The failed request and its retry must both ask for page 2. Had the page number moved on after
  // the failure, the retry would skip 20 records.
  expect(
    app
      .sent('record_list')
      .slice(-2)
      .map(({ page }) => page),
  ).toEqual(['2', '2'])

  faults.set('record_list', { answer: 'error page', times: 1 })
  await app.top.getByRole('radio', { name: '收益' }).click()
  await expect(app.top.getByRole('button', { name: '重新加载' })).toBeVisible()
  // The income filter failed, so the older rows remain. An expense among them must keep its minus
  // although income is now selected.
  await expect(app.cards.filter({ hasText: '转给 青柠工作室' }).first()).toContainText('-120.00')
  await app.tap('重新加载')
  await expect(app.cards).toHaveCount(20)
  await expect(app.cards.filter({ hasText: /-\d/ })).toHaveCount(0)
})
