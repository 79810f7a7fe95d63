/*
 * Covers buying and renewing a membership level, where the price shown, the balance and the number
 * of payments have to agree. Faults and held replies open the gaps in which a price is out of date
 * or a payment is undecided, and the tests check what the submit button allows meanwhile. The
 * count of sent uppower requests tells whether money could have been taken twice. The standard
 * renewal costs ¥39.90 from a balance of ¥286.50.
 */
import { expect, test } from '../app'

const MEMBER = '/pages/member/member'

test('a level is bought at the price on the screen, once', async ({ app, page }) => {
  await app.openSignedIn(MEMBER)
  const submit = app.top.locator('.tier-submit')
  await expect(app.top.getByText('39.90 元')).toBeVisible()
  await page.getByLabel('开通时长(月)').fill('3')
  // The 39.90 on screen was quoted for another number of months, so it is marked stale and cannot
  // be bought until a new quote comes.
  await expect(submit).toBeDisabled()
  await expect(app.top.getByText('39.90 元')).toHaveClass(/is-stale/)

  // Without a times limit the fault lasts until it is cleared, so the retry below can succeed only
  // after clear().
  app.service.faults.set('upcheck_money', { answer: 'nothing' })
  await app.tap(/目标等级/)
  await page.getByRole('radio', { name: /星耀会员/ }).click()
  await app.choose('确认选择')
  await expect(app.top.getByText('获取失败')).toBeVisible()
  await expect(submit).toBeDisabled()
  app.service.faults.clear()
  await app.tap('重试')
  await expect(app.top.getByText('209.70 元')).toBeVisible()

  // The purchase itself goes through, but the following reload of the account fails once. Until
  // that is repeated, the page must not offer a purchase based on the old level.
  app.service.faults.set('get_info', { answer: 'nothing', times: 1 })
  await submit.click()
  await expect(page.getByText('确定要升级为「星耀会员(升级)」3个月吗？')).toBeVisible()
  await app.choose('确定')
  await expect(app.top.getByText('加载失败')).toBeVisible()
  await expect(submit).toBeDisabled()
  await app.tap('重新加载')
  // 286.50 less 209.70 leaves 76.80.
  await expect(app.top.locator('.tier-pass')).toContainText(/星耀会员.*76\.80/)
  await expect(submit).toHaveText('立即续费')
  await expect(submit).toBeEnabled()
  expect(app.sent('uppower')).toMatchObject([{ power: '4', month: '3' }])
})

test('the first tap counts after the months were merely touched, and words are no price', async ({ app, page }) => {
  await app.openSignedIn(MEMBER)
  const submit = app.top.locator('.tier-submit')
  await expect(submit).toBeEnabled()
  // Touching the field without changing it sends another quote request. Holding its reply keeps
  // the quote open during the tap, which must still reach the button because months and price are
  // unchanged.
  const release = await app.holdBack('upcheck_money')
  await page.getByLabel('开通时长(月)').tap()
  await submit.tap()
  await expect(page.getByRole('dialog', { name: '确认续费' })).toBeVisible()
  await app.choose('取消')
  release()
  await expect.poll(() => app.sent('upcheck_money')).toHaveLength(2)

  // The reply reports success with code 0 but carries words in place of a price. Other requests to
  // the same address fall through to the usual handler.
  await page.route('**/app/api/index.php', route =>
    route.request().postData()?.includes('upcheck_money')
      ? route.fulfill({ json: { code: 0, need: '暂未开放' } })
      : route.fallback(),
  )
  await app.tap('减少')
  await expect(app.top.getByText('暂未开放')).toBeVisible()
  await expect(submit).toBeDisabled()
})

test('a renewal that was under way when the app was closed is not paid again unasked', async ({ app, page }) => {
  const renew = async () => {
    await app.tap('立即续费')
    await app.choose('确定')
  }
  await app.openSignedIn(MEMBER)
  // The delay keeps the renewal unanswered while the app is closed, so the reopened app has to
  // remember by itself that one was under way.
  app.service.faults.set('uppower', { delay: 2000, times: 1 })
  await renew()
  await expect.poll(() => app.sent('uppower')).toHaveLength(1)
  await page.goto('about:blank')
  await page.goto(`/#${MEMBER}`)
  await renew()
  await app.choose('先去核对')
  expect(app.sent('uppower')).toHaveLength(1)
  await renew()
  await app.choose('仍要提交')
  await expect.poll(() => app.sent('uppower')).toHaveLength(2)
})

test('a renewal that succeeds after its page was closed shows on the reopened one, and stops a hasty second', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/more/more')
  const open = app.top.getByRole('button', { name: /^会员中心/ })
  const release = await app.holdBack('uppower')
  await open.click()
  await app.tap('立即续费')
  await app.choose('确定')
  await page.goBack()
  await open.click()
  // The reopened page still shows the old balance, since the renewal is held; once released it
  // turns to 286.50 − 39.90 = 246.60 without a reload.
  await expect(app.top.locator('.tier-pass')).toContainText('286.50')
  release()
  await expect(app.top.locator('.tier-pass')).toContainText('246.60')
  await app.tap('立即续费')
  await app.choose('确定')
  await expect(page.getByText('上一次提交已经成功，本次没有重复提交')).toBeVisible()
  expect(app.sent('uppower')).toHaveLength(1)
})

test('the top level from the shop counts on return, and leaves nothing to buy', async ({ app, page }) => {
  await app.openSignedIn(MEMBER)
  await app.tap(/荣耀会员购买/)
  await app.tap(/至尊/)
  await app.choose('立即购买')
  await app.choose('确认支付')
  await expect(app.top.getByText('剩余 17')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.goBack()
  await expect(app.top.getByText('恭喜！当前已达到最高等级！')).toBeVisible()
  await expect(app.top.getByText('--', { exact: true })).toHaveCount(2)
  await expect(app.top.getByRole('button', { name: '立即升级' })).toBeDisabled()
})

test('the record of another account is never shown', async ({ app }) => {
  // With the account request failing throughout, the stored record is all the page could show, and
  // its uid 7 is not that of the signed-in account.
  app.service.faults.set('get_info', { answer: 'nothing' })
  await app.openSignedIn(MEMBER, { user_info: { uid: 7, power: 5, power_name: '荣耀会员', rmb: '999.00' } })
  await expect(app.top.getByText('加载失败')).toBeVisible()
  // Not a single digit may appear, which rules out a made-up zero balance as well as the stored
  // 999.00.
  await expect(app.top.locator('.tier-pass')).not.toContainText(/荣耀|\d/)
})
