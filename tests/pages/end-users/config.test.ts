/*
 * Opens the configuration of an application, saves it, and compares the request or the stored
 * record with what was loaded. The rule behind the tests is that a form is offered only for a
 * record that did load, and that saving keeps the fields nobody touched. Loading and saving of the
 * transport settings share the action app_safe_config, so a route or fault on that name can meet
 * both.
 */
import { appStore } from '../../../service/apps'
import { expect, test } from '../app'

test('names the application that it configures, and saves nothing over what it could not load', async ({
  app,
  page,
}) => {
  const { safe } = appStore(app.service.world)[0]!
  // No application of the developer has this id. The page falls back to the first one, names it,
  // and saves under its appid 1.
  await app.openSignedIn('/pages/app-user/user-config?appid=999')
  await expect(app.top.getByText('当前应用：影音助手 Pro')).toBeVisible()
  await app.top.getByLabel('注册赠送账号有效期').fill('86400')
  await app.tap('保存配置')
  await expect(page.getByText('保存成功')).toBeVisible()
  // Only the second period was typed; the other goes along with the value it was loaded with.
  expect(app.sent('app_user_config_save')).toMatchObject([{ appid: '1', zsvip: '259200', zsban: '86400' }])

  app.service.faults.set('app_safe_config', { answer: 'error page', times: 1 })
  await app.top.getByRole('radio', { name: /传输安全/ }).click()
  await expect(app.top.getByText('加载失败')).toBeVisible()
  // Without a loaded record there is nothing to save, so the button has to be gone as well.
  await expect(app.top.getByRole('button', { name: '保存配置' })).toBeHidden()
  await app.tap('重新加载')
  await expect(app.top.getByLabel('RC4 密钥')).toHaveValue(safe.rc4_key)

  await app.tap(/^数据加密类型/)
  await app.choose('AES-256-CBC加密(独立IV)')
  // AES in CBC mode takes an IV of 16 bytes, which these 16 characters fill exactly.
  await app.top.getByLabel('AES IV').fill('0123456789abcdef')
  await app.top.getByLabel('心跳失效时间（秒）').fill('300')
  await app.tap('保存配置')
  // The old record with three fields changed: a field lost or altered by the saving would fail the
  // comparison.
  await expect
    .poll(() => appStore(app.service.world)[0]?.safe)
    .toEqual({ ...safe, mi_type: 6, aes_iv: '0123456789abcdef', heartbeat_timeout: '300' })
})

test('a cipher that only the service knows goes by its name, and goes back without the catalogue', async ({
  app,
  page,
}) => {
  // The label comes from the catalogue in the answer. The unknown field extra must be sent back,
  // but the catalogue itself must not.
  const data = { mi_type: '20', mi_state: 'n', extra: 'kept', crypto_types: [{ value: 20, label: 'ChaCha20' }] }
  await page.route(/act=app_safe_config/, route => route.fulfill({ json: { code: 0, data } }))
  await app.openSignedIn('/pages/app-user/user-config?appid=2')
  await expect(app.top.getByText('当前应用：批量工具箱')).toBeVisible()
  await app.top.getByRole('radio', { name: /传输安全/ }).click()
  await expect(app.top.getByRole('button', { name: '数据加密类型 ChaCha20' })).toBeVisible()
  await app.tap('保存配置')
  await expect
    .poll(() => app.sent('app_safe_config'))
    .toMatchObject([{ id: '2', mi_type: '20', mi_state: 'n', extra: 'kept' }])
  expect(app.sent('app_safe_config')[0]).not.toHaveProperty('crypto_types')
})

test('an empty record is not taken for an application without protection', async ({ app, page }) => {
  // Code 0 reports success, yet the list has no fields. Read as settings it would look like
  // protection switched off, and saving would write that down.
  await page.route(/act=app_safe_config/, route => route.fulfill({ json: { code: 0, data: [] } }))
  await app.openSignedIn('/pages/app-user/user-config')
  await app.top.getByRole('radio', { name: /传输安全/ }).click()
  await expect(app.top.getByText('加载失败')).toBeVisible()
  await expect(app.top.getByRole('button', { name: '保存配置' })).toBeHidden()
})
