/*
 * Binds a QQ number in the browser and sets the notices that go with it. Faults stand for lost,
 * failed and missing replies, after which the page has to agree with what the service holds.
 */
import { expect, test } from '../app'

const PAGE = '/pages/mine/qq-bind'

test('an account is bound with the bot’s code, and then chooses its notices', async ({ app, page }) => {
  await app.openSignedIn(PAGE)
  const command = app.top.getByText(/^绑定 \d{6}$/)
  const first = await command.innerText()
  await app.tap('刷新绑定码')
  await expect(command).not.toHaveText(first)
  await app.tap('提交绑定')
  await expect(page.getByRole('status').getByText('请输入认证码')).toBeVisible()

  // The spaces must not spoil the code.
  await app.top.getByPlaceholder('请输入认证码').fill(' 123456 ')
  // The binding succeeds without a reply, so the page has to find out by itself that the account
  // is bound.
  app.service.faults.set('app_qq_bind_submit', { answer: 'lost' })
  await app.tap('提交绑定')
  await expect(app.top.getByText('机器人状态')).toBeVisible()

  const transfers = app.top.getByRole('checkbox', { name: /转账转让/ })
  await transfers.click()
  await expect(page.getByText('通知类型已保存')).toBeVisible()
  expect(app.sent('app_qq_security_notice_set')).toMatchObject([{ enabled: '1', types: 'login,transfer' }])
  app.service.faults.set('app_qq_security_notice_set', { answer: 'nothing' })
  await transfers.click()
  await expect.poll(() => app.sent('app_qq_security_notice_set')).toHaveLength(2)
  // The second change was not saved, so the box returns to the last state the service accepted.
  await expect(transfers).toBeChecked()
})

test('a missing QQ number is told only by the service, which is asked again on the way back', async ({ app }) => {
  // The default only satisfies the type. The account is the world's own object, so changing its
  // number here changes what the service answers.
  const [account = { qq: '' }] = app.service.world.accounts
  account.qq = ''
  app.service.faults.set('app_qq_bind_info', { answer: 'nothing', times: 1 })
  await app.openSignedIn(PAGE)
  await expect(app.top.getByText('加载失败')).toBeVisible()
  // A failed load says nothing about the number, so the page must not claim that it is missing.
  await expect(app.top.getByText('账号尚未填写 QQ 号码')).toBeHidden()
  await app.tap('重新加载')
  await app.tap('去完善资料')
  await expect(app.top).toHaveAttribute('data-route', 'pages/mine/edit-profile')
  // Changed while the profile page lies on top; the page below shows it only if it asks again on
  // return.
  account.qq = '10001'
  await app.tap('返回')
  await expect(app.top.getByText('请使用账号 QQ：10001')).toBeVisible()
  await expect(app.top.getByText(/^绑定 \d{6}$/)).toBeVisible()
})
