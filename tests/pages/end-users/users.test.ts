/*
 * Works through the list of end users: searching, editing, adding, batches and deletion. The tests
 * prepare records in the service's store, act on the cards and dialogs, and read the same records
 * afterwards. Many of them change a record while a dialog is open or withhold a reply, because the
 * page must neither overwrite what happened meanwhile nor carry out an addition twice. The helpers
 * below open the page and find fields and dialogs by their exact names.
 */
import { endUserStore } from '../../../service/end-users'
import { expect, test, type App } from '../app'

const PAGE = '/pages/app-user/app-user'
/**
 * Hands out the service's own records and not copies, so a change sets the scene and a later read
 * shows what a request did.
 */
const usersOf = (app: App) => endUserStore(app.service.world).users
/**
 * Exact, because a name of one character such as 日 would otherwise match longer names that contain
 * it.
 */
const field = (app: App, name: string) => app.page.getByRole('textbox', { name, exact: true })
const dialog = (app: App, name: string) => app.page.getByRole('dialog', { name, exact: true })

/** Opens the card of the newest user, who is made to fit first. */
async function openFirst(app: App, given: Partial<ReturnType<typeof usersOf>[number]> = {}) {
  // Has to happen before the page opens, so that the first list already shows the given values.
  const user = Object.assign(usersOf(app)[0]!, given)
  await app.openSignedIn(PAGE)
  await app.cards.first().getByRole('button', { expanded: false }).click()
  return user
}

test('finds one among thousands, bans him, gives him a password and deletes him', async ({ app, page }) => {
  // Fixes the states that the steps below turn over. The empty name makes the question before
  // deletion use the account instead.
  const user = Object.assign(usersOf(app)[1500]!, { name: '', status: 'y', fen_check: 'n' })
  await app.openSignedIn(PAGE)
  await expect(app.top.getByText('全部 2600 个终端用户')).toBeVisible()
  await app.top.getByRole('searchbox').fill(user.user)
  await page.keyboard.press('Enter')
  // Waits for the search to narrow the list; with several cards the next locator would match more
  // than one button.
  await expect(app.cards).toHaveCount(1)
  await app.cards.getByRole('button', { expanded: false }).click()

  await app.tap('封禁账号')
  await expect(app.cards).toContainText('已封禁')
  expect(user.status).toBe('n')

  app.service.faults.set('appuser_action', { answer: 'nothing', times: 1 })
  const check = app.cards.getByRole('switch', { name: '积分检查' })
  await check.click()
  await expect(page.getByText('网络请求失败')).toBeVisible()
  // The action was not carried out, so the switch must show the old state and the next click must
  // ask for the same change again.
  await expect(check).not.toBeChecked()
  await check.click()
  await expect.poll(() => user.fen_check).toBe('y')

  await app.tap('重置密码')
  await page.getByPlaceholder('请输入新密码').fill(' n3w-pass ')
  await app.choose('确定')
  // The spaces around the typed password are cut off before it is sent.
  await expect.poll(() => user.pwd).toBe('n3w-pass')

  await app.tap('删除用户')
  await app.choose('取消')
  // Another action after the cancelled deletion gives a wrongly sent one time to show up in the
  // record of requests.
  await app.tap('激活账号')
  await expect.poll(() => user.status).toBe('y')
  expect(app.sent('appuser_action').map(({ action }) => action)).not.toContain('delete')

  await app.tap('删除用户')
  await expect(page.getByText(`确定永久删除用户"${user.user}"？此操作不可恢复。`)).toBeVisible()
  await app.choose('确认删除')
  await expect(app.top.getByText('没有找到符合条件的用户')).toBeVisible()
})

test('a balance ends at what was typed, after a purchase and after a lost reply', async ({ app, page }) => {
  const user = await openFirst(app, { rmb: 1250 })
  await app.tap(/^余额/)
  await expect(field(app, '编辑余额')).toHaveValue('12.50')
  // The balance is kept in hundredths. A purchase brings it to 20.00 while the dialog still shows
  // 12.50, and saving the untouched field must not set it back.
  user.rmb = 2000
  await app.choose('保存')
  await expect(dialog(app, '编辑余额')).toBeHidden()
  expect(user.rmb).toBe(2000)

  await app.tap(/^余额/)
  await field(app, '编辑余额').fill('30')
  app.service.faults.set('appuser_action', { answer: 'lost', times: 1 })
  await app.choose('保存')
  await expect(page.getByText('网络请求失败')).toBeVisible()
  await expect(app.top.locator('.enduser').first()).toContainText('¥30.00')
  await app.choose('保存')
  await expect(dialog(app, '编辑余额')).toBeHidden()
  // The service held 20.00, so reaching 30.00 takes 10.00. That addition was carried out although
  // its reply was lost, and the second save finds the goal reached and sends nothing.
  expect(app.sent('appuser_action')).toMatchObject([{ action: 'rmb_add', amount: '10.00' }])
  expect(user.rmb).toBe(3000)

  // The service carries the first try out while the developer is asked about it.
  await app.tap(/^余额/)
  await field(app, '编辑余额').fill('50')
  app.service.faults.set('appuser_action', { answer: 'error page', times: 1 })
  for (const answer of ['保存', '仍要提交', '保存']) await app.choose(answer)
  await expect(page.getByRole('dialog', { name: '可能已经生效' })).toBeVisible()
  // The goal of 50.00 is reached while the question stands open. Adding the missing 20.00 now
  // would end at 7000, so the page has to look at the balance again after the answer.
  user.rmb = 5000
  await app.choose('仍要提交')
  await expect(dialog(app, '编辑余额')).toBeHidden()
  expect(user.rmb).toBe(5000)
})

test('finds the present record of a user whose UID is part of many others, at once unless his account changed', async ({
  app,
}) => {
  // A search for 2 would match a great many UIDs, so the page needs a better way to find this
  // record again.
  const user = Object.assign(usersOf(app).at(-1)!, { uid: 2, user: 'the-oldest', fen: 7 })
  await app.openSignedIn(PAGE)
  await app.top.getByRole('searchbox').fill('the-oldest')
  await app.page.keyboard.press('Enter')
  await app.tap(/UID 2 /)
  // Counted after the card is open, so that the loads for opening and searching are left out.
  const shown = app.sent('appuser_list').length
  await app.tap(/^积分 7/)
  await field(app, '编辑积分').fill('10')
  await app.choose('保存')
  await expect.poll(() => user.fen).toBe(10)
  // A single further request for the list is enough while the account is still the one shown.
  expect(app.sent('appuser_list')).toHaveLength(shown + 1)

  // The account on the page is now out of date and no longer leads to the record. Finding it takes
  // longer, hence the 30 seconds below.
  user.user = 'renamed'
  await app.tap(/^积分 10/)
  await field(app, '编辑积分').fill('12')
  await app.choose('保存')
  await expect.poll(() => user.fen, { timeout: 30_000 }).toBe(12)
})

test.describe('abroad', () => {
  // Far from China on purpose: 09:05 on 3 February there is 20:05 on 2 February in New York, so a
  // date read on the browser's clock would be wrong.
  test.use({ timezoneId: 'America/New_York' })

  test("an edit saves what was edited, on China's clock, and undoes nothing that happened meanwhile", async ({
    app,
    page,
  }) => {
    const pic = 'https://pictures.norv.test/gone.png'
    // The picture fails to load and the default takes its place on the card, but saving must keep
    // the original address.
    await page.route(pic, route => route.abort())
    const user = await openFirst(app, { pic, name: '小鹿', fen: 7, vip: 0, ban: 0 })
    await expect(app.cards.first().locator('img')).toHaveAttribute('src', /app_default/)
    await app.tap('编辑资料')
    // These values change after the dialog was filled, and the save must leave them alone. The
    // time falls on a whole minute, so a form that holds only hours and minutes could not be
    // caught out by lost seconds.
    const meanwhile = { fen: 500, rmb: 9900, status: 'n', vip: 1_900_000_020 }
    Object.assign(user, meanwhile)

    await app.choose(/^账号到期/)
    // 30 February doesn't exist and must be refused rather than roll over into March.
    for (const [unit, typed] of Object.entries({ 年: '2027', 月: '2', 日: '30', 时: '9', 分: '5' }))
      await field(app, unit).fill(typed)
    await app.choose('确定')
    await expect(page.getByText('请输入正确的日期和时间')).toBeVisible()
    await field(app, '日').fill('3')
    await field(app, '分').press('Enter')
    await expect(dialog(app, '编辑用户')).toContainText('2027-02-03 09:05')

    // A name that may have arrived can still be taken back.
    await field(app, '昵称').fill('手误')
    app.service.faults.set('appuser_save', { answer: 'lost', times: 1 })
    await app.choose('保存')
    await expect(page.getByText('网络请求失败')).toBeVisible()
    // This is the name the dialog opened with. Compared with that alone there would be nothing to
    // save, although the service now holds the mistaken one.
    await field(app, '昵称').fill('小鹿')
    await app.choose('保存')
    await expect(dialog(app, '编辑用户')).toBeHidden()
    expect(user).toMatchObject({ ...meanwhile, pic, name: '小鹿', ban: Date.parse('2027-02-03T09:05+08:00') / 1000 })
    expect(app.sent('appuser_save').at(-1)).toMatchObject({ banDate: '2027-02-03', banTime: '09:05', pwd: '' })
  })
})

test('adds a user with a password that can be read and passed on', async ({ app, page }) => {
  await app.openSignedIn(PAGE)
  await app.tap('添加用户')
  await field(app, '昵称').fill('新朋友')
  await field(app, '账号').fill('new.friend')
  await expect(field(app, '密码')).toHaveAttribute('type', 'text')
  const pwd = await field(app, '密码').inputValue()
  // A password of six digits is filled in beforehand and shown as plain text.
  expect(pwd).toMatch(/^\d{6}$/)
  await app.choose('保存')
  await expect(page.getByText('请选择归属应用')).toBeVisible()
  await app.choose(/^归属应用/)
  await page.getByRole('radio', { name: '云剪辑大师' }).click()
  await app.choose('保存')
  await expect(app.cards.first()).toContainText('新朋友')
  // The new user stands first in the store, with the very password that was on the screen.
  expect(usersOf(app)[0]).toMatchObject({ appid: 3, user: 'new.friend', pwd })
})

test('gives time to many once, and steps back from a page that was deleted whole', async ({ app, page }) => {
  const state = endUserStore(app.service.world)
  // Twelve users at ten a page leave two on the second. Their equal end dates make the extension
  // easy to read off.
  state.users = state.users.slice(0, 12).map(user => ({ ...user, vip: 2_000_000_000 }))
  await app.openSignedIn(PAGE)
  await app.tap('下一页')
  await expect(app.cards).toHaveCount(2)
  await app.tap('批量管理')
  await app.cards.first().getByText(/UID/).click()
  await app.tap('批量操作')
  await page.getByRole('radio', { name: '延长VIP' }).click()
  // A number with a thousands separator is refused, not cut down to 1.
  await field(app, '数值').fill('1,000')
  await app.choose('确定')
  await expect(page.getByText('请输入有效数值')).toBeVisible()
  await field(app, '数值').fill('3')
  await app.choose(/^时间单位/)
  await page.getByRole('radio', { name: '周' }).click()

  app.service.faults.set('appuser_batch', { answer: 'lost', times: 1 })
  // The first confirmation carries the extension out but loses the reply. The second brings up the
  // warning, and going to check it leaves the extension at one.
  for (const answer of ['确定', '确认', '确定', '确认', '先去核对', '取消']) await app.choose(answer)
  // Three weeks are 21 days of 86,400 seconds, added once to the chosen user and not to his
  // neighbour.
  expect(state.users.slice(10).map(user => user.vip)).toEqual([2_000_000_000 + 21 * 86_400, 2_000_000_000])

  await app.cards.first().getByText(/UID/).click()
  await app.tap('批量操作')
  await page.getByRole('radio', { name: '延长VIP' }).click()
  await field(app, '数值').fill('3')
  // Taken before the choice to check first, which has to load the list again and still keep the
  // selection.
  const seen = app.sent('appuser_list').length
  for (const answer of ['确定', '确认', '先去核对', '取消']) await app.choose(answer)
  await expect.poll(() => app.sent('appuser_list').length).toBeGreaterThan(seen)
  await expect(app.top.getByText('已选 1 项')).toBeVisible()

  await app.top.getByRole('checkbox', { name: '本页全选' }).click()
  await app.tap('删除')
  await app.choose('确认删除')
  // With both users gone the second page no longer exists, so the first one appears with its ten
  // cards and the batch mode ends.
  await expect(app.cards).toHaveCount(10)
  await expect(app.top.getByRole('button', { name: '批量管理' })).toBeVisible()
})

test("leaves an application that isn't the developer's", async ({ app, page }) => {
  // The name in the address must not make a foreign application pass for one of the developer's.
  await app.openSignedIn(`${PAGE}?appid=999&name=别人的`)
  await expect(page.getByText('应用不存在或无权限')).toBeVisible()
  await expect(app.top).toHaveAttribute('data-route', 'pages/index/index')
})
