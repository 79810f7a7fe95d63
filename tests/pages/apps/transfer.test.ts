import { appStore } from '../../../service/apps'
import { expect, test, type App } from '../app'
import { card, LIST, tapOn } from './words'

const appWith = (app: App, id: number) => appStore(app.service.world).find(other => other.id === id)

/** The user goes to another app and comes back. */
const stepOut = ({ page }: App) =>
  page.evaluate(() => {
    for (const value of ['hidden', 'visible']) {
      Object.defineProperties(document, {
        visibilityState: { value, configurable: true },
        hidden: { value: value === 'hidden', configurable: true },
      })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })

async function submit(app: App) {
  await app.tap('确认转让应用')
  await app.choose('继续转让')
  await expect(app.page.getByRole('slider')).toBeVisible()
  await stepOut(app)
  await app.slide()
}

test('a transfer goes out as confirmed and once, is withdrawn, and can be made anew', async ({ app, page }) => {
  await app.openSignedIn('/pages/app-transfer/app-transfer?appid=2')
  await app.tap(/^南风工作室/)
  await expect(app.top.getByText('当前为24 小时转让，可在设置中修改')).toBeVisible()
  app.service.faults.set('app_application_transfer_submit', { answer: 'lost', times: 1 })
  await submit(app)
  await expect(page.getByText('网络错误，可使用原请求重试')).toBeVisible()
  await submit(app)
  await expect(page.getByText('应用转让已提交')).toBeVisible()
  const [first, second] = app.sent('app_application_transfer_submit')
  expect(first).toMatchObject({
    delay_minutes: '1440',
    receiver_uid: '10087',
    request_id: expect.stringMatching(/^AT\d+_[0-9a-z]{10}$/),
  })
  expect(second).toEqual({ ...first, danger_ticket: expect.not.stringMatching(first?.danger_ticket ?? '') })

  await app.choose('查看记录')
  const record = app.cards.filter({ hasText: '批量工具箱' })
  await record.getByRole('button', { name: '撤回转让' }).click()
  await app.choose('确认撤回')
  await expect(record).toContainText('已撤回')
  expect(appWith(app, 2)?.transfer).toBeUndefined()
  await app.tap('转入')
  await expect(app.cards).toHaveCount(1)

  await app.tap('返回')
  await expect(app.top.getByText('当前为实时转让，可在设置中修改')).toBeVisible()
  await submit(app)
  await expect(page.getByText('应用转让成功')).toBeVisible()
  expect(appWith(app, 2)?.owner).toBe(10087)
})

for (const answer of [undefined, 'lost'] as const)
  test(`withdrawing an unanswered transfer makes the next one a new one (the withdrawal's reply: ${answer ?? 'received'})`, async ({
    app,
    page,
  }) => {
    await app.openSignedIn('/pages/app-transfer/app-transfer?appid=2')
    await app.tap(/^南风工作室/)
    app.service.faults.set('app_application_transfer_submit', { answer: 'lost', times: 1 })
    await submit(app)
    await expect(page.getByText('网络错误，可使用原请求重试')).toBeVisible()

    await app.tap('转让记录 ›')
    app.service.faults.set('app_application_transfer_cancel', { answer })
    const record = app.cards.filter({ hasText: '批量工具箱' })
    await record.getByRole('button', { name: '撤回转让' }).click()
    await app.choose('确认撤回')
    await expect(record).toContainText('已撤回')
    if (answer) await app.choose('暂不撤回')
    await app.tap('返回')
    await submit(app)
    await expect(page.getByText('应用转让成功')).toBeVisible()
  })

test('a delayed transfer is withdrawn by way of its notice on the card', async ({ app }) => {
  await app.openSignedIn(LIST)
  await tapOn(app, '桌面便签', /^延迟转让中/)
  await app.tap('撤回转让')
  await app.choose('确认撤回')
  await expect(app.cards.first()).toContainText('已撤回')
  await app.tap('返回')
  await expect(card(app, '桌面便签')).not.toContainText('延迟转让中')
})

test("a failed withdrawal doesn't look like a success, and is reported once", async ({ app, page }) => {
  await app.openSignedIn(LIST)
  await tapOn(app, '桌面便签', /^延迟转让中/)
  await app.tap('撤回转让')
  const refusal = { code: 1, msg: '转让已完成，不能撤回', data: null }
  await page.route(
    '**/app/api/index.php',
    route =>
      route.request().postData()?.includes('transfer_cancel') ? route.fulfill({ json: refusal }) : route.fallback(),
    { times: 1 },
  )
  await app.choose('确认撤回')
  await expect(page.locator('.toast')).toHaveText(`错误${refusal.msg}`)

  app.service.faults.set('*', { answer: 'nothing' })
  await app.choose('确认撤回')
  await expect(page.locator('.rows-failure')).toHaveCount(2)
  await expect(page.locator('.toast', { hasText: '网络错误' })).toHaveCount(1)
})

test('a sign-in that ends before the proof leads to signing in again', async ({ app, page }) => {
  await app.openSignedIn('/pages/app-transfer/app-transfer?appid=2')
  await app.tap(/^南风工作室/)
  app.service.faults.set('app_secondary_password_status', { answer: 'signed out' })
  await app.tap('确认转让应用')
  await app.choose('继续转让')
  await expect(page.getByRole('dialog', { name: '登录已失效' })).toBeVisible()
})

test('a late lookup confirms nobody, the account must match, and the mode follows the setting', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/app-transfer/app-transfer?appid=1', { app_transfer_delay_minutes: '15' })
  const uid = app.top.getByRole('textbox', { name: '接收方UID' })
  app.service.faults.set('app_application_transfer_receiver', { delay: 1000, times: 1 })
  const late = page.waitForResponse(response => response.request().postData()?.includes('receiver_uid=10087') ?? false)
  await uid.fill('10087')
  await app.tap('确认接收方')
  await uid.fill('10088')
  await late
  await app.tap('确认接收方')
  await expect(app.top.getByText('账号：device · UID：10088')).toBeVisible()
  await expect.poll(() => app.isInReach(app.top.getByLabel('输入接收方账号二次确认'))).toBe(true)

  const send = app.top.getByRole('button', { name: '确认转让应用' })
  await app.top.getByLabel('输入接收方账号二次确认').fill('Device')
  await expect(send).toBeDisabled()
  await app.top.getByLabel('输入接收方账号二次确认').fill(' device ')
  await expect(send).toBeEnabled()

  await app.tap(/^转让方式/)
  await expect(app.top.getByRole('radio', { name: /^实时转让/ })).toBeChecked()
  await app.top.getByRole('radio', { name: /^1 小时转让/ }).click()
  await app.tap('返回')
  await expect(app.top.getByText('当前为1 小时转让，可在设置中修改')).toBeVisible()
  await uid.fill('1008')
  await expect(send).toBeDisabled()
})

test('the bin restores an application, and is emptied whole with a ticket', async ({ app, page }) => {
  await app.openSignedIn('/pages/app-list/recycle')
  await expect(app.cards.last()).toContainText('1天后自动清除')
  await app.cards.first().getByRole('button', { name: '恢复' }).click()
  await app.choose('确认恢复')
  await expect(app.cards).toHaveCount(2)
  expect(appWith(app, 7)).toMatchObject({ deletedAt: undefined })

  await app.top.getByRole('searchbox').fill('签到')
  await app.top.getByRole('searchbox').press('Enter')
  await expect(app.cards).toHaveCount(1)
  await app.tap('清空')
  await expect(page.getByText('将永久删除回收站中的 2 个应用及关联数据，是否继续？')).toBeVisible()
  await app.choose('确认清空')
  await app.slide()
  await expect(app.top.getByText('没有找到相关应用')).toBeVisible()
  expect(app.sent('app_recycle_clear')[0]?.danger_ticket).toBeTruthy()
  await app.tap('清除')
  await expect(app.top.getByText('应用回收站为空')).toBeVisible()
})
