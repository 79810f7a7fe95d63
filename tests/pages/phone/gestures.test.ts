/*
 * Checks on an iPhone which of several rival gestures wins when a finger moves: long press, row
 * swipe, drawer, swipe back, change of tab or plain scrolling. Strokes are given as points on the
 * screen, and the outcome is read from the route, the dialogs, the controls that appear or the
 * scroll position. The later tests imitate the keyboard by making the viewport shorter, and check
 * that the focused field or line stays in view without undoing the user's own scrolling.
 */
import { cloudStore } from '../../../service/cloud'
import { expect, test, type Phone } from './phone'
import { ASSISTANT, ask, openAssistant, press } from '../assistant/words'
import { stroke } from '../finger'
import { isAt, middleOf, touch } from '../home/hand'
import { openDisk, row } from '../netdisk/words'
import type { Locator } from '@playwright/test'

test.use({ system: 'ios' })

/** Rests the finger until it has been taken for a long press, then slides it aside. */
async function holdAndSlide(target: Locator, dx: number) {
  const { x, y } = await middleOf(target)
  const finger = await touch(target)
  await target.page().waitForTimeout(700)
  await finger.moveTo({ x: x + dx, y })
  await finger.lift()
  await target.page().waitForTimeout(300)
}

test('a held message opens its menu, and is not quoted or mentioned as well', async ({ phone, page }) => {
  await phone.openSignedIn('/pages/chat/chat')
  await holdAndSlide(page.locator('.chat-swipe:not(.is-mine) .chat-bubble').last(), -100)
  await expect(page.getByRole('dialog')).toBeVisible()
  await expect(phone.top.getByRole('textbox', { name: '发消息' })).toHaveValue('')
})

test('a held card or notice changes no tab when the finger slides', async ({ phone, page }) => {
  await phone.openSignedIn('/pages/mine/mine')
  await holdAndSlide(page.locator('.fn-card').first(), 100)
  await isAt(phone, 'pages/mine/mine')
  await expect(phone.top.getByRole('button', { name: '完成' })).toBeVisible()
  await phone.openSignedIn('/pages/index/index')
  await page.reload()
  await holdAndSlide(page.locator('.home-notice'), -100)
  await isAt(phone, 'pages/index/index')
  await expect(page.getByRole('dialog', { name: '公告设置' })).toBeVisible()
})

test("the hub's drawer opens from the edge and stays; a strip that scrolls back opens none", async ({
  phone,
  page,
}) => {
  await phone.openSignedIn('/pages/discover/discover')
  await page.locator('.hub-talk').first().waitFor()
  const strip = page.locator('.hub-strip').last()
  const { y } = await middleOf(strip)
  await stroke(page, [300, y], [60, y])
  expect(await strip.evaluate(strip => strip.scrollLeft)).toBeGreaterThan(20)
  await stroke(page, [30, y], [110, y])
  // A check for no dialog passes at once, so the pause gives a wrongly opened drawer time to show.
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // The rubber band of iOS pulls a strip beyond its end without scrolling it.
  await strip.evaluate(strip => {
    // The first read gives 0 and each later one -12, so the strip seems to be at its start when
    // the drag begins and pulled beyond it afterwards. A drawer that insisted on an unchanged
    // scrollLeft would stay shut here.
    let reads = 0
    Object.defineProperty(strip, 'scrollLeft', { get: () => (reads++ ? -12 : 0) })
  })
  await stroke(page, [30, y], [130, y])
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.waitForTimeout(300)
  // The same stroke from the edge closes an open drawer and opens a closed one, so the three
  // strokes close, open and close it again.
  await stroke(page, [5, 420], [100, 425])
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await stroke(page, [5, 420], [100, 425])
  await page.waitForTimeout(300)
  await expect(page.getByRole('dialog')).toBeVisible()
  await stroke(page, [5, 420], [100, 425])
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('the swipe back may begin on a strip that has been scrolled', async ({ phone, page }) => {
  await phone.openSignedIn('/pages/more/more')
  await phone.tap(/^会员中心/)
  const strip = phone.top.locator('.tier-row')
  const { y } = await middleOf(strip)
  // Scrolled by 150 px, the strip could itself take up a drag to the right, yet one that begins 15
  // px from the edge has to lead back.
  await strip.evaluate(strip => strip.scrollTo(150, 0))
  await stroke(page, [15, y], [120, y])
  await isAt(phone, 'pages/more/more')
})

test('the swipe back ends the choice of messages, and changes no tab', async ({ phone, page }) => {
  await openAssistant(phone)
  await ask(phone, '我的余额是多少？')
  await press(phone, phone.cards.nth(1), '选择分享')
  await stroke(page, [17, 40], [110, 40])
  await expect(phone.top.getByText('已选择')).toHaveCount(0)
  await isAt(phone, ASSISTANT.slice(1))
})

test('a file held at the left edge keeps its options', async ({ phone, page }) => {
  await openDisk(phone)
  await row(phone, 'config.json').hover()
  const { y } = await middleOf(row(phone, 'config.json'))
  // Raw touch events keep the finger quite still until the menu is open. It then goes 133 px to
  // the right, from 17 to 150, much as a swipe back would, and the dialog must outlast that.
  const finger = await page.context().newCDPSession(page)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 17, y }] })
  await page.waitForTimeout(700)
  await expect(page.getByRole('dialog')).toBeVisible()
  await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 150, y }] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await page.waitForTimeout(500)
  await expect(page.getByRole('dialog')).toBeVisible()
})

// Each entry gives a page, the row to swipe and the sign that the swipe took effect, which differs
// from page to page.
for (const [url, target, done] of [
  ['discover/discover', '.hub-talk', (phone: Phone) => phone.cards.last().getByRole('button', { name: '删除' })],
  ['chat/chat', '.chat-swipe:not(.is-mine) .chat-bubble', (phone: Phone) => phone.top.getByText(/^回复 /)],
  ['netdisk/netdisk', '.disk-row', (phone: Phone) => phone.top.getByText('已选 1 项')],
  ['ai-assistant/ai-assistant', '.ai-row:not(.is-own)', (phone: Phone) => phone.top.getByText('正在引用追问')],
] as const)
  test(`a thumb that drifts downwards still swipes a row of ${url}`, async ({ phone, page }) => {
    await phone.openSignedIn(`/pages/${url}`)
    if (url.startsWith('ai-')) await ask(phone, '我的余额是多少？')
    const row = page.locator(target).last()
    await row.hover()
    const { y } = await middleOf(row)
    // The stroke starts with 20 px straight to the left, then sinks 24 px over the next 120. That
    // is beyond the 10 px at which the imitated iPhone cancels the pointer, unless the page has
    // prevented the touch move.
    await stroke(page, [250, y], [230, y], [110, y + 24])
    await expect(done(phone)).toBeInViewport()
  })

for (const [url, target] of [
  ['discover/discover', '.hub-talk'],
  ['netdisk/netdisk', '.disk-row'],
] as const)
  test(`a thumb that first rolls aside scrolls ${url}`, async ({ phone, page }) => {
    await page.setViewportSize({ width: 390, height: 560 })
    await phone.openSignedIn(`/pages/${url}`)
    const row = page.locator(target).nth(1)
    await row.hover()
    const { y } = await middleOf(row)
    // The finger goes 9 px aside and 3 px up before it moves 177 px further up. The first 9 px
    // must not settle it as a row swipe, or the list would stay where it is.
    await stroke(page, [200, y], [191, y - 3], [190, y - 180])
    await expect.poll(async () => (await middleOf(row)).y).toBeLessThan(y - 20)
  })

test('a swipe leads to the neighbouring tab', async ({ phone, page }) => {
  await phone.openSignedIn('/pages/more/more')
  await phone.top.getByRole('button').nth(3).waitFor()
  await stroke(page, [300, 400], [100, 410])
  await isAt(phone, 'pages/mine/mine')
})

for (const [url, name] of [
  ['transfer/transfer', '转账金额'],
  ['mine/edit-profile', '个性签名'],
] as const)
  test(`the keyboard leaves ${name} in view, clear of the bar at the foot, until it is scrolled away`, async ({
    phone,
    page,
  }) => {
    await phone.openSignedIn(`/pages/${url}`)
    const field = phone.top.getByLabel(name)
    await field.tap()
    await page.setViewportSize({ width: 390, height: 508 })
    await expect.poll(() => phone.isInReach(field)).toBe(true)
    const scroller = phone.top.locator('.page-scroll')
    await scroller.evaluate(scroller => scroller.scrollTo(0, 0))
    // With the page scrolled back to the top, the keyboard grows by another 43 px, from 508 to
    // 465. This must not pull the field into view again; the pause leaves time for a late scroll.
    await page.setViewportSize({ width: 390, height: 465 })
    await page.waitForTimeout(200)
    expect(await scroller.evaluate(({ scrollTop }) => scrollTop)).toBe(0)
  })

async function openCode(phone: Phone) {
  const code = Array.from({ length: 30 }, (_, place) => `step(${place})`).join('\n')
  Object.assign(cloudStore(phone.service.world).functions[0]!, { function_content: code })
  await phone.openSignedIn('/pages/cloud-function/cloud-function-edit?id=40')
  const line = phone.top.locator('[data-line="8"]')
  await line.scrollIntoViewIfNeeded()
  return line
}

// Some web views scroll to the caret themselves.
for (const scrolled of [0, 200])
  test(`the keyboard leaves the tapped line of a long text in view, scrolled ${scrolled} px by the phone`, async ({
    phone,
    page,
  }) => {
    // Ends the view 40 px above the given height, so the tapped line is covered: with its middle
    // at 600, the view is 560 px high.
    const keyboardBelow = (y: number) => page.setViewportSize({ width: 390, height: Math.round(y) - 40 })
    const line = await openCode(phone)
    const { x, y } = await middleOf(line)
    await page.touchscreen.tap(x, y)
    const scroller = phone.top.locator('.page-scroll')
    // Runs at the first resize and not again, so the later growth of the keyboard brings no
    // further scroll from the phone.
    await scroller.evaluate(
      (scroller, scrolled) => addEventListener('resize', () => scroller.scrollBy(0, scrolled), { once: true }),
      scrolled,
    )
    await keyboardBelow(y)
    await expect(line).toBeInViewport({ ratio: 0.9 })
    // The phone's own 200 px have already raised the line by that much, and the app must add
    // nothing to them.
    if (scrolled) expect((await middleOf(line)).y).toBeCloseTo(y - scrolled, 0)
    await scroller.evaluate(scroller => scroller.scrollTo(0, 0))
    await keyboardBelow(y - 43)
    await page.waitForTimeout(200)
    expect(await scroller.evaluate(({ scrollTop }) => scrollTop)).toBe(0)
  })

test('a keyboard that grows while code is typed leaves the typed line in view', async ({ phone, page }) => {
  const line = await openCode(phone)
  await phone.top.getByRole('textbox', { name: '函数名称' }).tap()
  await page.setViewportSize({ width: 390, height: 544 })
  await line.scrollIntoViewIfNeeded()
  const { x, y } = await middleOf(line)
  await page.touchscreen.tap(x, y)
  for (let i = 0; i < 30; i++) await page.keyboard.press('Enter')
  const typed = phone.top.locator('[data-line="38"]')
  await expect(typed).toBeInViewport()
  // The keyboard grows by 43 px, from 544 to 501. Here the user hasn't scrolled away, so the typed
  // line has to be kept in view.
  await page.setViewportSize({ width: 390, height: 501 })
  await page.waitForTimeout(200)
  await expect(typed).toBeInViewport()
})
