/*
 * Lets the assistant act on the developer's account and checks what really changed there. Requests
 * run through permissions, cards to confirm and, for dangerous ones, a slide. Balances and
 * applications are read from the service's world, so a message on the screen alone does not pass.
 * Lost, refused and stopped requests show when a repetition needs a warning.
 */
import { appsOf } from '../../../service/apps/store'
import { expect, test, type App } from '../app'
import { ask, ASSISTANT, composer, desk, dialog, openAssistant, said } from './words'

const developer = (app: App) => app.service.world.accounts[0]!
const toggle = (app: App, name: string) => app.page.getByRole('switch', { name }).click()

test('an application is made from an input card, once it has been reviewed', async ({ app, page }) => {
  await openAssistant(app)
  await ask(app, '创建一个应用')
  await app.choose('提交')
  await said(app, '请填写「应用名称」')
  await page.getByRole('textbox', { name: '应用名称' }).fill('截图助手')
  await page.getByRole('radio', { name: '免费' }).click()
  // A tap near the upper edge, outside the sheet, would close it; as something is filled in, it
  // asks first.
  await page.mouse.click(195, 20)
  await app.choose('继续编辑')
  await app.choose('提交')
  await said(app, '10 分钟内有效')
  // Submitting the card only prepares the action; nothing exists before it is confirmed.
  expect(appsOf(app.service.world, developer(app))[0]?.name).not.toBe('截图助手')
  await app.choose('确认应用')
  await said(app, '操作已生效')
  // The new application stands first in the list, and the free choice arrives as the switch 'n'.
  expect(appsOf(app.service.world, developer(app))[0]).toMatchObject({ name: '截图助手', kmset: { switch: 'n' } })
})

test('a transfer waits for permission, card and ticket, and happens once although its reply is lost', async ({
  app,
}) => {
  const before = developer(app).rmb
  await openAssistant(app)
  await app.tap(/^小诺 /)
  // The first attempt ends in a new login, after which the switch has to be turned and confirmed
  // again from the start.
  app.service.faults.set('app_secondary_password_status', { answer: 'signed out', times: 1 })
  await toggle(app, '危险应用操作')
  await app.choose('确认开启')
  await said(app, '登录已在其他设备失效')
  await toggle(app, '危险应用操作')
  await app.choose('确认开启')
  await app.slide()
  await said(app, '设置已保存')
  await app.choose('关闭')

  await ask(app, '给 second 转账 5 元')
  // A declined transfer costs nothing: only the second request below counts in the final balance.
  await app.choose('暂不执行')
  await ask(app, '给 second 转账 5 元')
  app.service.faults.set('ai_pending_action_execute', { answer: 'lost', times: 1 })
  await app.choose('确认并执行')
  // Confirming alone moves no money; the slide has to follow.
  expect(developer(app).rmb).toBe(before)
  await app.slide()
  await expect(dialog(app, '余额转账')).toContainText('可能已经生效')
  // The same action is confirmed again after its lost reply. The service must not carry it out
  // twice, so the balance falls by 500, which is 5 yuan, and not by 1000.
  await app.choose('确认并执行')
  await app.slide()
  await said(app, '操作已生效')
  expect(developer(app).rmb).toBe(before - 500)
})

test('a transfer that needs no review is repeated only after a warning, also after a restart and a cleared cache', async ({
  app,
  page,
}) => {
  // Set before the page opens, so that its first question already runs without a card.
  desk(app).permissions = {
    ai_app_manage_enabled: true,
    ai_dangerous_action_enabled: true,
    review_mode: 'all_auto_danger',
  }
  const before = developer(app).rmb
  await openAssistant(app)
  app.service.faults.set('ai_chat/', { answer: 'lost', times: 1 })
  await ask(app, '给 second 转账 5 元')
  await app.tap('重新发送')
  await app.choose('先去核对')
  // Typing the same question again is held back like the button, and the text returns to the
  // composer.
  await ask(app, '给 second 转账 5 元')
  await app.choose('先去核对')
  await expect(composer(app)).toHaveValue('给 second 转账 5 元')
  // One transfer was made although no answer arrived; the two held back added none.
  expect(developer(app).rmb).toBe(before - 500)

  await app.tap('重新发送')
  await app.choose('仍要发送')
  await said(app, '操作已生效')
  // The conversation has to be in the cloud before the cache is cleared, or the page could not
  // show it again.
  await expect.poll(() => JSON.stringify(desk(app).snapshot)).toContain('已向')
  await page.goto('about:blank')
  await page.goto('/#/pages/settings/settings')
  await app.tap(/^清除缓存/)
  await app.choose('清理缓存')
  await app.choose('确定')
  await said(app, '缓存已清除')
  await page.goto('about:blank')
  await page.goto(`/#${ASSISTANT}`)
  await app.tap('历史对话')
  await expect(app.top.getByRole('listitem').nth(3)).toBeVisible()
  await app.choose('关闭')
  await app.tap('重新回答')
  await app.choose('先去核对')
  // Two transfers in all: the one with the lost reply and the one sent in spite of the warning.
  expect(developer(app).rmb).toBe(before - 1000)
})

test('a question that was stopped or left may have taken effect; a refused or plainly answered one has not', async ({
  app,
}) => {
  desk(app).permissions.review_mode = 'all_auto'
  await openAssistant(app)
  let refusals = 1
  // Only the first request that carries messages is refused. It is answered here and never reaches
  // the service, so it is missing from the count at the end.
  await app.page.route('**/ai_chat.php', route =>
    route.request().postData()?.includes('&messages=') && refusals-- > 0
      ? route.fulfill({ json: { code: -1, msg: '请求过于频繁' } })
      : route.fallback(),
  )
  await ask(app, '我的余额是多少？')
  // Neither this nor the next tap brings up a warning: the first follows a refusal, the second a
  // plain answer.
  await app.tap('重新发送')
  await app.tap('重新回答')
  await expect(app.cards.last()).toContainText('2/2')

  // One delay is for the answer that gets stopped, the other for the application whose page is
  // left; the repetition between them is not sent.
  app.service.faults.set('ai_chat/', { delay: 20_000, times: 2 })
  await app.tap('重新回答')
  await app.tap('停止回答')
  await app.tap('重新回答')
  await app.choose('先去核对')

  await ask(app, '创建应用「截图助手」')
  await app.top.getByRole('navigation').getByRole('button', { name: '更多' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/more/more')
  await app.page.goto('about:blank')
  await app.page.goto(`/#${ASSISTANT}`)
  // The first question and its answer are cards 0 and 1, so 2 is the question that was left.
  await app.cards.nth(2).getByRole('button', { name: '编辑' }).click()
  await app.choose('保存并重新发送')
  await app.choose('先去核对')
  await expect(dialog(app, '编辑消息')).toBeVisible()
  // Resent, regenerated, stopped and left make four; the repetitions met with a warning sent
  // nothing.
  expect(app.sent('ai_chat/')).toHaveLength(4)
})

test('what the service has done is shown as done; unknown permissions are locked, and the mode that asks nothing is not revived', async ({
  app,
  page,
}) => {
  desk(app).permissions = {
    ai_app_manage_enabled: true,
    ai_dangerous_action_enabled: true,
    review_mode: 'all_auto_danger',
  }
  // The service keeps its permissions and acts by them, but the page cannot read them.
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
  // Exactly one change is sent. Turning dangerous actions off also replaces the mode that asked
  // nothing with 'always'.
  expect(app.sent('ai_app_permissions_set')).toMatchObject([
    { ai_app_manage_enabled: '1', ai_dangerous_action_enabled: '0', review_mode: 'always' },
  ])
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
  // Three memories with the new one, two after its deletion.
  await expect(dialog(app, '记忆与偏好').getByRole('article')).toHaveCount(2)
})

test('a setting is changed before the page that ends the answer opens', async ({ app, page }) => {
  await openAssistant(app)
  await ask(app, '切换到深色模式，然后打开首页')
  await expect(app.top).toHaveAttribute('data-route', 'pages/index/index')
  await expect(page.locator('html')).toHaveClass(/dark-mode/)
})
