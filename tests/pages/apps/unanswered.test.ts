/*
 * Checks what a user sees when the service did its work but the reply never came, or came without
 * the record it promised. Faults are set on the test service, or on the page's own requests,
 * before the act that has to meet them. The screen is then compared with its earlier text or with
 * what the service keeps, so the page has to fetch the new state by itself.
 */
import { expect, test, type App } from '../app'
import { card, expectToast, LIST, stored, tapOn } from './words'

/**
 * The fault is used up by one request, so the reload that follows is answered as usual.
 */
const lose = (app: App, act: string) => app.service.faults.set(act, { answer: 'lost', times: 1 })

for (const [url, act, button, answer] of [
  ['/pages/app-list/recycle', 'app_recycle_restore', '恢复', '确认恢复'],
  ['/pages/kami/recycle', 'kami_recycle_restore', '恢复', ''],
  ['/pages/kami/device', 'kami_device_delete', '删除', '确认删除'],
  ['/pages/kami/private-data', 'kami_private_data_delete', '删除', '确认删除'],
  ['/pages/variable-list/variable-list', 'app_variable_delete', '删除', '删除'],
  ['/pages/app-transfer/records', 'app_application_transfer_cancel', '撤回转让', '确认撤回'],
] as const)
  test(`the list shows what ${act} did, although its reply was lost`, async ({ app }) => {
    await app.openSignedIn(url)
    const first = app.top.locator('article').first()
    const before = (await first.textContent()) ?? ''
    lose(app, act)
    await first.getByRole('button', { name: button, exact: true }).click()
    // An empty answer means that the button acts without a question, as for kami_recycle_restore.
    if (answer) await app.choose(answer)
    await expect(first).not.toHaveText(before)
  })

for (const [url, act] of [
  ['/pages/variable-list/variable-edit?id=300', 'app_variable_get'],
  ['/pages/cloud-function/cloud-function-edit?id=40', 'app_cloud_function_get'],
  ['/pages/app-transfer/app-transfer?appid=1', 'app_application_transfer_info'],
] as const)
  test(`a success of ${act} without its record opens no form`, async ({ app, page }) => {
    // The act is looked for in the body of a request, or in its address if it has no body;
    // requests for other acts go on.
    await page.route('**/app/api/index.php*', route =>
      (route.request().postData() ?? route.request().url()).includes(act)
        ? route.fulfill({ json: { code: 0, data: [] } })
        : route.fallback(),
    )
    await app.openSignedIn(url)
    // This wait has to come first: a page that is still loading has no text boxes either.
    await expect(app.top.getByRole('button', { name: '重新加载' })).toBeVisible()
    await expect(app.top.getByRole('textbox')).toHaveCount(0)
  })

test('a card shows the key that was saved without a reply', async ({ app }) => {
  await app.openSignedIn(LIST)
  const keyRow = card(app, '影音助手 Pro').getByRole('group', { name: 'ProtKEY' })
  await keyRow.getByRole('button', { name: '查看' }).click()
  const before = stored(app, 1).safe.rc4_key
  await tapOn(app, '影音助手 Pro', '安全传输')
  await app.choose('随机')
  lose(app, 'app_safe_config')
  await app.choose('保存')
  await expectToast(app, '网络错误')
  // Nothing is sent a second time, so the row has to take the new key from the service.
  await app.choose('取消')
  await expect(keyRow).not.toContainText(before)
  await expect(keyRow).toContainText(stored(app, 1).safe.rc4_key)
})

test('who goes back during a transfer hears how it went, and the list shows one whose reply was lost', async ({
  app,
}) => {
  async function transfer(name: string) {
    await tapOn(app, name, '转让')
    await app.tap(/^南风工作室/)
    await app.tap('确认转让应用')
    await app.choose('继续转让')
    await app.slide()
  }
  await app.openSignedIn(LIST)
  lose(app, 'app_application_transfer_submit')
  await transfer('影音助手 Pro')
  await expectToast(app, '网络错误，可使用原请求重试')
  await app.tap('返回')
  await expect(card(app, '影音助手 Pro')).toContainText('延迟转让中')

  const release = await app.holdBack('app_application_transfer_submit')
  await transfer('批量工具箱')
  await expect(app.top.getByText('转让处理中')).toBeVisible()
  await app.tap('返回')
  await expect(card(app, '批量工具箱')).toBeAttached()
  // Let go only once the list is back, so the toast has to appear after its page was left.
  release()
  await expectToast(app, '应用转让已提交')
})
