/*
 * Covers the card key list: searching, paging, filtering, editing single keys and many, exporting,
 * and clearing behind a verification. Tests reach into the key store to prepare keys or to see
 * what a change really did, since the service and the tests work on the same objects. A recurring
 * theme is the reply that never comes: the page has to reload, show what actually happened and ask
 * before sending the same change again. Faults with `times` are used up by matching requests, so
 * where they are set decides which request fails.
 */
import { cardKeyStore } from '../../../service/card-keys'
import { dangerStore } from '../../../service/security/danger'
import { expect, test, type App } from '../app'

/**
 * Looks the array up anew on each call, because some tests replace it in the store; a reference
 * kept from before would go stale.
 */
const keysOf = (app: App) => cardKeyStore(app.service.world).keys

test('finds a key among thousands, and the rows always match the controls', async ({ app, page }) => {
  await app.openSignedIn('/pages/kami/kami')
  await expect(app.cards).toHaveCount(10)
  const wanted = keysOf(app)[1234]
  if (!wanted) throw new Error('The demo has too few keys')

  // A slow answer to an earlier question must not replace the newest one.
  app.service.faults.set('kami_list', { delay: 600, times: 1 })
  const search = app.top.getByRole('searchbox')
  await search.fill('A')
  await search.press('Enter')
  // Lower case on purpose: the search must find the key regardless of case.
  await search.fill(wanted.kami.toLowerCase())
  await search.press('Enter')
  await expect(app.cards).toHaveCount(1)
  await expect(app.cards).toContainText(wanted.kami)
  // Outlasts the 600 ms delay, so the slow answer for "A" has come in before the rows are counted
  // again.
  await page.waitForTimeout(700)
  await expect(app.cards).toHaveCount(1)

  await app.top.getByRole('button', { name: '清除' }).click()
  await app.top.getByRole('button', { name: '云剪辑大师' }).click()
  const ofApp = keysOf(app).filter(key => key.appname === '云剪辑大师').length
  await expect(app.top.getByText(`共 ${ofApp} 个卡密`)).toBeVisible()
  await app.top.getByRole('textbox', { name: '页码' }).fill('99999')
  await app.top.getByRole('textbox', { name: '页码' }).press('Enter')
  // A page number beyond the end falls back to the last page: 23 keys would give page 3.
  await expect(app.top.getByRole('textbox', { name: '页码' })).toHaveValue(String(Math.ceil(ofApp / 10)))
  // The last page holds the remainder, or a full ten when there is none: 23 keys leave 3 cards, 20
  // leave 10.
  await expect(app.cards).toHaveCount(ofApp % 10 || 10)
})

test('catches up when the network is back, and searches for a pasted list key by key', async ({
  app,
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  // Hits every kind of request until it is cleared, so the app names fail along with the list. One
  // reload must bring both back.
  app.service.faults.set('*', { answer: 'nothing' })
  await app.openSignedIn('/pages/kami/kami')
  await expect(app.top.getByText('加载失败')).toBeVisible()
  app.service.faults.clear()
  await app.top.getByRole('button', { name: '重新加载' }).click()
  await expect(app.cards).toHaveCount(10)
  await expect(app.top.getByRole('button', { name: '云剪辑大师' })).toBeVisible()

  const wanted = [5, 1234, 2345].map(place => keysOf(app)[place]?.kami ?? '')
  // Windows line ends plus a trailing newline: the page has to split this into exactly three keys,
  // with no stray characters and no empty entry.
  await page.evaluate(text => navigator.clipboard.writeText(text), `${wanted.join('\r\n')}\n`)
  await app.top.getByRole('button', { name: '高级筛选' }).click()
  await app.top.getByRole('button', { name: '批量搜索' }).click()
  const search = app.top.getByRole('searchbox')
  // Pasted by keyboard instead of filled in, so the text takes the way of a real paste, line
  // breaks included.
  await search.press('Control+V')
  await search.press('Enter')
  await expect(app.cards).toHaveCount(3)
  for (const key of wanted) await expect(app.top.getByText(key)).toBeVisible()
})

test("keeps what was typed when the service can't be reached, and the card shows what was saved", async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/kami/kami?appid=1')
  const [first] = keysOf(app).filter(key => key.appid === 1)
  await app.cards.first().getByRole('button', { expanded: false }).click()
  await app.cards.first().getByRole('button', { name: /^备注/ }).click()
  const note = page.getByRole('dialog').getByRole('textbox')
  await note.fill('老客户，年底续费')

  // Fails one save. The second 保存 follows without typing again, so the dialog must have kept both
  // itself and the text.
  app.service.faults.set('kami_edit_note', { answer: 'nothing', times: 1 })
  await page.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('网络请求失败')).toBeVisible()
  await expect(note).toHaveValue('老客户，年底续费')
  await page.getByRole('button', { name: '保存' }).click()
  await expect(app.cards.first().getByRole('button', { name: /^备注/ })).toContainText('老客户，年底续费')
  expect(first?.note).toBe('老客户，年底续费')
})

// The card passes through 已封禁 and must return to 已使用. Falling back to an unused state would let a
// sold key be sold again.
test('a ban that is lifted leaves a sold key a sold key', async ({ app }) => {
  const sold = keysOf(app).find(key => key.status === 'used')
  await app.openSignedIn('/pages/kami/kami')
  await app.top.getByRole('searchbox').fill(sold?.kami ?? '')
  await app.top.getByRole('searchbox').press('Enter')
  await expect(app.cards).toHaveCount(1)
  await app.cards.getByRole('button', { expanded: false }).click()
  await app.cards.getByRole('button', { name: '封禁' }).click()
  await expect(app.cards).toContainText('已封禁')
  await app.cards.getByRole('button', { name: '解封' }).click()
  await expect(app.cards).toContainText('已使用')
})

test('works on many keys; the last page gives way when its keys are gone', async ({ app, page }) => {
  const store = cardKeyStore(app.service.world)
  // Thirteen keys make a second page of three, small enough to be emptied in one go.
  store.keys = store.keys.slice(0, 13)
  await app.openSignedIn('/pages/kami/kami')
  await app.top.getByRole('button', { name: '下一页' }).click()
  await expect(app.cards).toHaveCount(3)
  await app.top.getByRole('button', { name: '批量', exact: true }).click()
  // Takes the keys of the page on view, three here, not all thirteen.
  await app.top.getByRole('checkbox', { name: '全选' }).click()
  await expect(app.top.getByText('已选 3 项')).toBeVisible()

  await app.top.getByRole('button', { name: '批量操作' }).click()
  await app.choose('批量加时')
  const sheet = page.getByRole('dialog', { name: '批量加时' })
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('请输入正确的时间数值')).toBeVisible()
  await sheet.getByRole('button', { name: '取消' }).click()

  // A slip of the thumb must not leave the keys without any device.
  await app.top.getByRole('button', { name: '批量操作' }).click()
  await app.choose('修改设备数限制')
  // In JavaScript a blank string converts to 0, so a plain number check would let this through as
  // a limit of zero.
  await page.getByRole('dialog').getByRole('textbox').fill(' ')
  await app.choose('保存')
  await expect(page.getByText('请输入正确的设备数量限制')).toBeVisible()
  await app.choose('取消')

  await app.top.getByRole('button', { name: '删除', exact: true }).click()
  await app.choose('确认删除')
  // Ten keys fill a single page, so page 2 no longer exists and the list has to move to page 1
  // instead of showing nothing.
  await expect(app.top.getByText('共 10 个卡密')).toBeVisible()
  await expect(app.cards).toHaveCount(10)
  await expect(app.top.getByRole('textbox', { name: '页码' })).toHaveValue('1')
  expect(store.deleted.filter(key => key.id > 100_000)).toHaveLength(3)
})

test('an export that could not be copied stays on screen', async ({ app, page }) => {
  await app.openSignedIn('/pages/kami/kami')
  await page.evaluate(() => {
    // Both ways of copying are made to fail, the clipboard interface and the older command. The
    // exported text must then remain in the sheet for copying by hand.
    navigator.clipboard.writeText = () => Promise.reject(new Error('refused'))
    document.execCommand = () => false
  })
  await app.top.getByRole('button', { name: '批量', exact: true }).click()
  await app.top.getByRole('checkbox', { name: '全选' }).click()
  await app.top.getByRole('button', { name: '批量操作' }).click()
  await app.choose('导出卡密')
  const sheet = page.getByRole('dialog', { name: '导出卡密' })
  await sheet.getByRole('button', { name: /^导出格式/ }).click()
  await app.choose('TXT文本下载')
  await sheet.getByRole('button', { name: '导出', exact: true }).click()
  // Index 9 is the tenth and last key of the first page, so the text must reach to the end of the
  // selection.
  await expect(sheet.getByRole('textbox')).toHaveValue(new RegExp(keysOf(app)[9]?.kami ?? '-'))
  await expect(page.getByText('已复制到剪贴板')).toBeHidden()
})

test('clears keys only behind the danger verification, with a ticket that works once', async ({ app, page }) => {
  await app.openSignedIn('/pages/kami/kami')
  // Stops right after 继续清空, where the page decides between a slide and the full verification. That
  // lets both cases share these steps.
  const clearExpired = async () => {
    await app.top.getByRole('button', { name: '全局管理' }).click()
    await app.choose('清空已过期卡密')
    await app.choose('继续清空')
  }

  // Counted before clearing, so the later comparison shows that keys in other states were left
  // alone.
  const survivors = keysOf(app).filter(key => key.status !== 'expired').length

  // Without verification a slide is enough; giving up sends nothing.
  await clearExpired()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(app.sent('kami_clear')).toHaveLength(0)

  const [account] = app.service.world.accounts
  // With mode both, the password and the mailed code are each required. The entry goes in while
  // the page is open, so the page must ask for the current state when the action is started.
  dangerStore(app.service.world).protections.set(account?.uid ?? 0, {
    enabled: true,
    mode: 'both',
    secondaryPassword: '654321',
  })
  await clearExpired()
  const dialog = page.getByRole('dialog', { name: '危险操作身份验证' })
  await dialog.getByLabel('二次密码').fill('654321')
  await dialog.getByLabel('邮箱验证码').fill('000000')
  await dialog.getByRole('button', { name: '验证并继续' }).click()
  await expect(page.getByText('邮箱验证码不正确')).toBeVisible()
  // Only the code is typed again: a wrong one must leave the dialog open with the password still
  // in it.
  await dialog.getByLabel('邮箱验证码').fill('123456')
  await dialog.getByRole('button', { name: '验证并继续' }).click()
  await expect(page.getByText(/已清空 \d+ 个卡密/)).toBeVisible()
  expect(keysOf(app).some(key => key.status === 'expired')).toBe(false)
  expect(keysOf(app).length).toBe(survivors)
  // No ticket may be left over once the clearing has used it, or it could serve for a second
  // action.
  expect(dangerStore(app.service.world).tickets.size).toBe(0)

  // Back to the unprotected case: the slide suffices, and the request carries an empty ticket.
  dangerStore(app.service.world).protections.clear()
  await app.top.getByRole('button', { name: '全局管理' }).click()
  await app.choose('解绑所有卡密')
  await app.choose('确定')
  await app.slide()
  await expect(page.getByText('已解绑所有卡密')).toBeVisible()
  expect(app.sent('kami_unbind_all')).toEqual([expect.objectContaining({ danger_ticket: '' })])
})

test('a filter shows on its closed panel until it is reset, and a pull brings what is new', async ({ app }) => {
  await app.openSignedIn('/pages/kami/kami')
  await app.tap('高级筛选')
  await app.tap(/^卡密状态/)
  await app.choose('已过期')
  await app.tap('确定')
  await expect(
    app.top.getByText(`共 ${keysOf(app).filter(key => key.status === 'expired').length} 个卡密`),
  ).toBeVisible()
  // The closed panel's button names the number of active filters, so a shortened list isn't
  // mistaken for the whole.
  await app.tap(/高级筛选\s*已选 1 项/)
  await app.tap('重置')
  await expect(app.top.getByText('共 3000 个卡密')).toBeVisible()
  await expect(app.top.getByRole('button', { name: '高级筛选', exact: true })).toBeVisible()

  // Removes a key in the service alone, so the count changes from 3000 to 2999 only if the pull
  // really fetches the list.
  keysOf(app).shift()
  // The app names now take 20 seconds. The refresh sign must vanish as soon as the keys are there,
  // without waiting for them.
  app.service.faults.set('app_list', { delay: 20_000 })
  await app.pullDown()
  await expect(app.top.getByText('共 2999 个卡密')).toBeVisible()
  await expect(app.top.getByRole('status', { name: '正在刷新' })).toBeHidden()
})

test('rows are chosen one by one, and a deleted one is chosen no more', async ({ app }) => {
  const [first, , third] = keysOf(app)
  await app.openSignedIn('/pages/kami/kami')
  await app.tap('批量')
  // The second row is clicked twice and so is dropped again, which leaves the first and third.
  for (const place of [0, 1, 2, 1]) await app.cards.nth(place).getByRole('checkbox').click()
  await expect(app.top.getByText('已选 2 项')).toBeVisible()

  await app.cards.first().getByRole('button', { expanded: false }).click()
  await app.cards.first().getByRole('button', { name: '删除' }).click()
  await app.choose('确认删除')
  await expect(app.top.getByText('已选 1 项')).toBeVisible()
  await app.tap('批量操作')
  await app.choose('批量封禁')
  await app.choose('确定')
  // The first key was deleted while chosen. Its id must be gone from the request, or the ban would
  // name a key that no longer exists.
  await expect.poll(() => app.sent('kami_batch_edit')).toMatchObject([{ ids: String(third?.id) }])
  expect(app.sent('kami_delete')).toMatchObject([{ ids: String(first?.id) }])
})

test('time for all keys asks first, and again when nobody knows whether it was given', async ({ app, page }) => {
  await app.openSignedIn('/pages/kami/kami')
  await app.tap('批量')
  await app.tap('批量操作')
  await app.choose('批量加时')
  await app.choose(/^操作范围/)
  await app.choose('当前应用全部卡密')
  await expect(page.getByText('卡密子类型')).toBeVisible()
  await page.getByLabel('时间额度').fill('3')
  const submit = async () => {
    await page.getByRole('dialog').filter({ hasText: '时间额度' }).getByRole('button', { name: '确定' }).click()
    // No app is picked in the list, so 当前应用 means all of them, and the question has to say so.
    await expect(page.getByText('确定要为所有应用的全部卡密增加 3 天吗？')).toBeVisible()
    await app.choose('确定')
  }
  app.service.faults.set('kami_batch_edit', { answer: 'lost', times: 1 })
  await submit()
  await expect(page.getByText('请求失败')).toBeVisible()
  // One list request came from opening the page. The second is the reload after the lost reply,
  // and it doesn't settle whether the time was given.
  await expect.poll(() => app.sent('kami_list').length).toBe(2)
  await submit()
  await app.choose('先去核对')
  await expect(page.getByLabel('时间额度')).toHaveValue('3')
  // The second round ended at 先去核对, so the keys can't have received the 3 days twice.
  expect(app.sent('kami_batch_edit')).toHaveLength(1)
})

test('the expiry sheet shows what became of a change whose reply was lost, and keeps what was typed', async ({
  app,
  page,
}) => {
  // A fixed end date on the first key makes the sum below predictable.
  const key = Object.assign(keysOf(app)[0]!, { type: 'code', status: 'used', endtime: '2030-01-15 00:00:00' })
  await app.openSignedIn('/pages/kami/kami')
  await app.cards.first().getByRole('button', { expanded: false }).click()
  await app.tap(/^到期时间/)
  const sheet = page.getByRole('dialog', { name: '修改到期时间' })
  // Without `times`, this holds for the whole test: the time is added on each attempt, but no
  // reply arrives.
  app.service.faults.set('kami_batch_edit', { answer: 'lost' })
  await sheet.getByLabel('时间额度').fill('3')
  await app.choose('确认加时')
  // The new date, 15 + 3 = 18 January, can only come from the reloaded list.
  await expect(sheet).toContainText('2030-01-18 00:00:00')
  await expect(sheet.getByLabel('时间额度')).toHaveValue('3')

  app.service.faults.set('kami_list', { answer: 'nothing', times: 1 })
  let release = () => {}
  const released = new Promise<void>(resolve => (release = resolve))
  // Holds list requests back so that 刷新中 can be observed. Once released, the promise stays
  // resolved and later requests pass straight through. The first one released meets the fault
  // above, so the sheet can merely say that the time may have changed.
  await page.route(/act=kami_list/, route => released.then(() => route.fallback()))
  await sheet.getByLabel('时间额度').fill('4')
  for (const answer of ['确认加时', '仍要提交']) await app.choose(answer)
  await expect(sheet).toContainText('刷新中')
  release()
  await expect(sheet.getByRole('alert')).toContainText('可能已经变化')

  // A list that no longer has the key can't tell its time.
  cardKeyStore(app.service.world).keys = keysOf(app).filter(other => other !== key)
  await sheet.getByLabel('时间额度').fill('5')
  for (const answer of ['确认加时', '仍要提交']) await app.choose(answer)
  await expect(sheet).toBeHidden()
})

test('the list shows what a change did whose reply was lost', async ({ app }) => {
  // All three start as used keys with a device, so banning and unbinding have something visible to
  // change.
  const [first, second, third] = keysOf(app)
    .slice(0, 3)
    .map(key => Object.assign(key, { status: 'used', mac: 'DEVICE' }))
  // In each case the service does the work but the reply is dropped, so whatever the page shows
  // afterwards must come from its own reload.
  for (const act of ['kami_delete', 'kami_toggle', 'kami_batch_edit', 'kami_unbind_all', 'kami_clear'])
    app.service.faults.set(act, { answer: 'lost' })
  await app.openSignedIn('/pages/kami/kami')
  await app.cards.first().getByRole('button', { expanded: false }).click()
  await app.tap('删除')
  await app.choose('确认删除')
  await expect(app.top.getByText(first!.kami)).toBeHidden()

  const card = app.cards.filter({ hasText: second!.kami })
  await card.getByRole('button', { expanded: false }).click()
  await app.tap('封禁')
  await expect(card).toContainText('已封禁')

  await app.tap('全局管理')
  for (const answer of ['解绑所有卡密', '确定']) await app.choose(answer)
  await app.slide()
  // Unbinding touches all keys, so the card checked here shows its effect without having been
  // chosen.
  await expect(card).not.toContainText('在线设备')

  await app.tap('批量')
  await app.cards.filter({ hasText: third!.kami }).getByRole('checkbox').click()
  await app.tap('批量操作')
  for (const answer of ['批量封禁', '确定']) await app.choose(answer)
  await expect(app.cards.filter({ hasText: third!.kami })).toContainText('已封禁')

  await app.tap('全局管理')
  for (const answer of ['清空所有卡密', '继续清空']) await app.choose(answer)
  await app.slide()
  await expect(app.top.getByText('暂无卡密')).toBeVisible()
  // The third key was still a candidate for the choice; with all keys gone, no count of chosen
  // ones may remain.
  await expect(app.top.getByText(/^已选/)).toBeHidden()
})

test('what hangs or fails locks nobody out', async ({ app, page }) => {
  // Spoils the first request for the app names. Opening and cancelling 添加卡密 must work all the
  // same.
  app.service.faults.set('app_list', { answer: 'error page', times: 1 })
  await app.openSignedIn('/pages/workshop/workshop')
  const unbindAll = async () => {
    await app.tap('全局管理')
    await app.choose('解绑所有卡密')
    await app.choose('确定')
  }
  await app.tap('卡密管理')
  await app.tap('添加卡密')
  await app.choose('取消')

  // Delays a single status request by a minute, far beyond the test's patience. After leaving and
  // returning, the second attempt gets a prompt answer, and the hanging one must not block it.
  app.service.faults.set('app_secondary_password_status', { delay: 60_000, times: 1 })
  await unbindAll()
  await expect.poll(() => app.sent('app_secondary_password_status').length).toBe(1)
  await page.goBack()
  await app.tap('卡密管理')
  await unbindAll()
  await expect(page.getByRole('slider')).toBeVisible()
})

test("the way back of an iPhone's rubber band is no scrolling up: the add button stays away", async ({ app }) => {
  await app.openSignedIn('/pages/kami/kami')
  await expect(app.cards).toHaveCount(10)
  // Plays scroll positions given as distances from the end of the page; positive ones lie beyond
  // it.
  const scrollThrough = (beyondEnd: number[]) =>
    app.top.locator('.page-scroll').evaluate((area, steps) => {
      for (const step of steps) {
        // A real scrollTop is clamped to the valid range, so positions past the end have to be
        // faked. `configurable` allows the next step to define the property again.
        Object.defineProperty(area, 'scrollTop', {
          value: area.scrollHeight - area.clientHeight + step,
          configurable: true,
        })
        area.dispatchEvent(new Event('scroll'))
      }
    }, beyondEnd)
  // The finger pulls 80 px past the end and the page springs back over 40 to 0. The value falls,
  // but no content was scrolled back, so the button stays away.
  await scrollThrough([0, 80, 40, 0])
  await expect(app.top.locator('.add-button')).toHaveClass(/is-away/)
  // Now 40 px short of the end: a genuine way up, which brings the button back.
  await scrollThrough([-40])
  await expect(app.top.locator('.add-button')).not.toHaveClass(/is-away/)
})
