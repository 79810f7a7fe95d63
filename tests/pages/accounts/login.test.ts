/*
 * Walks through the ways into an account: password, mailed code, a new device, a frozen account
 * and a QR code shown or confirmed by this phone. `openLogin` opens the form and hands back
 * helpers for it, while `otherPhone` talks to the service directly, past the browser. Faults and
 * codes are planted in `app.service`, and the outcome is read from the route of the top page, the
 * local storage or the kept requests.
 */
import { qrCodes } from '../../../service/accounts'
import { expect, test, type App } from '../app'
import { stored } from './phone'

const LOGIN = '/pages/login/login'

/** The login page as a person uses it. */
async function openLogin(app: App, { agreed = true } = {}) {
  await app.open(LOGIN)
  const { top } = app
  if (agreed) await top.getByRole('checkbox', { name: '我已阅读并同意' }).click()
  const button = (name: string) => top.getByRole('button', { name, exact: true })
  return {
    top,
    button,
    // Sends the form without waiting for a result, so the caller has to check what follows. It
    // needs the password form to be showing.
    async signIn(user: string, pass = 'demo1234') {
      await top.getByLabel('账号', { exact: true }).fill(user)
      await top.getByLabel('密码', { exact: true }).fill(pass)
      await button('登录').click()
    },
  }
}

const expectPersonalCentre = (app: App) => expect(app.top).toHaveAttribute('data-route', 'pages/mine/mine')
/** Whoever is signed in on another phone. */
const otherPhone = (app: App, act: string, fields: Record<string, string>) =>
  app.service.fetch(
    new Request('http://localhost/app/api/index.php', {
      method: 'POST',
      body: new URLSearchParams({ act, ...fields }),
    }),
  )

test('the password leads into the personal centre; a wrong one and a dead network say so', async ({ app, page }) => {
  const { top, signIn } = await openLogin(app, { agreed: false })
  await top.getByLabel('账号', { exact: true }).fill('demo')
  await top.getByLabel('密码', { exact: true }).fill('wrong')
  await page.keyboard.press('Enter')
  await expect(page.getByText('请先阅读并同意用户协议和隐私政策')).toBeVisible()
  await top.getByRole('checkbox').click()

  // However often the keyboard's button is pressed, one request goes out.
  app.service.faults.set('login', { delay: 300, times: 1 })
  await top.getByLabel('密码', { exact: true }).focus()
  // The 300 ms delay holds the first request open while the second and third press arrive.
  for (let i = 0; i < 3; i++) await page.keyboard.press('Enter')
  const alert = page.getByRole('dialog', { name: '登录失败' })
  await expect(alert).toContainText('账号或密码错误')
  // This also counts the very first Enter, with the agreement unticked: it was stopped in the page
  // and sent nothing.
  expect(app.sent('login')).toHaveLength(1)
  await alert.getByRole('button', { name: '我知道了' }).click()

  app.service.faults.set('login', { answer: 'nothing', times: 1 })
  await signIn('demo')
  await expect(alert).toContainText('网络请求失败')
  await alert.getByRole('button', { name: '我知道了' }).click()
  // Closing the alert gives the focus back to the button that had sent the form.
  await expect(top.getByRole('button', { name: '登录', exact: true })).toBeFocused()

  await signIn('demo')
  await expect(page.getByRole('dialog', { name: '登录成功' })).toContainText('欢迎回来，林小北')
  await expectPersonalCentre(app)
  expect(await stored(app, 'last_login_email')).toBe('demo@norv.test')
})

test('a visitor of the personal centre gets to the form and, however hastily, back', async ({ app }) => {
  // The slow fade keeps the change of pages running long enough for the second click below to fall
  // into it.
  await app.open('/pages/mine/mine', { norv_ui_prefs: { pageTransition: 'fade', animSpeed: 'slow' } })
  await app.top.getByRole('button', { name: '立即登录' }).click()
  const way = app.top.getByRole('button', { name: '返回' })
  // Whatever pages were open before, it stands above the title.
  const [button, label] = await Promise.all(
    [way, app.top.getByText('WELCOME BACK')].map(element => element.boundingBox()),
  )
  // With a button at y = 20 and 40 high, the label has to start at 60 or lower.
  expect(label!.y).toBeGreaterThanOrEqual(button!.y + button!.height)
  // Two quick clicks must lead back one page only. The single frame checked next shows that the
  // leaving page is gone as well.
  await way.dblclick()
  await expect(app.page.locator('.page-frame')).toHaveCount(1)
  await expect(app.top).toHaveAttribute('data-route', 'pages/mine/mine')
})

test('a new phone proves itself with the mailed code', async ({ app, page }) => {
  const { top, button, signIn } = await openLogin(app)
  await signIn('device')
  await expect(top.getByText('验证码已发送至：de***@norv.test')).toBeVisible()
  // The password has been sent by now and is locked while the code is awaited.
  await expect(top.getByLabel('密码', { exact: true })).toBeDisabled()

  const code = top.getByLabel('验证码')
  await code.fill('12345')
  await button('验证并登录').click()
  await expect(page.getByText('验证码应为6位数字')).toBeVisible()
  // Five digits are refused in the page, so the one request is still that of the first attempt.
  expect(app.sent('login')).toHaveLength(1)

  await button('重发').click()
  // A second may pass before the check looks, hence two accepted labels.
  await expect(button('60s').or(button('59s'))).toBeDisabled()
  await code.fill('123456')
  await button('验证并登录').click()
  await expectPersonalCentre(app)
})

test('a frozen account is unfrozen on the spot and signs in; a banned one is told so', async ({ app, page }) => {
  const { signIn } = await openLogin(app)
  await signIn('banned')
  await page.getByRole('dialog', { name: '账号已封禁' }).getByRole('button', { name: '返回登录' }).click()

  await signIn('frozen')
  const alert = page.getByRole('dialog', { name: '账号已冻结' })
  // The alert shows the address only in masked form, and the person has to type it in full.
  // Another address is refused before any code is entered.
  await expect(alert).toContainText('fr***@norv.test')
  await alert.getByLabel('绑定邮箱').fill('somebody@norv.test')
  await alert.getByRole('button', { name: '发送验证码' }).click()
  await expect(page.getByText('邮箱与账号绑定的邮箱不一致')).toBeVisible()
  await alert.getByLabel('绑定邮箱').fill('frozen@norv.test')
  await alert.getByRole('button', { name: '发送验证码' }).click()
  await alert.getByLabel('验证码').fill('123456')
  await alert.getByRole('button', { name: '确认解冻' }).click()
  await expect(alert).toBeHidden()

  // Unfreezing does not sign in by itself; the form has to be sent again.
  await signIn('frozen')
  await expectPersonalCentre(app)
})

test('a mailed code signs in without a password', async ({ app, page }) => {
  const { top, button } = await openLogin(app)
  await top.getByRole('radio', { name: '验证码登录' }).click()
  // The address lacks the last part of its domain, and the page turns it down.
  await top.getByLabel('邮箱').fill('demo@norv')
  await button('获取').click()
  await expect(page.getByText('请输入正确的邮箱')).toBeVisible()

  await top.getByLabel('邮箱').fill('second@norv.test')
  await button('获取').click()
  await expect(button('60s').or(button('59s'))).toBeDisabled()
  await expect(top.getByLabel('验证码')).toBeFocused()
  await top.getByLabel('验证码').fill('123456')
  await button('登录').click()
  await expectPersonalCentre(app)
  // Comparing the whole list also proves that the bad address caused no sign-in request, and that
  // the device id sent is the one the phone keeps.
  expect(app.sent('email_login')).toEqual([
    expect.objectContaining({ email: 'second@norv.test', device_id: await stored(app, 'app_device_id') }),
  ])
})

test('a shown code signs in once another phone has confirmed it; a refused one is replaced', async ({ app }) => {
  const { world } = app.service
  // Set before the page opens, so that its polling soon notices what the other phone does.
  qrCodes(world).poll_interval = 0.3
  const login_token = world.signIn(world.accounts[1]!)
  // Without the agreement the page asks for a refresh instead of waiting for a scan. Ticking the
  // box and refreshing then brings a code.
  const { top, button } = await openLogin(app, { agreed: false })
  await button('扫码登录').click()
  await expect(top.getByText('请刷新二维码')).toBeVisible()
  await top.getByRole('checkbox').click()
  await button('刷新二维码').click()
  await expect(top.getByText(/^请在网页端扫码确认（\d+s）$/)).toBeVisible()

  // A map keeps the order of insertion, so its last key is the newest code. With no code shown the
  // result is an empty string.
  const newestCode = () => [...qrCodes(world).shown.keys()].at(-1) ?? ''
  const refused = newestCode()
  await otherPhone(app, 'app_qr_scan', { token: refused, login_token })
  await expect(top.getByText('扫码成功，待确认')).toBeVisible()
  await otherPhone(app, 'app_qr_unscan', { token: refused, login_token })
  await expect(top.getByText('扫码已取消，正在重新生成...')).toBeVisible()
  // The new code must be on show before `newestCode` is read again, or the confirmation below
  // could go to the refused one.
  await expect(top.getByText(/^请在网页端扫码确认/)).toBeVisible()
  expect(newestCode()).not.toBe(refused)

  await otherPhone(app, 'app_qr_confirm', { token: newestCode(), login_token })
  await expectPersonalCentre(app)
})

test("this phone lets another one in, or doesn't", async ({ app, page }) => {
  // Both codes count as scanned by the first account already, so the test can begin at the
  // confirmation. They last 60 seconds.
  const { world } = app.service
  for (const token of ['a'.repeat(32), 'b'.repeat(32)])
    qrCodes(world).shown.set(token, { state: 'scanned', expires: Date.now() + 60_000, by: world.accounts[0] })
  // Gives back a function, because `expect.poll` has to look afresh on each try. A token that is
  // no longer there yields undefined.
  const state = (letter: string) => () => qrCodes(world).shown.get(letter.repeat(32))?.state

  await app.openSignedIn(`/pages/login/qr-confirm?token=${'a'.repeat(32)}&scene=web`)
  await expect(app.top.getByRole('heading', { name: '网页端登录请求' })).toBeVisible()
  // Only the first confirmation stays without a reply; the page must keep its button so that a
  // second press can succeed.
  app.service.faults.set('app_qr_confirm', { answer: 'nothing', times: 1 })
  await app.top.getByRole('button', { name: '确认登录' }).click()
  await expect(page.getByText('网络错误，请重试')).toBeVisible()
  await app.top.getByRole('button', { name: '确认登录' }).click()
  await expect.poll(state('a')).toBe('confirmed')
  await expect(app.top).toHaveAttribute('data-route', 'pages/index/index')

  // Going to an address that differs only after the `#` would not load the document anew. The
  // blank page in between forces a fresh start.
  await page.goto('about:blank')
  await page.goto(`/#/pages/login/qr-confirm?token=${'b'.repeat(32)}`)
  // Without `scene=web` in the address the heading speaks of an app.
  await expect(app.top.getByRole('heading', { name: 'App端登录请求' })).toBeVisible()
  await app.top.getByRole('button', { name: '取消登录' }).click()
  await expect.poll(state('b')).toBe('cancelled')
})
