/*
 * Plays the prize draws in a browser against a demo service whose state the tests read and change
 * directly. A test queues prize names in the activity store, taps a stage, then compares the
 * dialog, the account's balance and the requests sent. The names must be queued before the draw
 * they are meant for. Faults set by request name provide the refused, lost and failed answers, and
 * most of the checks concern drawing twice, leaving early or losing the result.
 */
import { activityStore } from '../../../service/rewards/activities-demo'
import { memberUntil } from '../../../service/shop/membership'
import { DAY_MS, serviceDay } from '../../../src/api/time'
import { expect, test, type App } from '../app'
import { drum, stroke } from '../finger'
import { demoOf } from './demo'

/**
 * The tab is found in two steps: by the 玩法 in its accessible name, which matches as a substring,
 * then by the text of the mode. An activity's own tab with a similar name, such as 周末砸金蛋, is thus
 * not taken for the mode 砸金蛋.
 */
async function openStage(app: App, mode: string, ...next: string[]) {
  activityStore(app.service.world).next.push(...next)
  await app.openSignedIn('/pages/discover/activity-gift')
  await app.top.getByRole('tab', { name: '玩法' }).filter({ hasText: mode }).click()
}

/** The name on whichever of these stands nearest to the pointer. */
const underPointer = (app: App, pointer: string, prizes: string) =>
  app.top.evaluate(
    (top, [pointer = '', prizes = '']) => {
      const middle = (element: Element | null) => {
        // A missing element gets an empty rectangle and so the middle 0, 0, which makes a wrong
        // selector end in a wrong name rather than in an exception.
        const { x, y, width, height } = element?.getBoundingClientRect() ?? new DOMRect()
        return [x + width / 2, y + height / 2] as const
      }
      const [x, y] = middle(top.querySelector(pointer))
      const distance = (element: Element) => Math.hypot(middle(element)[0] - x, middle(element)[1] - y)
      // Sorting by distance puts the nearest first: with the pointer's middle at 200 and prizes at
      // 150 and 210 in the same row, the distances are 50 and 10, and the second one is named.
      // Without prizes the result is undefined.
      return [...top.querySelectorAll(prizes)].sort((one, other) => distance(one) - distance(other))[0]?.textContent
    },
    [pointer, prizes],
  )

for (const [mode, button, pointer, prizes] of [
  ['盲盒抽奖', /^开盲盒/, '.pool-pointer', '.pool-card b'],
  ['幸运大转盘', '开始', '.lucky-pointer', '.lucky-prize'],
] as const) {
  test(`${mode} stops at what was drawn: a listed prize, a miss, one beyond the twelve`, async ({ app, page }) => {
    const listed = activityStore(app.service.world).offers[0]?.prizes ?? []
    // The copies are built before push runs, so the list does not feed on itself. Each of the
    // first five prizes yields two, from 甲0 and 乙0 to 甲4 and 乙4, which puts 乙4 at the very end. At
    // least five prizes must be there to begin with, or the 乙4 queued below would not exist.
    listed.push(
      ...listed
        .slice(0, 5)
        .flatMap((prize, index) => ['甲', '乙'].map(mark => ({ ...prize, id: mark + index, name: `${mark}${index}` }))),
    )
    // The order here is the order of the rounds below. The miss goes by 谢谢参与 in the queue but
    // stands as 未中奖 on the stage.
    await openStage(app, mode, '现金红包', '谢谢参与', '乙4')
    // Without new activities the strip stays where it has landed.
    app.service.faults.set('appconfig', { answer: 'nothing' })
    for (const [landed, told] of [
      ['现金红包', '余额 · 8.8'],
      ['未中奖', '本次打开 1 个盲盒'],
      ['乙4', '乙4'],
    ] as const) {
      await app.tap(button)
      await expect(page.getByRole('dialog')).toContainText(told)
      expect(await underPointer(app, pointer, prizes)).toBe(landed)
      await expect(app.top.locator('.is-landed, .lucky-landed').first()).toBeAttached()
      await app.choose('我知道了')
      // The next round has to wait until the dialog is gone, or its check could read the result of
      // the round before.
      await expect(page.getByRole('dialog')).toHaveCount(0)
    }
  })
}

test('a prize under the cover holds the page until it is scratched free or uncovered', async ({ app, page }) => {
  const before = demoOf(app).rmb
  // Three draws, three ways to the prize: the first is scratched free, the second uncovered by the
  // button, the third left covered.
  await openStage(app, '刮刮乐', '卡密补给', '谢谢参与', '幸运积分')
  await app.tap('涂层')
  await expect(app.top.getByRole('button', { name: '继续刮开' })).toBeVisible()
  // Until the prize is uncovered, neither another mode nor another activity can be chosen.
  await expect(app.top.getByRole('tab', { name: '翻牌抽奖' })).toBeDisabled()
  await expect(app.top.getByRole('tab', { name: '周末砸金蛋' })).toBeDisabled()
  // The first tap on the cover has drawn. This one must not draw again, which the single request
  // expected below confirms.
  await app.tap('涂层')
  const { x, y, width, height } = (await app.top.getByRole('button', { name: '涂层' }).boundingBox()) ?? {
    x: 0,
    y: 0,
    width: 0,
    height: 0,
  }
  await page.mouse.move(x + 9, y + 9)
  await page.mouse.down()
  // Fractions of the cover's size, so that the zigzag fits any layout. The ten steps matter:
  // without them each stroke would be a single move event at its end, with nothing scratched in
  // between unless the page joins the points.
  for (const [across, down] of [
    [0.95, 0.2],
    [0.05, 0.5],
    [0.95, 0.8],
    [0.05, 0.9],
  ] as const)
    await page.mouse.move(x + width * across, y + height * down, { steps: 10 })
  await page.mouse.up()
  await expect(page.getByRole('dialog')).toContainText('卡密额度 · 50')
  // Matching against an array also compares its length, so this allows exactly one request.
  expect(app.sent('draw_activity_gift')).toMatchObject([{ activity_id: 'lucky', play_mode: 'scratch' }])
  // The balance is kept in hundredths: 100 here is the 1 余额 that the records show as the price of
  // a draw.
  expect(before - demoOf(app).rmb).toBe(100)
  await app.choose('我知道了')

  await app.tap(/^再刮一次/)
  await app.tap('继续刮开')
  await expect(page.getByRole('dialog')).toContainText('本次没有刮中奖')
  await app.choose('我知道了')

  await app.tap(/^再刮一次/)
  await expect(app.top.getByRole('button', { name: '继续刮开' })).toBeVisible()
  // The third prize is still covered when the page is left, so its name has to be told outside the
  // stage.
  await app.tap('返回')
  await expect(page.getByText('恭喜开出好礼：幸运积分')).toBeVisible()
})

test('a finger scratches up, down and from the edge without moving the page', async ({ app, page }) => {
  await page.setViewportSize({ width: 390, height: 640 })
  activityStore(app.service.world).next.push('卡密补给')
  await app.openSignedIn('/pages/discover/activity')
  await app.tap(/^进行中\s*开发者幸运季/)
  await app.top.getByRole('tab', { name: '刮刮乐' }).tap()
  const cover = app.top.getByRole('button', { name: '涂层' })
  await cover.tap()
  await expect(app.top.getByRole('button', { name: '继续刮开' })).toBeVisible()
  const scrolled = () => app.top.locator('.page-scroll').evaluate(({ scrollTop }) => scrollTop)
  // Read only now, because the taps before may have scrolled the cover into view themselves. The
  // box below is relative to the window and must be measured at the same scroll position.
  const before = await scrolled()
  const { x, y, width, height } = (await cover.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  // Turns fractions of the cover into window coordinates: with x 45 and width 300, 0.5 across is
  // 195.
  const at = (across: number, down: number): [number, number] => [x + width * across, y + height * down]
  // A drag upwards over most of the cover is what would normally scroll the page.
  await stroke(page, at(0.5, 0.9), at(0.5, 0.1))
  expect(await scrolled()).toBe(before)
  // Starts at one percent of the width, practically on the cover's edge, and then goes to and fro
  // in four rows until enough is free for the result to appear.
  await stroke(
    page,
    at(0.01, 0.2),
    at(0.95, 0.2),
    at(0.95, 0.4),
    at(0.05, 0.4),
    at(0.05, 0.6),
    at(0.95, 0.6),
    at(0.95, 0.85),
    at(0.05, 0.85),
  )
  await expect(page.getByRole('dialog')).toContainText('卡密额度 · 50')
  expect(app.sent('draw_activity_gift')).toHaveLength(1)
})

test('cards and eggs open where they are tapped, once, also for whoever wants less motion', async ({ app, page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await openStage(app, '翻牌抽奖', '星耀月卡', '谢谢参与')
  // From zero, the 4 expected below is entirely what the month card has brought.
  demoOf(app).power = 0
  const card = app.top.getByRole('button', { name: '第 4 张牌' })
  // Both clicks happen in one task of the page, before it can render the card as opened, so a
  // disabled button alone would not stop the second.
  await card.evaluate((button: HTMLElement) => [button.click(), button.click()])
  await app.choose('确认兑换')
  await expect(page.getByRole('button', { name: '确认兑换' })).toHaveCount(0)
  // The prize was credited and the draw sent once, despite the two clicks.
  expect([demoOf(app).power, app.sent('draw_activity_gift').length]).toEqual([4, 1])
  expect(memberUntil(app.service.world, demoOf(app))).toContain(serviceDay(Date.now() + 30 * DAY_MS))
  await app.choose('我知道了')
  // The card stays open after the dialog is closed, whereas the egg below is whole again.
  await expect(card).toContainText('星耀月卡')

  await app.top.getByRole('tab', { name: '玩法5' }).click()
  await app.tap('第 6 个金蛋')
  await expect(page.getByRole('dialog')).toContainText('本次没有砸中奖')
  await expect(app.top.getByRole('button', { name: '第 6 个金蛋' })).toHaveClass(/is-cracked/)
  await app.choose('我知道了')
  await expect(app.top.locator('.is-cracked')).toHaveCount(0)
})

test("a double tap on the result's button buys no second draw", async ({ app, page }) => {
  await openStage(app, '砸金蛋', '谢谢参与')
  // The result's button lies over it.
  await app.tap('第 5 个金蛋')
  // The first tap closes the dialog, and a following one can land on the egg beneath it.
  await drum(page, page.getByRole('button', { name: '我知道了' }))
  // Loading the records first gives an unwanted second draw time to be sent before the requests
  // are counted.
  await app.tap('记录')
  await expect(app.cards.first()).toBeVisible()
  expect(app.sent('draw_activity_gift')).toHaveLength(1)
})

test("nor does a slower tap on what the result's fading dialog has just uncovered", async ({ app, page }) => {
  // Opened without openStage, which has no way to pass stored preferences. Normal animation speed
  // is asked for because the test needs a dialog that takes time to fade. Nothing is queued, since
  // any result will do.
  await app.openSignedIn('/pages/discover/activity-gift', { norv_ui_prefs: { animSpeed: 'normal', soundOn: false } })
  await app.top.getByRole('tab', { name: '玩法' }).filter({ hasText: '砸金蛋' }).click()
  await app.tap('第 5 个金蛋')
  await drum(page, page.getByRole('button', { name: '我知道了' }), 2, 450, 450)
  expect(app.sent('draw_activity_gift')).toHaveLength(1)
})

test('on a small phone the blind box lands in view', async ({ app, page }) => {
  await page.setViewportSize({ width: 375, height: 667 })
  await openStage(app, '盲盒抽奖', '现金红包')
  await app.tap(/^开盲盒/)
  await expect(page.getByRole('dialog')).toContainText('现金红包')
  // Slightly less than the whole, so that fractions of a pixel do not fail the test.
  await expect(app.top.getByRole('region', { name: '奖品池' })).toBeInViewport({ ratio: 0.99 })
})

test('a refused draw frees the stage; one without a reply leads to the records', async ({ app, page }) => {
  // Two names for one successful draw: the record at the end is expected to carry the second,
  // although the first draw was refused.
  await openStage(app, '盲盒抽奖', '幸运积分', '星耀月卡')
  demoOf(app).rmb = 0
  await app.tap(/^开盲盒/)
  await expect(page.getByText('余额不足')).toBeVisible()
  await app.top.getByRole('tab', { name: '星耀会员专场' }).click()
  await expect(app.top.getByRole('alert')).toHaveText('仅限星耀及以上会员参与')
  await app.tap('暂不可参与')
  // Still the one refused request: tapping the button of an activity closed to this member sends
  // nothing.
  expect(app.sent('draw_activity_gift')).toHaveLength(1)

  // Exactly the price of one draw.
  demoOf(app).rmb = 100
  // With a lost answer the service does its work but the page gets no reply. The record found
  // below shows that the draw was made and charged, which is why the dialog warns instead of
  // offering a plain retry.
  app.service.faults.set('draw_activity_gift', { answer: 'lost' })
  await app.top.getByRole('tab', { name: '开发者幸运季' }).click()
  await app.tap('开始')
  await expect(page.getByRole('dialog')).toContainText('可能已经扣费')
  await app.choose('查看记录')
  await expect(app.cards.first()).toContainText(/星耀月卡.*消耗 1 余额.*待兑换/)
  app.service.faults.set('app_activity_redeem', { answer: 'lost' })
  await app.cards.first().getByRole('button', { name: '确认兑换' }).click()
  // This reply is lost as well, yet the card has to end up with the state the service holds.
  await expect(app.cards.first()).toContainText('已发放')
})

test('the centre tells a failed load from an empty one, draws on the spot and leads on', async ({ app, page }) => {
  activityStore(app.service.world).next.push('现金红包')
  // The renamed currency has to turn up in the prize's text below, as 20 灵石.
  Object.assign(app.service.world.config, { ai: { enabled: true, currency_name: '灵石' } })
  app.service.faults.set('appconfig', { answer: 'error page' })
  await app.openSignedIn('/pages/discover/activity')
  await expect(app.top.getByText('加载失败')).toBeVisible()
  app.service.faults.clear()
  await app.tap('重新加载')
  await expect(app.cards.first().getByRole('listitem').filter({ hasText: 'AI币礼包' })).toHaveText(
    /^AI币礼包\s*20 灵石\s*库存不限/,
  )
  await app.cards.first().getByRole('button', { name: '抽取本活动礼品' }).click()
  await expect(page.getByRole('dialog', { name: '恭喜获得' })).toContainText('现金红包')
  await app.choose('我知道了')
  await expect(app.cards.first()).toContainText(/库存 \d+ 件.*剩余 45 件/)
  // The centre draws without choosing a stage, so the request names no mode, unlike the one from
  // the scratch card.
  expect(app.sent('draw_activity_gift')[0]).not.toHaveProperty('play_mode')

  await app.tap(/周年庆感恩回馈/)
  await expect(page.getByText('活动已到期')).toBeVisible()
  await app.tap(/周末砸金蛋/)
  // An array of texts demands exactly these tabs in this order: the chosen activity, then the two
  // modes it offers.
  await expect(app.top.getByRole('tab')).toHaveText([/周末砸金蛋/, /刮刮乐/, /砸金蛋/])
  await expect(app.top.getByRole('button', { name: /随机砸蛋\s*10 卡密额度/ })).toBeVisible()
})

test('whoever leaves the centre in the middle of a draw hears what he has won', async ({ app, page }) => {
  activityStore(app.service.world).next.push('现金红包')
  await app.openSignedIn('/pages/mine/mine', { mine_function_keys: ['activity'] })
  await app.tap('活动中心')
  let release = () => {}
  // The promise runs its function at once, so release is already the real one when the route below
  // is set up.
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route(/act=draw_activity_gift/, route => released.then(() => route.fallback()))
  await app.cards.first().getByRole('button', { name: '抽取本活动礼品' }).click()
  await page.goBack()
  // The answer may be let through only after the centre has left the document. Otherwise the test
  // would also pass with a message shown by the page itself.
  await expect(page.locator('[data-route="pages/discover/activity"]')).toHaveCount(0)
  release()
  await expect(page.getByText('恭喜开出好礼：现金红包')).toBeVisible()
})

test('the banners go round under the finger, and open what they show', async ({ app, page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await app.openSignedIn('/pages/discover/activity')
  const banners = app.top.getByRole('region', { name: '活动推荐' })
  const farm = banners.getByRole('button', { name: '开心农场' })
  // They also turn by themselves.
  await expect(async () => {
    // Every attempt takes the pointer back to the middle of the banners and swipes again. The wait
    // of 500 ms is short so that a banner other than the farm leads quickly to the next swipe.
    await banners.hover()
    await page.mouse.down()
    await page.mouse.move(330, 180, { steps: 4 })
    await page.mouse.up()
    await expect(farm).toBeVisible({ timeout: 500 })
  }).toPass()
  await farm.click()
  await expect(app.top.getByText('种子商店')).toBeVisible()
})
