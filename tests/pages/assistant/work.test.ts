import { appsOf } from '../../../service/apps/store'
import { expect, test, type App } from '../app'
import { ask, desk, dialog, openAssistant, said } from './words'

const developer = (app: App) => app.service.world.accounts[0]!
const toggle = (app: App, name: string) => app.page.getByRole('switch', { name }).click()

test('an application is made from an input card, once it has been reviewed', async ({ app, page }) => {
  await openAssistant(app)
  await ask(app, '创建一个应用')
  await app.choose('提交')
  await said(app, '请填写「应用名称」')
  await page.getByRole('textbox', { name: '应用名称' }).fill('截图助手')
  await page.getByRole('radio', { name: '免费' }).click()
  await page.mouse.click(195, 20)
  await app.choose('继续编辑')
  await app.choose('提交')
  await said(app, '10 分钟内有效')
  expect(appsOf(app.service.world, developer(app))[0]?.name).not.toBe('截图助手')
  await app.choose('确认应用')
  await said(app, '操作已生效')
  expect(appsOf(app.service.world, developer(app))[0]).toMatchObject({ name: '截图助手', kmset: { switch: 'n' } })
})

test('a transfer waits for permission, card and ticket, and happens once although its reply is lost', async ({ app }) => {
  const before = developer(app).rmb
  await openAssistant(app)
  await app.tap(/^小诺 /)
  await toggle(app, '危险应用操作')
  await app.choose('确认开启')
  await app.slide()
  await said(app, '设置已保存')
  await app.choose('关闭')

  await ask(app, '给 second 转账 5 元')
  await app.choose('暂不执行')
  await ask(app, '给 second 转账 5 元')
  app.service.faults.set('ai_pending_action_execute', { answer: 'lost', times: 1 })
  await app.choose('确认并执行')
  expect(developer(app).rmb).toBe(before)
  await app.slide()
  await expect(dialog(app, '余额转账')).toContainText('可能已经生效')
  await app.choose('确认并执行')
  await app.slide()
  await said(app, '操作已生效')
  expect(developer(app).rmb).toBe(before - 500)
})

test('what the service has done is shown as done; unknown permissions are locked, and the mode that asks nothing is not revived', async ({ app, page }) => {
  desk(app).permissions = { ai_app_manage_enabled: true, ai_dangerous_action_enabled: true, review_mode: 'all_auto_danger' }
  app.service.faults.set('ai_app_permissions_get', { answer: 'nothing' })
  await openAssistant(app)
  await ask(app, '停用云剪辑大师')
  await said(app, '操作已生效')

  await app.tap(/^小诺 /)
  await said(app, '权限加载失败，暂时无法修改')
  await expect(page.getByRole('switch', { name: 'AI 应用管理' })).toBeDisabled()
  app.service.faults.clear()
  await app.choose('重新加载')
  await toggle(app, '危险应用操作')
  await said(app, '设置已保存')
  expect(app.sent('ai_app_permissions_set')).toMatchObject([{ ai_app_manage_enabled: '1', ai_dangerous_action_enabled: '0', review_mode: 'always' }])
})

test('a memory is proposed, kept and deleted', async ({ app, page }) => {
  await openAssistant(app)
  await ask(app, '记住我周五发版')
  await app.choose('确认保存')
  await said(app, '记忆已保存')
  await app.tap(/^小诺 /)
  await app.choose(/^管理已保存记忆.*3 条/)
  await page.getByRole('article').filter({ hasText: '我周五发版' }).getByRole('button', { name: '删除' }).click()
  await app.choose('确认删除')
  await expect(dialog(app, '记忆与偏好').getByRole('article')).toHaveCount(2)
})

test('a setting is changed before the page that ends the answer opens', async ({ app, page }) => {
  await openAssistant(app)
  await ask(app, '切换到深色模式，然后打开首页')
  await expect(app.top).toHaveAttribute('data-route', 'pages/index/index')
  await expect(page.locator('html')).toHaveClass(/dark-mode/)
})
