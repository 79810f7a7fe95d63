/*
 * Exercises the account security page: the secondary password, the verification mode, the login
 * password, bindings, mail notices and the device limit. The tests set the service's stores or
 * faults first, change something through the cards and sheets, and compare the page with what was
 * sent, stored on the phone or saved. A recurring rule is that values the phone has kept may be
 * shown, but nothing is saved on their strength alone.
 */
import { dangerStore } from '../../../service/security/danger'
import { loginLimits } from '../../../service/security/sessions'
import { mailNotices } from '../../../service/security/settings'
import { expect, test, type App } from '../app'
import { expectRoute, expectText, fill, stored } from './phone'

const SECURITY = '/pages/settings/account-security'
const UID = 10086
/**
 * The title is matched from its beginning, as the name of a card goes on with its current value.
 * The first match wins where several buttons begin alike.
 */
const card = (app: App, title: string) => app.top.getByRole('button', { name: new RegExp(`^${title}`) }).first()

test('an account goes from red to green, and back when its secondary password is turned off', async ({ app, page }) => {
  await app.openSignedIn(SECURITY)
  await expectText(app, '未设置二次密码，账号存在重大安全隐患')

  // A way of verifying leads to what it lacks.
  await card(app, '安全验证').click()
  await page.getByRole('switch', { name: '启用验证' }).click()
  await page.getByRole('radio', { name: /^二次密码 \+/ }).click()
  await fill(app, { 新二次密码: '890123', 确认二次密码: '890123' })
  await app.choose('下一步')
  await app.choose('获取验证码')
  await expect(page.getByLabel('邮箱验证码')).toBeFocused()
  await app.choose('取消')
  // Leaving the proof returns to the form with its input intact, and the code mailed before is
  // good for the second try.
  await expect(page.getByLabel('新二次密码')).toHaveValue('890123')
  await app.choose('下一步')
  await fill(app, { 邮箱验证码: '123456' })
  await app.choose('验证并保存')
  await expectText(app, '已开启部分保护，建议完善所有安全项')

  await card(app, '安全验证').click()
  // Saving the password did not switch verification on, and opening the sheet shows the settings
  // in force. Nothing has been touched yet, so nothing is sent.
  await app.choose('保存设置')
  await expectText(app, '配置没有变化，无需保存')
  await page.getByRole('switch', { name: '启用验证' }).click()
  await app.choose('保存设置')
  await fill(app, { 二次密码: '890123' })
  await app.choose('验证并保存')
  await expectText(app, '已开启全方位防护，账号处于极高安全状态')

  // A change is proved in the way that is in force.
  await card(app, '安全验证').click()
  await page.getByRole('radio', { name: /^二次密码 \+/ }).click()
  await app.choose('保存设置')
  await fill(app, { 二次密码: '890123' })
  await app.choose('验证并保存')
  await expect(card(app, '安全验证')).toContainText('二次密码+邮箱')
  // The mode being saved asks for both proofs, but the change itself needed only the password:
  // `email_code` goes out empty.
  expect(app.sent('app_danger_verify_config_set').at(-1)).toMatchObject({
    enabled: '1',
    mode: 'both',
    secondary_password: '890123',
    email_code: '',
  })
  // The phone's own copy has to follow the saved settings, since other visits start from it.
  expect(await stored(app, 'user_sec_pwd_status')).toMatchObject({
    is_set: true,
    danger_enabled: true,
    danger_mode: 'both',
  })

  await page.reload()
  await card(app, '二次密码').click()
  await fill(app, { 原二次密码: '111222', 新二次密码: '246802', 确认二次密码: '246802' })
  await app.choose('确认修改')
  await expectText(app, '原二次密码不正确')
  await app.choose('关闭二次密码')
  await app.choose('继续关闭')
  await app.choose('获取验证码')
  await expectText(app, '验证码已发送至de***@norv.test')
  await fill(app, { 邮箱验证码: '123456' })
  await app.choose('验证并关闭')
  // Verification rested on the password that is now gone, so turning that off ends it too and the
  // page is back at its first warning.
  await expect(card(app, '安全验证')).toContainText('未开启')
  await expectText(app, '未设置二次密码，账号存在重大安全隐患')
})

test('a new password waits for the real bindings, goes as typed, and signs out', async ({ app }) => {
  const [account] = app.service.world.accounts
  // Stays in force until `faults.clear()`. The bindings seeded in the next line differ from the
  // real ones, so using them would show in the saved account.
  app.service.faults.set('get_info', { answer: 'nothing' })
  await app.openSignedIn(SECURITY, { user_qq: '99999', user_email: 'last@norv.test' })
  await app.tap(/^登录密码/)
  await fill(app, { 修改密码: 'abcde' })
  await app.choose('确定')
  await expectText(app, '密码不能少于6位')
  // The trailing space makes the sixth character, so `abcde` is too short and `abcde ` is long
  // enough.
  await fill(app, { 修改密码: 'abcde ' })
  await app.choose('确定')
  await fill(app, { 确认密码: 'abcde ' })
  await app.choose('确定')
  await expectText(app, '网络错误')
  // Without the real bindings no update may go out at all, as it could overwrite them.
  expect(app.sent('update_user')).toEqual([])

  app.service.faults.clear()
  // The sheet has kept both entries, so one more tap is enough once the service replies.
  await app.choose('确定')
  await expectText(app, '密码已修改，需要重新登录')
  await app.choose('确定')
  await expectRoute(app, 'pages/login/login')
  expect(account).toMatchObject({ pass: 'abcde ', qq: '10001', email: 'demo@norv.test' })
  expect(
    await Promise.all(['user_token', 'user_qq', 'user_sec_pwd_status', 'manual_logout'].map(key => stored(app, key))),
  ).toEqual([null, null, null, '1'])
})

test('a binding keeps the other one, also when that was saved without a reply', async ({ app }) => {
  const [account] = app.service.world.accounts
  // A QQ number of `0` stands for no binding, as the card shows below.
  account!.qq = '0'
  await app.openSignedIn(SECURITY, { login_history: [{ email: 'demo@norv.test' }] })
  await expect(card(app, '电子邮箱')).toContainText('de***@norv.test')
  await expect(card(app, 'QQ 账号')).toContainText('尚未绑定')

  // The change is saved but its reply gets lost. The card must show the new number even though the
  // sheet is still open and has to be cancelled.
  app.service.faults.set('update_user', { answer: 'lost', times: 1 })
  await card(app, 'QQ 账号').click()
  await fill(app, { 绑定QQ: '12345678' })
  await app.choose('确定')
  await expect(card(app, 'QQ 账号')).toContainText('123****78')
  await app.choose('取消')

  await card(app, '电子邮箱').click()
  await fill(app, { 绑定邮箱: ' lin@norv.test ' })
  await app.choose('确定')
  await expectText(app, '邮箱绑定成功')
  // The number saved without a reply must survive the change of the email; an outdated copy would
  // put `0` back. The spaces around the address are dropped.
  expect(account).toMatchObject({ qq: '12345678', email: 'lin@norv.test' })
  expect(await stored(app, 'login_history')).toMatchObject([{ email: 'lin@norv.test' }])
})

test('nothing is changed from a default or from the cache', async ({ app, page }) => {
  const { world, faults } = app.service
  dangerStore(world).protections.set(UID, { enabled: true, mode: 'email', secondaryPassword: '' })
  mailNotices(world).set(UID, { enabled: 1, types: ['password', 'danger'] })
  for (const act of ['app_secondary_password_status', 'app_email_security_notice_info'])
    faults.set(act, { answer: 'error page' })
  // The cache says that verification is off while the service has it on, and both status requests
  // fail. Acting on either would be wrong.
  await app.openSignedIn(SECURITY, { user_sec_pwd_status: { is_set: false, danger_enabled: false } })
  const notices = app.top.getByRole('switch', { name: '邮箱安全通知' })
  await expect(notices).toBeChecked()
  await notices.click()
  await expectText(app, '安全状态获取失败，请重试')
  await card(app, '安全验证').click()
  // One request comes from loading the page and one from this tap. The sheet stays closed because
  // neither brought an answer.
  await expect.poll(() => app.sent('app_secondary_password_status').length).toBe(2)
  await expect(page.getByRole('dialog', { name: '危险操作验证' })).toBeHidden()

  faults.clear()
  await notices.click()
  await expectText(app, '已关闭邮箱安全通知')
  // A single entry proves that the earlier tap sent nothing. The types are those set in the
  // service, passed back unchanged.
  expect(app.sent('app_email_security_notice_set')).toMatchObject([{ enabled: '0', types: 'password,danger' }])
  await card(app, '安全验证').click()
  await expect(page.getByRole('switch', { name: '启用验证' })).toBeChecked()
})

test('notice types and the device limit are saved, or fall back', async ({ app }) => {
  await app.openSignedIn(SECURITY)
  const type = (name: string) => app.top.getByRole('checkbox', { name: new RegExp(`^${name}`) })
  app.service.faults.set('app_email_security_notice_set', { answer: 'error page', times: 1 })
  await type('危险操作').click()
  await expectText(app, '设置失败')
  await expect(type('危险操作')).not.toBeChecked()
  await type('登录提醒').click()
  await expectText(app, '通知类型已保存')
  // The second request no longer carries `danger`: a choice that could not be saved is not taken
  // along with the next one.
  expect(app.sent('app_email_security_notice_set').map(({ types }) => types)).toEqual(['login,danger', 'login'])

  await app.tap(/^设备上限/)
  await app.choose('最多 2 台设备')
  await expect(card(app, '设备上限')).toContainText('最多 2 台')
  await app.tap(/^设备上限/)
  await expect(app.page.getByRole('dialog').locator('[aria-current=true]')).toHaveText('最多 2 台设备')
  await app.choose('取消')
  // Zero is shown as no limit, yet it counts as set by the administrator, so the user can't change
  // it. The trip to the device page and back lets the card pick it up.
  loginLimits(app.service.world).fixed.set(UID, 0)
  await app.tap('设备管理')
  await expect(app.top.locator('div', { hasText: /^有效设备/ })).toHaveText('有效设备2')
  await app.tap('返回')
  await app.tap(/管理员：不限制/)
  await expectText(app, '该账号已由管理员设置上限')
})

test('the bindings that the personal centre knows show without the service', async ({ app }) => {
  await app.openSignedIn('/pages/mine/mine')
  // The personal centre must have its data before the service falls silent, since the cards are
  // filled from it.
  await expectText(app, '账号：demo')
  app.service.faults.set('get_info', { answer: 'nothing' })
  await app.tap('设置')
  await app.tap(/^账号与安全/)
  await expect(card(app, '电子邮箱')).toContainText('de***@norv.test')
  await expect(card(app, 'QQ 账号')).toContainText('10001')
})

test('bindings that could not be loaded are not called missing', async ({ app }) => {
  app.service.faults.set('get_info', { answer: 'nothing' })
  await app.openSignedIn(SECURITY)
  await expect(card(app, 'QQ 账号')).toContainText('查询失败，点击重试')
  await expect(app.top).not.toContainText('尚未绑定')
  app.service.faults.clear()
  // While the bindings are unknown a tap on the card loads them again. The first tap does no more
  // than that here.
  await card(app, '电子邮箱').click()
  await expect(card(app, '电子邮箱')).toContainText('de***@norv.test')
})
