/*
 * Covers registering, resetting a forgotten password and the captcha that guards the sending of
 * codes. `fillRegistration` brings the form to the point where one tap sends it, and the tests
 * change one thing from there. Where the captcha's verdict matters, a route answers the
 * verification with a chosen token, and the service decides later whether it accepts that token.
 * The checks look at the requests, the stored values and the saved account.
 */
import { captchas } from '../../../service/captcha'
import { expect, test, type App } from '../app'
import { expectRoute, expectText, fill, stored } from './phone'

/**
 * The spaces around the account name and the password are deliberate: the first are trimmed, the
 * second are kept.
 */
async function fillRegistration(app: App) {
  await app.open('/pages/login/login')
  await app.tap(/去注册/)
  await expectRoute(app, 'pages/register/register')
  await fill(app, { 账号: ' newcomer ', 密码: ' secret ', QQ: '123456789', 邮箱: 'new@norv.test' })
  await app.tap('获取')
  // The focus moves once the code has been asked for; filling earlier could collide with that.
  await expect(app.top.getByLabel('验证码')).toBeFocused()
  await fill(app, { 验证码: '123456' })
  await app.top.getByRole('checkbox').click()
}

test('a newcomer registers with the password as typed, and is signed in', async ({ app }) => {
  await fillRegistration(app)
  await expect(app.top.getByRole('button', { name: /^\d+s$/ })).toBeDisabled()
  await fill(app, { 账号: 'demo' })
  await app.tap('注册')
  await expectText(app, '该账号已存在')

  await fill(app, { 账号: ' newcomer ' })
  await app.tap('注册')
  await expectRoute(app, 'pages/mine/mine')
  // The refused attempt was sent too, so only the last request is compared.
  expect(app.sent('register').at(-1)).toEqual({
    user: 'newcomer',
    pwd: ' secret ',
    qq: '123456789',
    email: 'new@norv.test',
    code: '123456',
    invitecode: '',
  })
  expect(await stored(app, 'user_token_new@norv.test')).toBe(await stored(app, 'user_token'))
  expect(await stored(app, 'login_history')).toMatchObject([{ email: 'new@norv.test', account: 'newcomer' }])
})

test('a refused automatic sign-in says that the account exists', async ({ app }) => {
  await fillRegistration(app)
  // Changed after the form is filled and before it is sent: registering still passes, but the
  // automatic sign-in that follows meets a captcha.
  app.service.world.config.captcha = { open: 4, login: 1 }
  await app.tap('注册')
  await expectText(app, /账号已注册.*请先完成安全验证/)
  await expectRoute(app, 'pages/login/login')
  expect(await stored(app, 'user_token')).toBeNull()
})

test('a forgotten password is replaced by a mailed code', async ({ app }) => {
  await app.open('/pages/reset-password/reset-password')
  // The two passwords differ by a trailing space only, so they match if either is trimmed. The
  // wrong code does not come up until they agree.
  await fill(app, { 邮箱: 'demo@norv.test', 验证码: '000000', 新密码: 'abcde ', 确认密码: 'abcde' })
  await app.tap('获取')
  await expectText(app, '验证码已发送至邮箱')
  await app.tap('重置密码')
  await expectText(app, '两次密码输入不一致')

  await fill(app, { 确认密码: 'abcde ' })
  await app.tap('重置密码')
  await expect(app.page.getByRole('dialog', { name: '重置失败' })).toContainText('验证码错误或已过期')
  await app.choose('我知道了')

  await fill(app, { 验证码: '123456' })
  await app.tap('重置密码')
  await app.choose('去登录')
  await expectRoute(app, 'pages/login/login')
  // Five letters and the space make six characters, and the space has to reach the account.
  expect(app.service.world.accounts[0]?.pass).toBe('abcde ')
})

test('a captcha that is passed early sends no code to a bad address, and is then out of the way', async ({
  app,
  page,
}) => {
  const { world } = app.service
  // The same settings go to the service and into the phone's storage, so both sides agree from the
  // start that a captcha is due.
  const captcha_config = (world.config.captcha = { open: 6, czpass: 1 })
  await app.open('/pages/reset-password/reset-password', { captcha_config })
  await fill(app, { 邮箱: 'demo@' })
  // Waits until the captcha has really been asked for, before its verification is replaced below.
  await expect.poll(() => captchas(world).asked.size).toBe(1)
  // How the thumb moves is the captcha's own matter.
  captchas(world).passed.set('passed', { scene: 'user_czpass', until: Infinity })
  // Hands out the token planted just above, which the service will accept when the code is
  // requested.
  await page.route(/local_captcha_verify/, route => route.fulfill({ json: { code: 0, msg: '', token: 'passed' } }))
  await app.top.locator('.graphic input').fill('ABCD')
  await expect(page.getByRole('slider')).toHaveAttribute('aria-disabled', 'false')
  await app.slide()
  await expectText(app, '请输入正确的邮箱')
  // Passing the captcha goes straight on to sending the code, and the unfinished address stops
  // that in the page.
  expect(app.sent('send_reset_code')).toEqual([])

  await fill(app, { 邮箱: 'demo@norv.test' })
  await app.tap('获取')
  await expectText(app, '验证码已发送至邮箱')
  // The token earned before the address was corrected is still used, without a second slide.
  expect(app.sent('send_reset_code')).toEqual([{ email: 'demo@norv.test', local_captcha_token: 'passed' }])

  await fill(app, { 验证码: '123456', 新密码: 'abcdef', 确认密码: 'abcdef' })
  await expect(page.getByRole('slider')).toContainText('验证成功')
  // The focus is still in the last field filled, so Enter sends the form from there, with the
  // captcha left as passed.
  await page.keyboard.press('Enter')
  await app.choose('去登录')
})

test('a captcha that the service no longer accepts makes way for a new one', async ({ app, page }) => {
  const captcha_config = (app.service.world.config.captcha = { open: 6, reg: 1 })
  await app.open('/pages/agent/register', { norv_app_mode: 'agent', captcha_config })
  await fill(app, { 邮箱: 'new@norv.test' })
  // The service has no record of the token `expired`. The slider shows success, and the refusal
  // comes only with the request for a code.
  await page.route(/local_captcha_verify/, route => route.fulfill({ json: { code: 0, msg: '', token: 'expired' } }))
  await app.top.locator('.graphic input').fill('ABCD')
  await expect(page.getByRole('slider')).toHaveAttribute('aria-disabled', 'false')
  await app.slide()
  await expect(page.getByRole('slider')).toContainText('验证成功')
  await app.tap('获取')
  await expect(page.getByRole('slider')).not.toContainText('验证成功')
})
