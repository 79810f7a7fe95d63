/*
 * Covers the making and importing of keys: limits on the count, lost replies, double clicks, the
 * shapes in which new keys may arrive, and the fields sent for each type. Some tests let the
 * service make real keys and compare the page with its store. Others answer a single operation
 * through a page route and let the remaining requests fall through to the service. Such a route
 * has to be in place before the button that sends the request is pressed.
 */
import { cardKeyStore } from '../../../service/card-keys'
import { expect, test } from '../app'

test('makes ten keys once, whatever happens on the way, and copies them', async ({ app, page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await app.openSignedIn('/pages/kami/kami')
  await app.top.getByRole('button', { name: '添加卡密' }).click()
  const sheet = page.getByRole('dialog', { name: '生成卡密' })
  const send = sheet.getByRole('button', { name: '生成', exact: true })
  await sheet.getByLabel('自定义前缀').fill('VIP_')
  // One more than the limit of 100, which must be stopped before a request is made.
  await sheet.getByLabel('生成数量').fill('101')
  await send.click()
  await expect(page.getByText('数量限制为1-100张')).toBeVisible()
  expect(app.sent('kami_add')).toEqual([])

  await sheet.getByLabel('生成数量').fill('10')
  // The first attempt gets no answer, once. The form must keep its values, and the next attempt
  // has to ask before it sends, since keys may already have been made.
  app.service.faults.set('kami_add', { answer: 'nothing', times: 1 })
  await send.click()
  await expect(page.getByText('请求失败')).toBeVisible()
  await expect(sheet.getByLabel('自定义前缀')).toHaveValue('VIP_')

  app.service.faults.set('kami_add', { delay: 300 })
  await expect(send).toBeEnabled()
  // Both clicks run in one callback in the page, so no wait for an enabled button comes between
  // them. The delayed reply keeps the request open for longer.
  await send.evaluate((button: HTMLElement) => {
    button.click()
    button.click()
  })
  await app.choose('仍要提交')
  const done = page.getByRole('dialog', { name: '生成成功' })
  await expect(done).toContainText('已成功生成 10 张卡密')
  // One request is the unanswered attempt and one the confirmed attempt; the double click adds
  // none.
  expect(app.sent('kami_add')).toHaveLength(2)
  expect(app.sent('kami_add')[1]).toMatchObject({
    appid: '1',
    type: 'code',
    km_time: 'day',
    num: '10',
    length: '10',
    private_data_mode: 'manual',
    private: '[]',
  })

  await done.getByRole('button', { name: '复制' }).click()
  await expect(page.getByText('全部卡密已复制')).toBeVisible()
  const copied = (await page.evaluate(() => navigator.clipboard.readText())).split(/\r?\n/)
  // New keys stand at the front of the store. Both lists are sorted before comparing, so the order
  // of the copied keys is free.
  const made = cardKeyStore(app.service.world)
    .keys.slice(0, 10)
    .map(key => key.kami)
  expect(copied.toSorted()).toEqual(made.toSorted())
  // The length of 10 does not count the prefix: VIP_ and ten characters make 14.
  for (const key of copied) await expect(app.top.getByText(key)).toHaveText(/^VIP_[A-Za-z\d]{10}$/)
})

test('takes over a pasted list, but no key twice', async ({ app, page }) => {
  await app.openSignedIn('/pages/kami/kami?appid=1')
  await app.top.getByRole('button', { name: '添加卡密' }).click()
  await page.getByRole('radio', { name: '导入' }).click()
  const sheet = page.getByRole('dialog', { name: '导入卡密' })
  const send = sheet.getByRole('button', { name: '导入', exact: true })
  const list = sheet.getByLabel('请粘贴卡密')
  // The application is already given in the address, so there is no button to choose it.
  await expect(sheet.getByRole('button', { name: '归属应用' })).toHaveCount(0)

  // The blank line is not counted, but the repeated key is, which gives 3. The repetition is
  // refused only on sending.
  await list.fill('OLD-1\n\nOLD-2\nOLD-1\n')
  await expect(sheet.getByText('共 3 条卡密')).toBeVisible()
  await send.click()
  await expect(page.getByText('导入的卡密列表中不允许有重复')).toBeVisible()
  // Places 0 to 100 give 101 different keys, so it is the limit and not a repetition that stops
  // them.
  await list.fill(Array.from({ length: 101 }, (_, place) => `OLD-${place}`).join('\n'))
  await send.click()
  await expect(page.getByText('单次最多导入100条卡密')).toBeVisible()
  expect(app.sent('kami_import')).toEqual([])

  await expect(page.locator('.toast')).toHaveCount(0)
  await list.fill('OLD-1\n\nOLD-2\n')
  // Going to the other mode and back must keep the pasted list, as it is sent below without being
  // filled in again.
  await page.getByRole('radio', { name: '生成' }).click()
  await page.getByRole('radio', { name: '导入' }).click()
  await sheet.getByRole('button', { name: '数据模式' }).click()
  await page.getByRole('button', { name: '选择私有数据模板' }).click()
  await expect(sheet.getByText('已选择模板：高清线路')).toBeVisible()
  await send.click()
  await expect(page.getByText('成功导入 2 张卡密')).toBeVisible()
  expect(app.sent('kami_import')).toMatchObject([
    { appid: '1', kmlist: 'OLD-1\nOLD-2', private_data_mode: 'template', private_template_id: '1' },
  ])
  await expect(app.top.getByText('OLD-2')).toBeVisible()
})

// The keys may come as an object whose numbers have gaps, or as text with a line end after the
// last key. Both must count as 2: a gap or the final line end is no key.
for (const [shape, kms] of Object.entries({ map: { 3: 'KEY-A', 7: 'KEY-B' }, text: 'KEY-A\r\nKEY-B\r\n' })) {
  test(`offers new keys that come as a ${shape}`, async ({ app, page }) => {
    await page.route('**/app/api/index.php', route =>
      route.request().postData()?.includes('act=kami_add')
        ? route.fulfill({ json: { code: 0, msg: '', data: { kms } } })
        : route.fallback(),
    )
    await app.openSignedIn('/pages/kami/kami')
    await app.tap('添加卡密')
    await app.choose('生成')
    await expect(page.getByText('已成功生成 2 张卡密')).toBeVisible()
  })
}

// Both cases first set a custom range for random keys. Choosing 随机卡 again keeps hour and longuse,
// while changing to 次数卡密 must leave both fields out, although km_time is custom either way.
for (const [type, range] of Object.entries({ 随机卡: ['hour', 'longuse'], 次数卡密: [undefined, undefined] }))
  test(`a range chosen for random keys goes ${range[0] ? 'with' : 'nowhere but with'} them: ${type}`, async ({
    app,
  }) => {
    await app.openSignedIn('/pages/kami/kami')
    await app.tap('添加卡密')
    await app.choose(/^卡密类型/)
    await app.choose('随机卡')
    await app.choose(/^随机模式/)
    await app.choose('自定义范围')
    await app.choose(/^卡密类型/)
    await app.choose(type)
    await app.choose('生成')
    await expect.poll(() => app.sent('kami_add')).toMatchObject([{ km_time: 'custom' }])
    // The poll above has made sure that a request exists. Without it, the case that expects two
    // undefined values would pass on an empty list.
    const [{ min_time, max_time } = {}] = app.sent('kami_add')
    expect([min_time, max_time]).toEqual(range)
  })

test('a registration code that does not come with the answer is a failure; the next one is shown', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/kami/kami')
  await app.tap('添加卡密')
  await app.choose(/^卡密类型/)
  await app.choose('注册机卡密')
  await app.choose(/^截止日期/)
  await app.choose('确定')
  await app.choose(/^截止时间/)
  await app.choose('确定')
  await page.getByLabel('客户端机器码').fill('ABC-123')
  // The route reads this variable at each request, so assigning it later changes the next answer
  // without a new route.
  let data: object | null = null
  await page.route('**/app/api/index.php', route =>
    route.request().postData()?.includes('act=kami_regmachine')
      ? route.fulfill({ json: { code: 0, msg: '生成成功', data } })
      : route.fallback(),
  )
  await app.choose('生成')
  // The answer carries code 0 and a message of success, but without data there is no code to show,
  // so it must count as a failure.
  await expect(page.getByText('生成失败')).toBeVisible()
  data = { registration_code: 'A1B2-C3D4' }
  await app.choose('生成')
  await expect(page.getByRole('dialog', { name: '生成成功' })).toContainText('A1B2-C3D4')
})
