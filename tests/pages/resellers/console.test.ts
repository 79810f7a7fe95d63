import { captchas } from '../../../service/captcha'
import { inviteCodeOf } from '../../../service/resellers/store'
import { home, slide } from '../accounts/captcha'
import { expect, test, type App } from '../app'
import { agentSession, heldKeys, resellerOf, stored, unfold } from './agent'

const expectPage = (app: App, route: string) => expect(app.top).toHaveAttribute('data-route', `pages/${route}`)
const type = (app: App, label: string, text: string) => app.top.getByLabel(label, { exact: true }).fill(text)
const agree = (app: App) => app.top.getByRole('checkbox', { name: '我已阅读并同意' }).click()

test('signs in beside the developer, works on his keys with his own token, and is stopped by a ban', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/agent/index')
  await expectPage(app, 'agent/login')
  await type(app, '账号', 'kaka2025')
  await type(app, '密码', 'agent1234')
  await agree(app)
  await app.tap('登录')
  await expect(page.getByRole('dialog', { name: '账号已封禁' })).toBeVisible()
  await app.choose('我知道了')
  await type(app, '账号', ' agent ')
  await app.tap('登录')
  await expect(page.getByText('欢迎回来，张小满')).toBeVisible()
  await expect(app.cards).toHaveCount(20)

  await app.tap('应用')
  const card = app.cards.filter({ hasText: '云剪辑大师' })
  await expect(card).toContainText('********')
  await card.getByRole('button', { name: '查看' }).click()
  await expect(card).not.toContainText('********')
  const keys = heldKeys(app).filter(({ appid }) => appid === 3)
  const key = Object.assign(keys[0] ?? { kami: '' }, { status: 'used', mac: 'DEVICE-0123456789', note: '' })
  await card.getByRole('button', { name: '卡密管理' }).click()
  await expect(app.top.getByText(`共 ${keys.length} 个卡密`)).toBeVisible()

  await unfold(app, key.kami)
  await expect(app.cards.first()).toContainText('DEVICE-0123456789')
  await expect(app.cards.first().getByRole('button', { name: /踢下线|删除|私有数据|到期时间/ })).toHaveCount(0)
  await app.tap(/^备注/)
  await page.getByPlaceholder('输入备注').fill('老客户')
  await app.choose('保存')
  await app.tap('解绑')
  await app.choose('确定')
  await expect(app.top.getByRole('button', { name: '解绑' })).toBeHidden()
  await app.tap('封禁')
  await expect(app.top.getByRole('button', { name: '解封' })).toBeVisible()
  expect(key).toMatchObject({ note: '老客户', mac: '', status: 'banned' })

  resellerOf(app).status = 0
  await app.pullDown()
  await expectPage(app, 'agent/login')
  expect(app.service.world.sessions.has(await stored(app, 'user_token'))).toBe(true)
})

test('only the service itself ends the sign-in on the personal page', async ({ app, page }) => {
  app.service.faults.set('agent_check', { answer: 'error page' })
  await app.open('/pages/agent/mine', agentSession(app))
  await expect.poll(() => app.sent('agent_check').length).toBe(1)
  await expect(app.top.getByRole('button', { name: '刷新资料' })).toHaveAttribute('aria-busy', 'false')
  await app.tap('刷新资料')
  await expect(page.getByText('网络错误')).toBeVisible()
  await expect(app.top.getByText('旧名字')).toBeVisible()

  app.service.faults.clear()
  await app.tap('刷新资料')
  await expect(app.top.getByText('¥ 868.50')).toBeVisible()

  resellerOf(app).status = 0
  await app.tap('刷新资料')
  await expectPage(app, 'agent/login')
  expect(await stored(app, 'agent_token')).toBeNull()
  await app.tap('返回')
  await expect(app.top.getByRole('heading', { name: '选择你的身份' })).toBeVisible()
})

test('clearing the cache keeps him and his theme; the choice of mode stays open', async ({ app, page }) => {
  await app.openSignedIn('/pages/agent/settings', agentSession(app))
  await app.tap(/^深色模式/)
  await app.choose('深色模式')
  await expect(page.locator('html')).toHaveClass(/dark-mode/)
  await app.tap(/^清除缓存/)
  await app.choose('确定')
  await expect(page.getByText('已清除')).toBeVisible()
  expect(await stored(app, 'user_token')).toBeNull()
  await page.reload()
  await expect(app.top.getByRole('button', { name: /^深色模式/ })).toContainText('已开启')

  await app.tap('打开模式选择')
  await app.top.getByRole('button', { name: /我是代理商/ }).waitFor()
  // Neither store brings the old mode back at the next start.
  await page.goto('/?again#/pages/mode-select/mode-select')
  await app.top.getByRole('button', { name: /我是代理商/ }).click()
  await expect(app.cards).toHaveCount(20)
})

test('registers by an invite link, and is let in at once', async ({ app }) => {
  const [developer] = app.service.world.accounts
  await app.open(`/pages/agent/register?invitecode=${developer && inviteCodeOf(developer)}`)
  for (const [label, text] of Object.entries({ 账号: 'xiaoli', 密码: 'secret1 ', QQ: '123456', 邮箱: 'li@norv.test' }))
    await type(app, label, text)
  await app.tap('获取')
  await expect(app.top.getByRole('button', { name: /^\d+s$/ })).toBeVisible()
  await type(app, '验证码', '123456')
  await agree(app)
  await app.tap('注册')
  await expect(app.top.getByText('暂无卡密')).toBeVisible()
  expect(resellerOf(app, 'xiaoli')).toMatchObject({ owner: developer?.uid, pass: 'secret1 ' })
  expect(await stored(app, 'norv_app_mode')).toBe('agent')
})

test('passes a puzzle for the code, the registration and the sign-in; without a token he is sent to the door', async ({
  app,
  page,
}) => {
  const [developer] = app.service.world.accounts
  app.service.world.config.captcha = { open: 4, login: 1, reg: 1, czpass: 1 }
  async function solvePuzzle(act: string) {
    const slider = page.getByRole('slider')
    await expect(slider).toHaveAttribute('aria-disabled', 'false')
    await slide(page, slider, home(app))
    await expect.poll(() => app.sent(act).at(-1)?.local_captcha_token).toBeTruthy()
    await expect(slider).toBeHidden()
  }
  await page.route(/act=agent_register$/, async route => {
    const response = await app.service.fetch(
      new Request(route.request().url(), {
        method: 'POST',
        headers: route.request().headers(),
        body: route.request().postData(),
      }),
    )
    await route.fulfill({ json: { ...(await response.json()), token: undefined, msg: '' } })
  })

  await app.open('/pages/agent/login')
  await app.tap(/去注册/)
  const form = {
    账号: 'xiaoli',
    密码: 'secret1',
    QQ: '123456',
    邮箱: 'li@norv.test',
    验证码: '123456',
    邀请码: developer ? inviteCodeOf(developer) : '',
  }
  await expectPage(app, 'agent/register')
  for (const [label, text] of Object.entries(form)) await type(app, label, text)
  await app.tap('获取')
  await solvePuzzle('agent_register_sendcode')
  await agree(app)
  await app.tap('注册')
  await solvePuzzle('agent_register')
  await expectPage(app, 'agent/login')
  expect(await stored(app, 'agent_token')).toBeNull()

  await type(app, '账号', 'xiaoli')
  await type(app, '密码', 'secret1')
  await agree(app)
  await app.tap('登录')
  await solvePuzzle('agent_login')
  await expectPage(app, 'agent/kami')
})

test('resets his password behind a captcha that the phone knew nothing of, and signs in with it', async ({
  app,
  page,
}) => {
  await app.open('/pages/agent/login')
  await expect.poll(() => app.sent('appconfig').length).toBeGreaterThan(0)
  app.service.world.config.captcha = { open: 6, login: 0, reg: 0, czpass: 1 }
  await app.tap('忘记密码？')
  await type(app, '邮箱', 'agent@norv.test')
  await app.tap('获取')
  await expect(page.getByText('请先完成图形验证')).toBeVisible()

  const asked = () => [...captchas(app.service.world).asked.values()].findLast(({ scene }) => scene === 'agent_czpass')
  const slider = app.top.getByRole('slider')
  await expect.poll(asked).toBeDefined()
  await expect(slider).toBeVisible()
  await app.top.getByPlaceholder(/^请输入(答案|验证码)$/).fill(asked()?.solution ?? '')
  await slider.press('PageUp', { delay: 250 })
  await slider.press('End')
  await slider.press('Enter')
  await expect(app.top.getByRole('button', { name: /^\d+s$/ })).toBeVisible()

  for (const [label, text] of Object.entries({ 验证码: '123456', 新密码: '12345 ', 确认密码: '12345 ' }))
    await type(app, label, text)
  await app.tap('重置密码')
  await app.choose('去登录')
  await expectPage(app, 'agent/login')
  await type(app, '账号', 'agent')
  await type(app, '密码', '12345 ')
  await agree(app)
  await app.tap('登录')
  await expectPage(app, 'agent/kami')
})
