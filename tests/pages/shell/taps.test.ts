/*
 * Taps faster, later or less exactly than a patient user would, and counts what reaches the
 * service. Most checks look at the requests sent, since a tap that slips through shows as one too
 * many. Where timing matters, an answer is held back, the clock is stopped or the browser is kept
 * busy, to catch the moment between two screens. Some touches are built from separate pointer and
 * click events, because the two may land on different elements.
 */
import type { Locator } from '@playwright/test'
import { farmStore } from '../../../service/rewards/farm-demo'
import { expect, test, type App } from '../app'
import { drum } from '../finger'

// Keeps animations out of the tests; those that need a fade switch motion on again for themselves.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

const openFirst = (app: App) => app.cards.first().getByRole('button').first().click()
async function sow(app: App) {
  // Ripens the plants in the service's own data and skips bare plots. The page learns of it
  // through the refresh that follows. With a seed chosen afterwards, a stray tap on a bare plot
  // would plant at once.
  for (const plant of farmStore(app.service.world)[0]?.plots ?? []) if (plant) plant.ripeAt = 0
  await app.tap('刷新')
  await app.top.getByRole('radio', { name: /西瓜/ }).click()
}

async function changeAvatar(app: App) {
  // Leaves an unsaved change on the page before the choice of an avatar opens over it.
  await app.page.getByLabel('个性签名').fill('慢慢来')
  await app.tap('更换头像')
}

/** What an impatient finger taps three times, and all that may have come of it. */
const HASTE: [page: string, button: string | RegExp, done: string[], before?: (app: App) => Promise<unknown>][] = [
  ['variable-list/variable-list', '删除', []],
  ['more/more', /^每日签到/, ['qdcount', 'qiandao_dates']],
  ['kami/kami', '封禁', ['kami_toggle'], openFirst],
  ['farm/farm', /可收获/, ['farm_harvest'], sow],
  ['mine/edit-profile', '取消', [], changeAvatar],
]
// One test for each row. An empty `done` means that the taps may open or close something but send
// nothing of note.
for (const [url, name, done, before] of HASTE)
  test(`three hasty taps on ${name} mean one`, async ({ app, page }) => {
    await app.openSignedIn(`/pages/${url}`)
    const button = page.getByRole('button', { name, exact: true }).first()
    await app.top.getByRole('button').nth(3).waitFor()
    await before?.(app)
    // Lets the preparing taps grow old, so the drumming is judged on its own.
    await page.waitForTimeout(600)
    const earlier = app.service.requests.length
    await drum(page, button, 5)
    // Requests made before the drumming are cut off, and routine reads are filtered out by name:
    // `app_sponsor_broadcast` goes, `farm_harvest` stays. What is left must match in number and
    // order, so a second harvest would fail.
    const sent = app.service.requests.slice(earlier).map(({ act }) => act)
    expect(
      sent.filter(act => !/_(receipts|broadcast|list|log)$|^(appconfig|stats_report|farm_status)$/.test(act)),
    ).toEqual(done)
  })

test('a fading page leaves the taps to the one that it uncovers', async ({ app, page }) => {
  await app.openSignedIn('/pages/more/more', {
    norv_ui_prefs: { animSpeed: 'slow', pageTransition: 'fade', enterAnim: 'none', soundOn: false },
  })
  await app.top.getByRole('button', { name: /^每日签到/ }).click()
  await expect(page.locator('.is-covered')).toHaveCount(1)
  const devtools = await page.context().newCDPSession(page)
  // At a hundredth of the speed the fade lasts long enough to examine the page in the middle of
  // it.
  await devtools.send('Animation.enable')
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 0.01 })
  await app.tap('返回')
  // Two frames prove that the closing page is still there. The button beneath it must be within
  // reach nonetheless.
  await expect(page.locator('.page-frame')).toHaveCount(2)
  expect(await app.isInReach(page.getByRole('button', { name: /^会员中心/ }))).toBe(true)
})

test('the answer to a slow request is not taken for read', async ({ app, page }) => {
  await page.clock.install()
  await app.openSignedIn('/pages/jklist/jklist?id=1')
  const release = await app.holdBack('jk_price')
  await app.top.getByRole('button', { name: '开通', exact: true }).first().click()
  // The page's clock stops before the price is released. The dialog's arrival and the first tap
  // therefore fall on the same moment, however slow the machine is.
  await page.clock.pauseAt(Date.now() + 3000)
  release()
  const confirm = page.getByRole('dialog').getByRole('button', { name: '确认' })
  await confirm.waitFor()
  // `force` skips the wait for a button at rest. This tap comes too early for anyone to have read
  // the question, so it must not buy.
  await confirm.tap({ force: true })
  // Half a second later the dialog may be answered, and the same tap then buys exactly once.
  await page.clock.runFor(500)
  expect(app.sent('jk_add')).toHaveLength(0)
  await confirm.tap()
  await expect.poll(() => app.sent('jk_add').length).toBe(1)
})

test('a hasty finger takes away one of several', async ({ app, page }) => {
  await app.openSignedIn('/pages/kami/kami')
  await openFirst(app)
  await app.tap(/^私有数据/)
  const sheet = page.getByRole('dialog', { name: '编辑私有数据' })
  for (let count = 0; count < 4; count++) await sheet.getByRole('button', { name: '添加数据项' }).click()
  const fields = sheet.getByRole('textbox')
  const before = await fields.count()
  // After a removal the next entry moves up and becomes number 1. The same button is thus under
  // the finger again, and further taps would take away more than was meant.
  await drum(page, sheet.getByRole('button', { name: '删除数据项 1' }))
  await expect(fields).toHaveCount(before - 1)
})

test('the touch that stops a gliding list is no tap', async ({ app, page }) => {
  await app.openSignedIn('/pages/kami/kami')
  const row = app.cards.nth(3).getByRole('button', { expanded: false })
  await row.waitFor()
  // The browser makes no click of it.
  await page.evaluate(() =>
    addEventListener('touchend', touch => touch.preventDefault(), { once: true, passive: false }),
  )
  const { x, y, height } = (await row.boundingBox())!
  // This touch ends without a click, because the listener above cancels its `touchend`. `once`
  // lets the following tap through, and `passive: false` is what permits the cancelling.
  await page.touchscreen.tap(x + 60, y + height / 2)
  await app.top.locator('.page-scroll').evaluate(scroller => scroller.scrollBy(0, 100))
  // The list has moved by 100 pixels, so another part of it lies under the finger. This one is a
  // real tap and has to open a card, and just one.
  await page.touchscreen.tap(x + 60, y + height / 2)
  await expect(app.cards.getByRole('button', { expanded: true })).toHaveCount(1)
})

test('every tap on a stepper counts', async ({ app, page }) => {
  await app.openSignedIn('/pages/member/member')
  // Unlike an action, a stepper is meant to be tapped quickly; a guard that swallowed repeated
  // taps would leave a lower number.
  await drum(page, app.top.getByRole('button', { name: '增加' }), 5)
  await expect(page.getByLabel('开通时长(月)')).toHaveValue('6')
})

test('who keeps tapping the way back gets there', async ({ app, page }) => {
  await app.openSignedIn('/pages/workshop/workshop')
  await app.top.getByRole('button', { name: '我的钱包' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/wallet/wallet')
  await app.tap('转账')
  await expect(app.top).toHaveAttribute('data-route', 'pages/transfer/transfer')
  // The workshop lies two pages below the transfer, so both presses must count.
  await drum(page, app.top.getByRole('button', { name: '返回' }), 2, 380)
  await expect(app.top).toHaveAttribute('data-route', 'pages/workshop/workshop')
})

test('a question that a slow phone draws late is not answered by a finger that has not seen it', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/variable-list/variable-list')
  const button = page.getByRole('button', { name: '删除', exact: true }).first()
  await button.waitFor()
  await page.evaluate(() =>
    new MutationObserver(changes => {
      // Keeps the browser's main thread busy for 350 ms once a dialog's layer is inserted.
      // Observers run before the next paint, so the dialog exists but can't be seen yet, as on a
      // slow phone.
      const isDialog = changes.some(({ addedNodes: [node] }) => (node as Element)?.matches?.('.overlay-layer'))
      for (const start = performance.now(); isDialog && performance.now() - start < 350;);
    }).observe(document, { childList: true, subtree: true }),
  )
  await drum(page, button, 2, 450)
  await expect(page.getByRole('dialog')).toBeVisible()
  // The second tap came at a question that had barely been drawn, so it must not have confirmed
  // the deletion.
  expect(app.sent('app_variable_delete')).toEqual([])
})

test('a harvested plot can be sown while its fruit still fades', async ({ app, page }) => {
  // Overrides the setting of the whole file, as there is no fading fruit without motion.
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await app.openSignedIn('/pages/farm/farm', { norv_ui_prefs: { animSpeed: 'slow', soundOn: false } })
  await sow(app)
  const plot = app.top.getByRole('button', { name: /可收获/ }).first()
  // The plot's text begins with its two-character number. Its label changes with the harvest, so
  // the number is what finds the same plot again.
  const number = (await plot.textContent())!.slice(0, 2)
  await plot.tap()
  const bare = app.top.getByRole('button', { name: new RegExp(`^${number} .*点击种植`) })
  await bare.waitFor()
  await expect(bare.locator('.plot-crop')).toHaveCount(0)
  await bare.tap()
  await expect.poll(() => app.sent('farm_plant')).toHaveLength(1)
})

test('what a loading layer uncovers is not tapped by a finger that kept tapping on it', async ({ app, page }) => {
  await app.openSignedIn('/pages/farm/farm')
  // With a seed chosen, a tap that reaches a bare plot would send `farm_plant`, the trace looked
  // for at the end.
  await app.top.getByRole('radio', { name: /西瓜/ }).click()
  const release = await app.holdBack('farm_water')
  await app.top.getByRole('button', { name: /剩余/ }).first().tap()
  const confirm = page.getByRole('dialog').getByRole('button', { name: '确定' })
  const bare = (await app.top
    .getByRole('button', { name: /点击种植/ })
    .first()
    .boundingBox())!
  // Moves the confirm button exactly over a bare plot. The finger that confirms then rests where
  // the plot comes to light when the loading layer goes.
  await confirm.evaluate(
    (button, { x, y }) =>
      (button.style.cssText = `position: fixed; left: ${x}px; top: ${y}px; width: 60px; height: 40px`),
    bare,
  )
  await confirm.tap()
  await page.waitForTimeout(500)
  // Not awaited yet: the observer has to be waiting before the held answer is released, because
  // the layer vanishes as a result of it.
  const tapped = page.locator('.loading').evaluate(
    (layer, { x, y }) =>
      new Promise<void>(resolve =>
        new MutationObserver((_changes, watch) => {
          // Called for each change in the document; nothing happens until the layer itself has
          // been removed.
          if (layer.isConnected) return
          watch.disconnect()
          // The middle of the moved button, which measures 60 by 40.
          const place = { clientX: x + 30, clientY: y + 20, bubbles: true, cancelable: true }
          // Looks up what lies at the point now that the layer is gone, and taps it in the same
          // turn, before a user could react.
          const target = document.elementFromPoint(place.clientX, place.clientY)!
          const finger = { ...place, isPrimary: true, pointerType: 'touch', width: 20, height: 20, pressure: 0.5 }
          target.dispatchEvent(new PointerEvent('pointerdown', finger))
          target.dispatchEvent(new MouseEvent('click', { ...place, detail: 1 }))
          resolve()
        }).observe(document, { childList: true, subtree: true }),
      ),
    bare,
  )
  release()
  await tapped
  // Leaves time for a wrong planting request to go out before the list is checked.
  await page.waitForTimeout(300)
  expect(app.sent('farm_plant')).toEqual([])
})

test('a double tap on an emoji opens nothing behind the closing panel', async ({ app, page }) => {
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await app.openSignedIn('/pages/chat/chat', { norv_ui_prefs: { soundOn: false } })
  await app.tap('表情')
  const panel = app.top.getByRole('region', { name: '表情' })
  const emoji = panel.getByRole('button').nth(10)
  await emoji.waitFor()
  await page.waitForTimeout(500)
  // Puts a button into the page at the emoji's own place, before the composer. A click that falls
  // through changes its text, so finding the old text at the end shows that it was not hit.
  await emoji.evaluate(emoji => {
    const { x, y } = emoji.getBoundingClientRect()
    const behind = document.createElement('button')
    behind.textContent = '恭喜发财'
    behind.style.cssText = `position: fixed; left: ${x}px; top: ${y}px; width: 60px; height: 60px`
    behind.addEventListener('click', () => (behind.textContent = '已打开'))
    emoji.closest('.composer')!.before(behind)
  })
  // The first tap picks the emoji and closes the panel; the next comes while the panel is still
  // moving away.
  await drum(page, emoji, 2, 100, 60)
  await expect(page.getByText('恭喜发财')).toBeVisible()
})

test("a screen reader's touch, which has no size and misses its target, answers a dialog", async ({ app, page }) => {
  await app.openSignedIn('/pages/variable-list/variable-list')
  await app.top.getByRole('button', { name: '删除', exact: true }).first().click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /删除|确/ })
    .last()
    .evaluate(button => {
      // Hardly any size and no pressure tell this touch from a finger's, given elsewhere as 20 by
      // 20 with 0.5. Its pointer event goes to the page instead of the button, which the checks
      // against stray fingers must forgive.
      const touch = { bubbles: true, isPrimary: true, pointerType: 'touch', width: 0.2, height: 0.2, pressure: 0 }
      document.querySelector('.page-frame')!.dispatchEvent(new PointerEvent('pointerdown', touch))
      button.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1 }))
    })
  await expect.poll(() => app.sent('app_variable_delete')).toHaveLength(1)
})

/** An iPhone clicks a button also when the finger has come down a few pixels beside it. */
const touchBeside = (button: Locator, clientX: number, clientY: number, meanwhile = '') =>
  button.evaluate(
    (button, { clientX, clientY, meanwhile }) => {
      // The point is shared by both events, but not their target. `pointerdown` goes to whatever
      // lies at the point, while the click goes to the button although the point is beside it.
      const place = { clientX, clientY, bubbles: true, cancelable: true }
      const finger = { ...place, isPrimary: true, pointerType: 'touch', width: 20, height: 20, pressure: 0.5 }
      document.elementFromPoint(clientX, clientY)!.dispatchEvent(new PointerEvent('pointerdown', finger))
      // Changes the label between touch and click, as a redraw might. An empty string leaves the
      // button as it is.
      if (meanwhile) button.textContent = meanwhile
      button.dispatchEvent(new MouseEvent('click', { ...place, detail: 1 }))
    },
    { clientX, clientY, meanwhile },
  )

test('two quick touches just beside a ripe plot harvest it and plant nothing; a later one plants', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/farm/farm')
  await sow(app)
  const ripe = app.top.getByRole('button', { name: /可收获/ }).first()
  const number = (await ripe.textContent())!.slice(0, 2)
  const plot = app.top.getByRole('button', { name: new RegExp(`^${number} `) })
  await page.waitForTimeout(600)
  const { x, y, height } = (await plot.boundingBox())!
  // Four pixels left of the plot's edge, at half its height.
  const touch = () => touchBeside(plot, x - 4, y + height / 2)
  await touch()
  await expect(plot).toContainText('点击种植')
  // The plot has just become bare under the finger, and a seed is already chosen. Taken as a fresh
  // tap, this touch would plant it.
  await touch()
  await page.waitForTimeout(600)
  // One harvest and no planting. After the pause of 600 ms the same touch counts as intended,
  // which shows that the plot is not blocked for good.
  expect([app.sent('farm_harvest').length, app.sent('farm_plant').length]).toEqual([1, 0])
  await touch()
  await expect.poll(() => app.sent('farm_plant')).toHaveLength(1)
})

test('a hasty touch between two buttons answers no question, and none counts for a button that changes meanwhile', async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/variable-list/variable-list')
  const ask = app.top.getByRole('button', { name: '删除', exact: true }).nth(1)
  const answer = page.getByRole('dialog').getByRole('button', { name: '删除' })
  // Opens the question once to learn where its answer will lie, then cancels it.
  await ask.click()
  const { y } = (await answer.boundingBox())!
  await app.choose('取消')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const box = (await ask.boundingBox())!
  const x = box.x + box.width / 2
  // Scrolls until the asking button ends 13 pixels above the answer's upper edge. With the answer
  // at 500 and the button ending at 640, that is 640 - 487 = 153 pixels.
  await app.top
    .locator('.page-scroll')
    .evaluate((scroller, by) => scroller.scrollBy(0, by), box.y + box.height - (y - 13))
  await page.waitForTimeout(600)
  // At y - 6 the finger is 7 pixels below the asking button and 6 above the answer, so either
  // could claim the touch. The first one asks; the second, at the same point, must not answer.
  await touchBeside(ask, x, y - 6)
  await answer.waitFor()
  await touchBeside(answer, x, y - 6)
  // Works only if the question is still open, so it also confirms that the second touch was
  // ignored.
  await app.choose('取消')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.waitForTimeout(600)
  // The button reads 启用 by the time the click arrives. The finger came down for another label, so
  // no question may open.
  await touchBeside(ask, x, y - 6, '启用')
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(app.sent('app_variable_delete')).toEqual([])
})
