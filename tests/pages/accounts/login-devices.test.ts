/*
 * Drives the page of signed-in devices in a browser and holds it against the service's own
 * records. The tests put their sessions, protections, tickets or faults into `app.service`
 * directly, then act only through the page. What they compare afterwards is the page's text,
 * `world.sessions` or the requests that `app.sent` has kept. State that a page reads on loading
 * has to be in place before `openSignedIn`.
 */
import { dangerStore } from '../../../service/security/danger'
import { openSession } from '../../../service/security/sessions'
import { expect, test, type App } from '../app'
import { expectRoute, expectText, fill } from './phone'

const DEVICES = '/pages/settings/login-devices'
const device = (app: App, name: string) => app.top.getByRole('article', { name })

test('a device is signed out only with a proof, also while verification is off', async ({ app, page }) => {
  const { world, faults } = app.service
  // Opened before the page loads, so that its card is there to be clicked. The result is the key
  // that `world.sessions` is asked for below.
  const stranger = openSession(world, world.accounts[0]!, { device_id: 'x', platform: 'HarmonyOS' })
  await app.openSignedIn(DEVICES)
  async function signOut() {
    await device(app, 'HarmonyOS 设备').getByRole('button', { name: '退出此设备' }).click()
    await app.choose('继续验证')
  }

  await signOut()
  await app.choose('获取验证码')
  await expect(page.getByLabel('邮箱验证码')).toBeFocused()
  await app.choose('取消')
  await signOut()
  // Cancelling the sheet does not restart the wait for a new code: the button still counts its
  // seconds when the sheet opens again.
  await expect(
    page.getByRole('dialog', { name: '安全身份验证' }).getByRole('button', { name: /^\d+秒$/ }),
  ).toBeDisabled()
  // The code is right and the fault hits the revocation itself, so the session has to survive a
  // reply that is no proper answer.
  faults.set('revoke_login_session', { answer: 'error page', times: 1 })
  await fill(app, { 邮箱验证码: '123456' })
  await app.choose('验证并退出设备')
  await expectText(app, '操作失败')
  expect(world.sessions.has(stranger)).toBe(true)

  // Verification is off here while a secondary password exists, and the sheet asks for that
  // password all the same.
  dangerStore(world).protections.set(10086, { enabled: false, mode: 'both', secondaryPassword: '246802' })
  await signOut()
  await fill(app, { 二次密码: '246802' })
  await app.choose('验证并退出设备')
  await expect(device(app, 'HarmonyOS 设备')).toContainText('已退出')
  expect(world.sessions.has(stranger)).toBe(false)

  for (const row of [/^退出其他所有设备/, /^退出所有网页登录/]) {
    await app.tap(row)
    await app.choose('继续验证')
    await fill(app, { 二次密码: '246802' })
    await app.choose('验证并退出设备')
    await expect(app.top.getByRole('button', { name: row })).toBeHidden()
  }
  // The list holds one pattern, so exactly one card without the mark of an ended session may
  // remain.
  await expect(app.cards.filter({ hasNotText: '已退出' })).toHaveText([/当前设备/])
})

test('an account without any proof is led to the security page', async ({ app }) => {
  app.service.world.accounts[0]!.email = ''
  await app.openSignedIn(DEVICES)
  await app.tap(/^退出其他所有设备/)
  await app.choose('继续验证')
  await app.choose('去设置')
  await expectRoute(app, 'pages/settings/account-security')
})

test('only the records of ended sessions can be deleted', async ({ app, page }) => {
  await app.openSignedIn(DEVICES)
  // A long press starts the selection. The button stays down until the box is ticked, which spares
  // the test a guessed waiting time.
  await device(app, '微信小程序').hover()
  await page.mouse.down()
  await expect(device(app, '微信小程序').getByRole('checkbox')).toBeChecked()
  await page.mouse.up()
  await device(app, 'iOS 设备').getByRole('heading').click()
  await device(app, 'Firefox').getByRole('heading').click()
  // Three rows were touched but two count, as the Firefox row does not join. The iOS session still
  // runs, and that one refuses the whole deletion.
  await app.tap('2 删除')
  await expectText(app, '未退出登录的用户不允许删除')

  await device(app, 'iOS 设备').getByRole('checkbox').click()
  await app.tap('1 删除')
  await app.choose('删除')
  await expect(device(app, '微信小程序')).toBeHidden()
  await expect(app.top.getByRole('checkbox')).toHaveCount(0)
})

test('a sign-in that the service has ended ends here too', async ({ app, page }) => {
  app.service.faults.set('login_sessions', { answer: 'signed out' })
  await app.openSignedIn(DEVICES)
  await expect(page.getByRole('dialog', { name: '登录已失效' })).toBeVisible()
})

test('where the service verifies by a slide, the button alone gets the ticket', async ({ app, page }) => {
  const answers: Record<string, object> = {
    app_secondary_password_status: { danger_verify_enabled: 1, danger_verify_mode: 'slide' },
    app_danger_slide_confirm: { ticket: 'slid' },
  }
  await page.route('**/app/api/index.php', route => {
    const data = answers[new URLSearchParams(route.request().postData() ?? '').get('act') ?? '']
    return data ? route.fulfill({ json: { code: 0, data } }) : route.fallback()
  })
  // The confirmation above is answered by the route, so the service has issued no ticket. It must
  // know `slid` before the revocation brings it.
  dangerStore(app.service.world).tickets.set('slid', { uid: 10086, purpose: 'login_device_revoke' })
  await app.openSignedIn(DEVICES)
  await app.tap(/^退出其他所有设备/)
  await app.choose('继续验证')
  const sheet = page.getByRole('dialog', { name: '安全身份验证' })
  await expect(sheet).toBeVisible()
  await expect(sheet.locator('input')).toHaveCount(0)
  await app.choose('验证并退出设备')
  await expect(device(app, 'iOS 设备')).toContainText('已退出')
  expect(app.sent('revoke_other_login_sessions')).toMatchObject([{ danger_ticket: 'slid' }])
})
