/*
 * Tests the page that offers remembered accounts for a sign-in by one tap. `openRemembered` seeds
 * the storage with two accounts, one with a good token and one with a stale token, and `pick`
 * chooses between them. The page checks a token through `get_info`, and the result decides between
 * the one-tap button and a mailed code.
 */
import { expect, test, type App } from '../app'
import { expectRoute, expectText, fill, stored } from './phone'

/** A phone that remembers two accounts; `demo` has signed out, and only his token is still good. */
async function openRemembered(app: App, more: Record<string, unknown> = {}) {
  const { world } = app.service
  const token = world.signIn(world.accounts[0]!)
  await app.open('/pages/quick-login/quick-login', {
    login_history: world.accounts
      .slice(0, 2)
      .map(({ email, name, user }) => ({ email, userName: name, account: user })),
    'user_token_demo@norv.test': token,
    'user_token_second@norv.test': 'stale',
    user_token: token,
    last_login_email: 'demo@norv.test',
    manual_logout: '1',
    ...more,
  })
  return token
}
/**
 * Anchored at the start, so that the delete button, whose name ends in the same words, is not hit.
 */
const pick = (app: App, name: string) => app.tap(new RegExp(`^${name}`))

test('one tap signs in, also after a check that got no reply', async ({ app }) => {
  app.service.faults.set('get_info', { answer: 'nothing', times: 1 })
  const token = await openRemembered(app, { user_sec_pwd_status: { is_set: true } })
  await expect(app.top.getByLabel('验证码')).toBeVisible()
  await pick(app, '林小北')
  await expectText(app, '当前账号')
  await pick(app, '林小北')
  // One check failed on loading and one succeeded after the first tap. Tapping the current account
  // again asks nothing.
  expect(app.sent('get_info')).toHaveLength(2)

  await app.tap('一键登录')
  await expectRoute(app, 'pages/mine/mine')
  // The token is reused as it was, while the mark of the sign-out and the security status seeded
  // above are gone.
  expect(
    await Promise.all(
      ['user_token', 'user_account', 'manual_logout', 'user_sec_pwd_status'].map(key => stored(app, key)),
    ),
  ).toEqual([token, 'demo', null, null])
})

test('a stale token asks for a mailed code, whatever a late check of another account says', async ({ app, page }) => {
  let answer = () => {}
  const held = new Promise<void>(resolve => (answer = resolve))
  // Holds back the first check whose token does not begin with `stale`, which is that of the first
  // account, until `answer` is called.
  await page.route(/act=get_info&token=(?!stale)/, route => held.then(() => route.fallback()), { times: 1 })
  await openRemembered(app)
  await expectText(app, '正在检测登录状态...')
  await pick(app, '南风工作室')
  await expect(app.top.getByLabel('验证码')).toBeFocused()
  answer()
  // Both checks have to reach the service before the test goes on, or the late one would prove
  // nothing.
  await expect.poll(() => app.sent('get_info').length).toBe(2)

  await app.tap('获取验证码')
  await expectText(app, '验证码已发送至您的邮箱，请查收')
  await fill(app, { 验证码: '000000' })
  await app.tap('登录')
  await expect(page.getByRole('dialog', { name: '提示' })).toContainText('验证码错误或已过期')
  await app.choose('我知道了')
  await fill(app, { 验证码: '123456' })
  await app.tap('登录')
  await expectRoute(app, 'pages/mine/mine')
  expect(await stored(app, 'user_uid')).toBe(10087)
  expect(await stored(app, 'user_token_second@norv.test')).toBe(await stored(app, 'user_token'))
})

// The two runs differ in `manual_logout`: `1` means signed out, an empty value leaves the sign-in
// in force.
for (const signedIn of [false, true])
  test(`deleting an account deletes its tokens${signedIn ? ', but signs nobody out' : ''}`, async ({ app }) => {
    const token = await openRemembered(app, { user_token_demo: 'older', ...(signedIn && { manual_logout: '' }) })
    await app.tap('删除 林小北')
    await app.choose('删除')
    await expect(app.top.getByLabel('验证码')).toBeVisible()
    // The tokens are kept under the email and, from the older entry, under the account name; both
    // have to go.
    expect(await stored(app, 'user_token_demo@norv.test')).toBeNull()
    expect(await stored(app, 'user_token_demo')).toBeNull()
    expect(await stored(app, 'user_token')).toBe(signedIn ? token : null)

    await app.tap('删除 南风工作室')
    await app.choose('删除')
    await expectRoute(app, 'pages/login/login')
  })
