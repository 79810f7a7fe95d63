/*
 * Exercises transfers between two accounts, above all that confirmed money moves once however the
 * replies fail. fillIn and send carry a transfer from the form through confirmation to the slider;
 * the tests set faults around them and then compare dialogs, balances and request ids. A submit
 * that is "lost" was carried out without a reply, while one that gets "nothing" moved no money. A
 * retry of the same unanswered transfer reuses its request id, which lets the service recognise
 * it. Accounts 10086 and 10087 start with 28 650 and 1280 hundredths.
 */
import { DAY_MS, writeServiceTime } from '../../../src/api/time'
import { dangerStore } from '../../../service/security/danger'
import { ledgerOf } from '../../../service/wallet/ledger'
import { personOf } from '../../../service/wallet/people'
import { expect, test, type App } from '../app'

const field = (app: App, name: string) => app.top.getByRole('textbox', { name })
/**
 * Gives the sender's balance first and the receiver's second, in hundredths and straight from the
 * service, so a wrong display cannot hide a wrong booking.
 */
const balances = ({ service: { world } }: App) => [10086, 10087].map(uid => personOf(world, uid).rmb)

/**
 * The receiver has to be confirmed before the second account field can be used. The poll waits
 * until that field is in reach, since filling it earlier could act on a form that is still moving.
 */
async function fillIn(app: App, amount: string) {
  await field(app, '收款人UID').fill('10087')
  await app.tap('确认收款人')
  await expect.poll(() => app.isInReach(field(app, '输入收款账号二次确认'))).toBe(true)
  await field(app, '输入收款账号二次确认').fill('second')
  await field(app, '转账金额').fill(amount)
}

/**
 * Expects a completed form and an account without extra protection; with a secondary password a
 * proof dialog takes the place of the slider.
 */
async function send(app: App) {
  await app.tap('确认转账')
  await app.choose('继续转账')
  await app.slide()
}

test('a delayed transfer is checked, sent as confirmed, and taken back', async ({ app, page }) => {
  await app.openSignedIn('/pages/transfer/transfer', { transfer_delay_minutes: '30' })
  // One hundredth more than the balance of 286.50, the smallest amount that has to be refused.
  await fillIn(app, '286.51')
  await app.tap('确认转账')
  await expect(page.getByText('余额不足')).toBeVisible()
  // The letter is dropped on input, which leaves 12.5, the amount found in the request below.
  await field(app, '转账金额').fill('1a2.5')
  // The repeated account name is compared with its case, so the capital letter makes it wrong.
  await field(app, '输入收款账号二次确认').fill('Second')
  await app.tap('确认转账')
  await expect(page.getByText('请输入正确的收款账号')).toBeVisible()
  await field(app, '输入收款账号二次确认').fill('second')

  await app.tap('确认转账')
  await expect(page.getByRole('dialog', { name: '确认余额转账' })).toContainText(/南风工作室.*30 分钟.*¥12\.50/)
  // While the confirmation is open the form is inert, so what is sent cannot drift from what was
  // confirmed.
  await expect(app.top.locator('.remit-form')).toHaveAttribute('inert')
  await app.choose('继续转账')
  await app.slide()
  await expect(page.getByRole('dialog', { name: '转账已提交' })).toContainText(/预计到账.*¥274\.00/)
  expect(app.sent('app_transfer_submit')).toMatchObject([
    { receiver_uid: '10087', amount: '12.5', balance_type: 'rmb', delay_minutes: '30' },
  ])
  // The sender is charged at once, 28 650 − 1250 = 27 400, but the receiver stays at 1280 because
  // the delay of 30 minutes has not run out.
  expect(balances(app)).toEqual([27_400, 1280])

  // The answer to the withdrawal is lost; the records tell.
  await app.choose('查看记录')
  app.service.faults.set('app_transfer_cancel', { answer: 'lost' })
  await app.cards.first().getByRole('button', { name: '撤回转账' }).click()
  await app.choose('确认撤回')
  await expect(page.getByText('该转账已撤回')).toBeVisible()
  await expect(app.cards.first()).toContainText('已撤回')
  expect(balances(app)).toEqual([28_650, 1280])
  await app.tap('返回')
  await expect(app.top.getByText('当前可用 ¥ 286.50')).toBeVisible()
  await expect(app.top.getByText('已向 南风工作室 转账 ¥12.50')).toBeVisible()
})

test('a transfer that was confirmed is sent, or says that it was not: going back waits for it', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/transfer/transfer')
  await fillIn(app, '10')
  // Holds the slider's confirmation so that going back happens at the moment when the transfer is
  // already approved but not yet sent.
  const release = await app.holdBack('app_danger_slide_confirm')
  await send(app)
  await page.goBack()
  // The slider stays and shows that it is busy. Had going back closed it, the user would not learn
  // whether the money had left.
  await expect(page.getByRole('slider')).toHaveAttribute('aria-busy', 'true')
  release()
  await expect(page.getByRole('dialog', { name: '转账成功' })).toBeVisible()
  await expect(page.getByRole('slider')).toHaveCount(0)
})

test('money goes once through a lost reply, an error page and a restart', async ({ app, page }) => {
  const { faults } = app.service
  await app.openSignedIn('/pages/transfer/transfer')
  await fillIn(app, '200')
  faults.set('app_transfer_submit', { answer: 'lost', times: 1 })
  await send(app)
  // The app finds the paid transfer in the records but leaves the decision to the user; 286.50 −
  // 200.00 = 86.50 shows that it was charged.
  await expect(app.top.getByText('转账记录中有一笔相同的转账')).toBeVisible()
  await expect(app.top.getByText('当前可用 ¥ 86.50')).toBeVisible()

  faults.set('app_transfer_submit', { answer: 'error page', times: 1 })
  await send(app)
  // The third request for the records shows that the app has dealt with the error page; reloading
  // before that would cut its check short.
  await expect.poll(() => app.sent('app_transfer_records')).toHaveLength(3)

  const paid = ledgerOf(app.service.world).transfers.at(-1)
  // Moves the paid transfer 20 days back, so the app must recognise it without relying on its
  // being recent.
  const time = Date.now() - 20 * DAY_MS
  Object.assign(paid ?? {}, { time })
  await page.reload()
  // Written as 200.00 here and as 200 before the reload; both have to count as the same amount and
  // keep the same request id.
  await fillIn(app, '200.00')
  await send(app)
  await expect(page.getByRole('dialog', { name: '转账此前已完成' })).toContainText(
    `已于 ${writeServiceTime(time)} 完成 本次没有扣款`,
  )
  expect(new Set(app.sent('app_transfer_submit').map(({ request_id }) => request_id)).size).toBe(1)
  // However often it was submitted, 20 000 moved once: 28 650 becomes 8650 and 1280 becomes 21
  // 280.
  expect(balances(app)).toEqual([8650, 21_280])
  await app.choose('完成')

  // Once the outcome is known, the same again is a new transfer.
  await fillIn(app, '200')
  // Only 86.50 is left, so being refused for lack of money shows that this is no longer matched
  // with the paid transfer.
  await app.tap('确认转账')
  await expect(page.getByText('余额不足')).toBeVisible()
})

test('a retry that moves the money is a plain success; while the records are missing, it claims only that it was paid once', async ({
  app,
  page,
}) => {
  const { faults } = app.service
  const success = page.getByRole('dialog', { name: '转账成功' })
  // The first attempt gets no answer and moves nothing; the second repeats it with the fault used
  // up, so that one does the paying.
  async function sendTwice() {
    await fillIn(app, '20')
    faults.set('app_transfer_submit', { answer: 'nothing', times: 1 })
    await send(app)
    await expect(app.top.getByText('的结果尚未确认')).toBeVisible()
    await send(app)
  }
  await app.openSignedIn('/pages/transfer/transfer')
  await sendTwice()
  // 286.50 − 20.00 = 266.50, one payment for two attempts.
  await expect(success).toContainText(/当前余额.*¥266\.50/)
  await expect(success).not.toContainText('重新发起')
  await app.choose('完成')

  // With the records failing for good, the app cannot tell which of the attempts paid, so the
  // dialog may promise no more than a single charge.
  faults.set('app_transfer_records', { answer: 'nothing' })
  await sendTwice()
  await expect(success).toContainText('只扣款一次')
})

for (const act of ['app_secondary_password_status', 'app_danger_slide_confirm'])
  test(`a sign-in that ends at ${act} leads to signing in again`, async ({ app, page }) => {
    await app.openSignedIn('/pages/transfer/transfer')
    await fillIn(app, '8')
    // Set after the form is filled, so that the sign-in ends in the middle of the confirmation and
    // not while the receiver is looked up.
    app.service.faults.set(act, { answer: 'signed out' })
    await app.tap('确认转账')
    await app.choose('继续转账')
    // When the password status already reports the ended sign-in, the slider is never reached.
    if (act === 'app_danger_slide_confirm') await app.slide()
    await expect(page.getByRole('dialog', { name: '登录已失效' })).toBeVisible()
  })

test('a secondary password and a mailed code let a transfer through, and nothing less', async ({ app, page }) => {
  // Has to be set before the transfer is confirmed, because the app asks for the protection status
  // at that point.
  dangerStore(app.service.world).protections.set(10086, { enabled: true, mode: 'both', secondaryPassword: '654321' })
  await app.openSignedIn('/pages/transfer/transfer')
  await fillIn(app, '8')
  const proof = page.getByRole('dialog', { name: '危险操作身份验证' })
  await app.tap('确认转账')
  await app.choose('继续转账')
  await expect(proof).toContainText('将向 南风工作室（账号：second，UID：10087）转账 ¥8.00，资金将实时到账且不可撤销')
  await app.choose('取消')

  // Cancelling the proof sends nothing and keeps the form, so the same transfer can be confirmed
  // again without filling it in.
  await app.tap('确认转账')
  await app.choose('继续转账')
  await app.choose('获取验证码')
  await proof.getByLabel('邮箱验证码').fill('123456')
  await proof.getByLabel('二次密码').fill('111111')
  await app.choose('验证并继续')
  await expect(page.getByText('二次密码不正确')).toBeVisible()
  // A right mailed code with a wrong password must not let even one submit request out.
  expect(app.sent('app_transfer_submit')).toEqual([])
  await proof.getByLabel('二次密码').fill('654321')
  await app.choose('验证并继续')
  await expect(page.getByRole('dialog', { name: '转账成功' })).toContainText('¥278.50')
  // 28 650 − 800 = 27 850 and 1280 + 800 = 2080.
  expect(balances(app)).toEqual([27_850, 2080])
})

test('an unanswered transfer that was taken back is not reported as sent again', async ({ app, page }) => {
  await app.openSignedIn('/pages/transfer/transfer', { transfer_delay_minutes: '30' })
  await fillIn(app, '20')
  // The service books this transfer, so it can be taken back from the records although the app
  // never received an answer.
  app.service.faults.set('app_transfer_submit', { answer: 'lost', times: 1 })
  await send(app)
  await app.tap('核对转账记录')
  await app.cards.first().getByRole('button', { name: '撤回转账' }).click()
  await app.choose('确认撤回')
  await expect(app.cards.first()).toContainText('已撤回')
  await app.tap('返回')

  // This attempt still carries the unanswered transfer and learns that it was withdrawn. It
  // settles the doubt without moving money; the next one is a new transfer.
  await send(app)
  await expect(page.getByText('上次的转账已撤回，本次没有转出')).toBeVisible()
  await send(app)
  // The withdrawal had restored 286.50, so a single new transfer leaves 266.50.
  await expect(page.getByRole('dialog', { name: '转账已提交' })).toContainText('¥266.50')
})

test('an older transfer is not taken for the unanswered one, and another one does not settle it', async ({ app }) => {
  await app.openSignedIn('/pages/transfer/transfer')
  await app.tap(/azhe_tools/)
  await expect(app.top.getByText('账号已匹配，可以继续转账')).toBeVisible()
  await field(app, '转账金额').fill('50')
  app.service.faults.set('app_transfer_submit', { answer: 'nothing', times: 1 })
  await send(app)
  const doubt = app.top.getByText('转账记录中暂时没有这笔转账')
  await expect(doubt).toBeVisible()

  // The same receiver with another amount, then the same amount to another receiver. Both succeed,
  // yet neither may clear the doubt about the first transfer.
  await field(app, '转账金额').fill('1')
  await send(app)
  await app.choose('完成')
  await fillIn(app, '50')
  await send(app)
  await app.choose('完成')
  await expect(doubt).toBeVisible()
  // Another amount, and another receiver, each make another transfer.
  expect(new Set(app.sent('app_transfer_submit').map(({ request_id }) => request_id)).size).toBe(3)
})

test('a receiver who was looked up for another UID is dropped', async ({ app, page }) => {
  await app.openSignedIn('/pages/transfer/transfer')
  await app.tap(/qingning/)
  await expect(app.top.getByText('账号已匹配，可以继续转账')).toBeVisible()
  // Tapping an entry fills in more than the receiver: it also selects the balance to pay from.
  await expect(app.top.getByRole('radio', { name: '可提现余额', exact: true })).toBeChecked()

  // The lookup for 10087 is answered only after the field has been changed to 1008, so its result
  // belongs to a UID that is no longer there.
  const answer = await app.holdBack('app_transfer_receiver')
  await field(app, '收款人UID').fill('10087')
  await app.tap('确认收款人')
  await field(app, '收款人UID').fill('1008')
  answer()
  await expect(app.top.getByRole('button', { name: '确认收款人' })).toBeEnabled()
  // The receiver from the late answer must not count as confirmed, or money could go to an account
  // other than the one in the field.
  await app.tap('确认转账')
  await expect(page.getByText('请先确认收款人')).toBeVisible()
  await expect(field(app, '收款人UID')).toHaveValue('1008')
})

test('records fail, load, grow and filter; a waiting transfer arrives at once', async ({ app, page }) => {
  app.service.faults.set('app_transfer_records', { answer: 'nothing', times: 1 })
  await app.openSignedIn('/pages/transfer/records')
  await expect(app.top.getByText('记录加载失败')).toBeVisible()
  await app.tap('重新加载')
  await app.tap('加载更多')
  await expect(app.cards).toHaveCount(17)
  await expect(app.top.getByText('没有更多记录了')).toBeVisible()

  await app.top.getByRole('radio', { name: '转出' }).click()
  await expect(app.cards).toHaveCount(9)
  app.service.faults.set('app_transfer_arrive_now', { answer: 'nothing', times: 1 })
  await app.tap('立即到账')
  await app.choose('确认立即到账')
  // The first confirmation fails and leaves the dialog open, so the same button is pressed again
  // and this time succeeds.
  await app.choose('确认立即到账')
  await expect(page.getByText('已立即到账')).toBeVisible()
  await expect(app.cards.first()).toContainText(/-¥120\.00.*已完成/)
})
