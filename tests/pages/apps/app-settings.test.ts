import { expect, test } from '../app'
import { card, expectToast, LIST, pick, sheet, stored, tapOn } from './words'

test('update settings open only with their record, and save no password that was not typed', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  app.service.faults.set('app_update_config', { answer: 'error page', times: 1 })
  await tapOn(app, '影音助手 Pro', '更新')
  await expectToast(app, '加载失败')
  await expect(sheet(app, '更新配置')).toBeHidden()

  await tapOn(app, '影音助手 Pro', '更新')
  await expect(page.getByLabel('外链密码')).toHaveValue('8x2k')
  await page.getByText('下载密码').click()
  await expect(page.getByLabel('外链密码')).toBeHidden()
  await page.getByRole('switch', { name: '下载密码' }).click()
  await expect(page.getByLabel('外链密码')).toHaveValue('')
  await page.getByLabel('版本号').fill('3.3')
  await app.choose('保存')
  await expect(card(app, '影音助手 Pro')).toContainText('V3.3')
  expect(app.sent('app_update_config').at(-1)).toMatchObject({
    lanzou_pass: '',
    type: 'other',
    appgg: '3.2 版已支持 4K 线路，欢迎体验。',
  })
})

test('a new cipher gets keys of its own, and half an RSA pair replaces nothing', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await tapOn(app, '影音助手 Pro', '安全传输')
  await pick(app, '加密类型', '3DES-CBC加密')
  await app.choose('随机')
  await app.choose('保存')
  await expect(card(app, '影音助手 Pro').getByRole('group', { name: 'ProtKEY' })).toContainText('未设置')
  expect(stored(app, 1).safe).toMatchObject({
    mi_type: 10,
    aes_key: expect.stringMatching(/^\w{24}$/),
    aes_iv: expect.stringMatching(/^\w{8}$/),
    heartbeat_timeout: '120',
  })

  await tapOn(app, '影音助手 Pro', '安全传输')
  await pick(app, '加密类型', 'RSA非对称加密')
  await app.choose('一键生成RSA密钥对')
  await expect(page.getByLabel('RSA私钥')).toHaveValue(/^-----BEGIN RSA PRIVATE KEY/)
  expect(app.sent('generateRSAKeyPair')).toEqual([{}])
  await page.route('**/user/ajax.php*', route => route.fulfill({ json: { code: 0, public_key: 'half' } }))
  await app.choose('一键生成RSA密钥对')
  await expectToast(app, '生成失败')
  await expect(page.getByLabel('RSA公钥')).toHaveValue(/^-----BEGIN PUBLIC KEY/)
})

for (const data of [[], {}, null])
  test(`the prices ${JSON.stringify(data)} ${data ? 'open on the defaults' : 'are a failure'}`, async ({
    app,
    page,
  }) => {
    await page.route('**/app/api/index.php', route =>
      route.request().postData()?.includes('app_agent_config_get')
        ? route.fulfill({ json: { code: 0, data } })
        : route.fallback(),
    )
    await app.openSignedIn(LIST)
    await tapOn(app, '云剪辑大师', '代理配置')
    if (data) return expect(page.getByLabel('普通代理提卡差价')).toHaveValue('0.01')
    await expectToast(app, '加载失败')
    await expect(sheet(app, '代理配置')).toBeHidden()
  })

test('sets reseller prices, the subscription label and interface names', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await tapOn(app, '云剪辑大师', '代理配置')
  await page.getByLabel('默认天卡价格').fill('1,5')
  await app.choose('保存')
  await expectToast(app, '默认卡密价格：「默认天卡价格」请输入数字')
  await page.getByRole('radio', { name: /^独立模式/ }).click()
  await page.getByLabel('天卡', { exact: true }).nth(1).fill('0.8')
  await page.getByLabel('周卡', { exact: true }).nth(1).fill('')
  await app.choose('保存')
  await expect(sheet(app, '代理配置')).toBeHidden()
  const [sent, ...others] = app.sent('app_agent_config_save')
  expect(others).toEqual([])
  expect(sent).toMatchObject({
    appid: '3',
    price_mode: 'independent',
    power7_dayprice: '0.8',
    power7_weekprice: '0.00',
  })
  expect(sent).not.toHaveProperty('dayprice')

  await tapOn(app, '云剪辑大师', '订阅')
  await expect(page.getByLabel('自定义标识')).toHaveValue('创作者')
  await page.getByRole('radio', { name: /^VIP/ }).click()
  await page.getByRole('radio', { name: /^自定义/ }).click()
  await app.choose('保存')
  await expectToast(app, '请输入自定义会员标识')
  await page.getByLabel('自定义标识').fill(' 导演 ')
  await app.choose('保存')
  await expect(sheet(app, '订阅设置')).toBeHidden()
  expect(stored(app, 3).ff_svip).toBe('导演')

  await tapOn(app, '云剪辑大师', '接口名')
  await app.choose('删除')
  await expectToast(app, '至少保留一项')
  await page.getByLabel('原接口名称').fill('notice')
  await page.getByLabel('新接口名称').fill('公告')
  await app.choose('+ 添加映射')
  await app.choose('保存')
  await expect.poll(() => stored(app, 3).api_config).toBe('{"original_names":["notice"],"new_names":["公告"]}')
})

test('the card and the card-key sheet share their switches', async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await tapOn(app, '影音助手 Pro', '卡密配置')
  await page.getByRole('switch', { name: '登录验证IP' }).click()
  await pick(app, '解绑限制', '仅原设备可解绑')
  await app.choose('保存')
  await expect(card(app, '影音助手 Pro').getByRole('switch', { name: '验证IP' })).toBeChecked()
  expect(stored(app, 1).kmset).toMatchObject({ km_unmachine: 'y', logo_time: '120' })
})

test('the card-key settings page offers nothing to save until it has the settings', async ({ app, page }) => {
  app.service.faults.set('kami_kmset_get', { answer: 'nothing', times: 1 })
  await app.openSignedIn('/pages/kami/kmset?id=1x')
  await expect(app.top.getByText('加载失败')).toBeVisible()
  await expect(app.top.getByRole('button', { name: '保存配置' })).toBeHidden()
  await app.tap('重新加载')
  await page.getByLabel('卡密解绑扣时长').fill('6')
  await app.tap('保存配置')
  await app.choose('确定')
  await expectToast(app, '保存成功')
  expect(stored(app, 1).kmset).toMatchObject({ km_change_num: '6', logon_check_in: 'y', mac_time: '30' })
})
