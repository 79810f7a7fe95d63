/*
 * Drives the chat page in a browser and checks it from two sides: what stands on the screen, and
 * what the service holds in memory or was sent. Tests shape the community, open the room, a group
 * or a direct chat through the query, and then act on either end: a message put in with
 * `community.say` has to reach the open page by itself. Faults and routes must be in place before
 * the request they are meant for. Locator assertions retry on their own, so plain values that
 * depend on the page's progress are polled.
 */
import { connect, expect, spell, test, type App } from '../app'
import { drag, hold, isAt, middleOf, peopleOf } from './community'
import { pickPictures, picture } from './pictures'

const ROOM = '/pages/chat/chat'
const field = (app: App) => app.top.getByRole('textbox', { name: '发消息' })
/**
 * Finds part of a text, and assertions such as `toBeInViewport` fail when two bubbles match.
 * Numbered messages therefore close their number in: `第1条` is not found inside `第11条`.
 */
const said = (app: App, text: string) => app.top.locator('.chat-bubble > .chat-text').getByText(text)
const list = (app: App) => app.top.getByRole('region', { name: '消息', exact: true })
const topOf = async (app: App, text: string) => (await said(app, text).boundingBox())?.y

test('a thousand messages open at the first unread one, which keeps its place whatever happens around it', async ({
  app,
  page,
}) => {
  const { community, tang, me } = peopleOf(app)
  const group = community.group(20_001)
  const photo = community.say(group, tang, '', { image: '/random_image.php?seed=late' })
  // The read mark sits on the photo, so the 40 messages after it are unread and the photo is the
  // row just above the first of them. Any height it gains when it loads late would push that row
  // down unless the page makes up for it.
  group.marksOf(me).read = photo.id
  const unread = Array.from({ length: 40 }, (_, number) => community.say(group, tang, `未读第${number}条`))
  let showPhoto = () => {}
  const wanted = new Promise<void>(resolve => (showPhoto = resolve))
  // The picture's request hangs here until `showPhoto` is called. The promise resolves with
  // nothing, so `fallback` gets an empty set of overrides and the request goes on unchanged.
  await page.route(/seed=late/, async route => route.fallback((await wanted) ?? {}))

  await app.openSignedIn(`${ROOM}?group_id=20001`)
  await expect(said(app, '未读第0条')).toBeInViewport()
  const place = await topOf(app, '未读第0条')
  expect(place).toBeLessThan(130)
  // Far more messages exist than rows: the page may only render the part around the reader.
  expect(await app.cards.count()).toBeLessThan(40)

  showPhoto()
  await expect(page.locator(`#msg-${photo.id} img[alt=图片]`)).toHaveJSProperty('complete', true)
  // The photo is at -41, before the 40 unread ones, and the end of a slice is excluded: this
  // recalls the 19 messages directly above the photo, from -60 to -42. Rows above the reader
  // change while he looks at the first unread one.
  for (const message of group.messages.slice(-60, -41)) message.recalledBy = message.from
  const newest = community.say(group, tang, '刚刚到的')
  // The page can only know this id from an earlier reply, and the recalls were made before the
  // message existed. Once the id is sent back, all these changes have reached the page and the
  // position can be compared.
  await expect.poll(() => app.sent('group_detail').at(-1)?.read_until_id).toBe(String(newest.id))
  // The precision of -0.5 allows a difference of 10^0.5 / 2, about 1.6 pixels.
  expect(await topOf(app, '未读第0条')).toBeCloseTo(place!, -0.5)

  await app.tap(/到最新/)
  await expect(said(app, '刚刚到的')).toBeInViewport({ ratio: 1 })
  community.say(group, tang, '又来一条', { quote: unread[0] })
  await expect(said(app, '又来一条')).toBeInViewport({ ratio: 1 })
  // A lower window cuts off the end of the list, so a reader who was at the end has to be kept
  // there.
  await page.setViewportSize({ width: 390, height: 480 })
  await expect(said(app, '又来一条')).toBeInViewport({ ratio: 1 })
  await app.tap(/点击查看/)
  await expect(said(app, '未读第0条')).toBeInViewport()
})

test('scrolling back through rows that were never measured moves them exactly with the finger', async ({ app }) => {
  const group = peopleOf(app).community.group(20_001)
  // Pictures would change the height of rows as they load and blur what is measured here.
  group.messages = group.messages.filter(({ image }) => !image)
  await app.openSignedIn(`${ROOM}?group_id=20001`)
  await expect(said(app, '群公告里整理过一份')).toBeInViewport()
  const slips = await list(app).evaluate(async area => {
    const found: number[] = []
    for (let step = 0; step < 40; step++) {
      // Takes the first row that starts inside the window. Scrolling up by 300 must move it down
      // by exactly 300: from 40 to 340 is a slip of 0, to 352 a slip of 12. A row taken out of the
      // document measures 0 and shows up as a large slip.
      const row = [...area.querySelectorAll('.message-item')].find(item => item.getBoundingClientRect().top >= 0)!
      const before = row.getBoundingClientRect().top
      area.scrollTop -= 300
      // Waits for a frame and the timers after it, so that late corrections are counted too. Steps
      // 0, 10, 20 and 30 wait 200 ms, which gives work that starts when scrolling pauses a chance
      // to run.
      await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve, step % 10 ? 0 : 200)))
      found.push(Math.abs(row.getBoundingClientRect().top - before - 300))
    }
    area.scrollTop = 0
    return found
  })
  expect(Math.max(...slips)).toBeLessThan(1.5)
  await expect(app.top.getByText('7 位成员')).toBeInViewport()
})

test('a reader at the end sees what comes after a full window', async ({ app }) => {
  const { community, tang, me } = peopleOf(app)
  const chat = community.direct(me, tang)
  await app.openSignedIn(`${ROOM}?uid=30001`)
  await expect(said(app, '搞定了')).toBeInViewport()
  for (let number = 0; number < 250; number++) community.say(chat, tang, `第${number}句`)
  await expect(said(app, '第249句')).toBeInViewport({ ratio: 1 })
})

test('a list that is pulled beyond its end is left to the finger', async ({ app }) => {
  await app.openSignedIn(ROOM)
  await expect(said(app, '离线验证方案')).toBeVisible()
  const writes = await list(app).evaluate(async area => {
    const frames = () => new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(resolve)))
    const written: number[] = []
    // The property on the element itself hides the browser's own `scrollTop`. Reading it gives a
    // place 60 pixels past the end, as on a list that stretches under the finger, and writing it
    // only leaves a record.
    Object.defineProperty(area, 'scrollTop', {
      get: () => area.scrollHeight - area.clientHeight + 60,
      set(top) {
        written.push(top)
      },
    })
    area.dispatchEvent(new Event('scroll'))
    await frames()
    // After the scroll event, a change of layout is the second occasion on which the page might
    // correct the position. Two frames each time let such a correction happen before the record is
    // read.
    area.style.marginBottom = '1px'
    await frames()
    return written
  })
  expect(writes).toEqual([])
})

test('pinyin that is being spelled outlasts the reply to a message, and keeps the members listed', async ({
  app,
  page,
}) => {
  const keyboard = await page.context().newCDPSession(page)
  await app.openSignedIn(ROOM)
  // The reply to the sent message is held until the next pinyin has been started. If the page then
  // replaced the field's content, the composition would break off and `你好` would not come out
  // alone.
  const release = await app.holdBack('chat_send')
  await field(app).fill('各位早')
  await field(app).press('Enter')
  await spell(keyboard, 'ni')
  release()
  await expect(said(app, '各位早')).toBeVisible()
  await spell(keyboard, 'ni hao')
  await keyboard.send('Input.insertText', { text: '你好' })
  await expect(field(app)).toHaveValue('你好')

  await page.keyboard.type('@')
  await spell(keyboard, 'tang xiao')
  await keyboard.send('Input.insertText', { text: '唐小' })
  await app.top.getByRole('region', { name: '选择要 @ 的成员' }).getByRole('button', { name: '唐小满' }).click()
  await expect(field(app)).toHaveValue('你好@唐小满 ')

  // Some keyboards compose every word, also the last one of a message.
  await spell(keyboard, 'ok')
  await app.tap('发送')
  await expect(field(app)).toHaveValue('')
})

test('writes with a mention, an emoji and a quote; what is typed meanwhile stays', async ({ app }) => {
  await app.openSignedIn(ROOM)
  await field(app).pressSequentially('@kev')
  await app.top.getByRole('region', { name: '选择要 @ 的成员' }).getByRole('button', { name: 'Kevin' }).click()
  await expect(field(app)).toHaveValue('@Kevin ')
  await field(app).press('Backspace')
  await field(app).press('Backspace')
  await expect(field(app)).toHaveValue('')

  await drag(app, await middleOf(said(app, '离线验证方案')), -80)
  await expect(app.top.getByText('回复 唐小满')).toBeVisible()
  await app.tap('表情')
  await app.tap('ok')
  // The delay keeps the reply away while `more` is typed. When it comes, only the words that were
  // sent may leave the field.
  app.service.faults.set('chat_send', { delay: 1000 })
  await field(app).press('Enter')
  await field(app).pressSequentially('more')
  await expect(app.cards.last()).toContainText('引用 唐小满 的消息')
  await expect(field(app)).toHaveValue('more')
  // The array must match in length too, so exactly one message was sent. Quoting put the mention
  // of its author in front, and the id must start with a digit other than 0.
  expect(app.sent('chat_send')).toMatchObject([
    { content: '@唐小满 [emoji:ok]', quote_id: expect.stringMatching(/^[1-9]/) },
  ])
})

test('without an answer the words stay, unless the newest window shows that they went out', async ({ app, page }) => {
  await app.openSignedIn(`${ROOM}?uid=30001`)
  await expect(said(app, '搞定了')).toBeVisible()
  app.service.faults.set('direct_send', { answer: 'nothing' })
  await field(app).fill('不客气')
  await app.tap('发送')
  await expect(page.getByText('网络错误')).toBeVisible()
  await expect(field(app)).toHaveValue('不客气')

  // With `nothing` the message never got in, with `lost` it did and only the reply is missing. The
  // page has to tell them apart by loading the newest messages; the single bubble below also shows
  // that the first attempt left none.
  app.service.faults.set('direct_send', { answer: 'lost' })
  await app.tap('发送')
  await expect(field(app)).toHaveValue('')
  await expect(said(app, '不客气')).toHaveCount(1)

  app.service.faults.set('direct_list', { answer: 'signed out' })
  await expect(app.top).toHaveAttribute('data-route', /login/)
})

test('the room: reacts, recalls and rewrites, mutes, claims a packet, keeps and sends a sticker', async ({
  app,
  page,
}) => {
  const { community, tang, me } = peopleOf(app)
  await app.openSignedIn(ROOM)
  const balance = me.rmb
  await app.tap(/新版本上线啦/)
  await expect(page.getByText(/^领取 \d+\.\d\d 元$/)).toBeVisible()
  expect(me.rmb).toBeGreaterThan(balance)

  await hold(app, said(app, '离线验证方案'))
  await app.choose('heart')
  await expect(app.cards.last().getByRole('button', { name: 'heart 1', pressed: true })).toBeInViewport()
  await hold(app, said(app, '离线验证方案'))
  await app.choose('禁言')
  // Half a minute is refused while one and a half is taken, so fractions as such are allowed.
  await page.getByPlaceholder('禁言分钟数').fill('0.5')
  await app.choose('确认禁言')
  await expect(page.getByText('请输入有效分钟数')).toBeVisible()
  await page.getByPlaceholder('禁言分钟数').fill('1.5')
  await app.choose('确认禁言')
  await expect.poll(() => community.room.muted.has(tang)).toBe(true)

  await hold(app, said(app, '下一次心跳'))
  await app.choose('撤回')
  await app.tap('重新编辑')
  await expect(field(app)).toHaveValue(/^下一次心跳/)

  await app.tap('表情包')
  await app.choose('添加到我的表情')
  await app.tap('表情')
  await app.top.getByRole('tab', { name: '我的表情' }).click()
  await app.top.getByRole('region', { name: '表情' }).getByRole('button', { name: '表情包' }).click()
  await expect.poll(() => community.room.messages.at(-1)).toMatchObject({ from: me, sticker: true })
})

test('in a direct chat only own messages can be chosen, and the partner can be followed', async ({ app, page }) => {
  await app.openSignedIn(`${ROOM}?uid=30005`)
  await app.tap('关注')
  await expect(app.top.getByRole('button', { name: '关注' })).toBeHidden()
  await hold(app, said(app, '有建议随时告诉我'))
  await app.choose('多选')
  // This message is the partner's. The tap must give a notice and leave the selection as it was,
  // which the count of 1 in the question below confirms.
  await said(app, '做得真不错').click()
  await expect(page.getByText('只能撤回自己的消息')).toBeVisible()
  const bar = (await app.top.locator('.chat-selection').boundingBox())!
  await expect.poll(async () => (await page.locator('.toasts').boundingBox())?.y).toBeGreaterThan(bar.y + bar.height)
  await app.tap('撤回')
  await expect(page.getByText('确定撤回已选的 1 条消息吗？')).toBeVisible()
  await app.choose('确定')
  await expect(app.top.getByText('你撤回了一条消息')).toBeVisible()
  await expect(app.top.getByText(/^已选/)).toBeHidden()
})

test('two people talk, and a slow swipe quotes without opening the menu', async ({ app, page, browser }) => {
  const { world } = app.service
  // `browser.newPage` opens a context of its own, so the second person has separate storage and a
  // separate session, while both pages talk to the same service.
  const other = await connect(await browser.newPage(), app.service)
  await other.open('/pages/discover/discover', { user_token: world.signIn(world.accounts[1]!), user_uid: 10_087 })
  await app.openSignedIn(`${ROOM}?uid=10087`)
  await app.tap('打个招呼')
  await app.tap('发送')
  await other.tap(/林小北.*很高兴认识你/)
  await field(other).fill('我也是')
  await field(other).press('Enter')

  const { x, y } = await middleOf(said(app, '我也是'))
  // Time stands still under the finger: on a busy machine its first steps would last as long as a long press.
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 60_000)
  // The mouse is already over the bubble, because `middleOf` hovers it.
  await page.mouse.down()
  await page.mouse.move(x - 60, y, { steps: 30 })
  // The finger has moved 60 pixels and still rests. A long-press timer that the move failed to
  // cancel would fire within this second and open the menu.
  await page.clock.runFor(1000)
  await page.mouse.up()
  await page.clock.resume()
  await field(app).fill('回头聊')
  await field(app).press('Enter')
  await expect(other.cards.last()).toContainText('引用 南风工作室 的消息')
  await expect(page.getByRole('dialog')).toBeHidden()
  await other.page.close()
})

test('the composer and its emoji stand between the bar and a keyboard that only covers the window', async ({
  app,
  page,
}) => {
  await app.openSignedIn(ROOM)
  await field(app).click()
  // Only the visual viewport shrinks, the window keeps its size, as with a keyboard laid over the
  // page. `defineProperty` returns the viewport itself, so the event can be sent from it directly.
  await page.evaluate(() =>
    Object.defineProperty(visualViewport!, 'height', { value: 360 }).dispatchEvent(new Event('resize')),
  )
  await expect.poll(async () => (await field(app).boundingBox())?.y).toBeLessThan(320)
  await expect(said(app, '离线验证方案')).toBeInViewport({ ratio: 1 })
  await app.tap('表情')
  await app.top.getByRole('tab', { name: 'GIF' }).click()
  const back = (await app.top.getByRole('button', { name: '返回' }).boundingBox())!
  expect((await app.top.getByRole('region', { name: '表情' }).boundingBox())?.y).toBeGreaterThan(back.y + back.height)
})

test('a photo is sent, shown large and saved', async ({ app, page }) => {
  await app.openSignedIn(ROOM)
  await field(app).click()
  await app.tap('更多')
  // Waiting has to start before the tap, or the event could pass unnoticed. The same goes for the
  // download further down.
  const chooser = page.waitForEvent('filechooser')
  await app.tap('照片')
  await (
    await chooser
  ).setFiles({
    name: '截图.png',
    mimeType: 'image/png',
    buffer: await page.screenshot({ clip: { x: 0, y: 0, width: 80, height: 60 } }),
  })
  await app.cards.last().getByRole('button', { name: /^图片/ }).click()
  const download = page.waitForEvent('download')
  await app.choose('保存图片')
  expect((await download).suggestedFilename()).toMatch(/\.png$/)
})

test('an uploaded sticker is kept and not posted until it is tapped; one that fails says so', async ({ app, page }) => {
  const { community, me } = peopleOf(app)
  const before = community.room.messages.length
  const stickers = app.top.getByRole('region', { name: '表情' }).getByRole('button', { name: '表情包' })
  await app.openSignedIn(ROOM)
  await app.tap('表情')
  await app.top.getByRole('tab', { name: '我的表情' }).click()
  // The failure comes first, while there is no sticker yet, so a count of 0 proves that nothing
  // was kept. An `answer` of `undefined` then lets the service reply normally.
  for (const [answer, told, kept] of [
    ['error page', '表情上传失败', 0],
    [undefined, '表情已添加', 1],
  ] as const) {
    app.service.faults.set('chat_upload', { answer })
    await app.tap('添加')
    await pickPictures(app, picture())
    await expect(page.getByText(told)).toBeVisible()
    await expect(stickers).toHaveCount(kept)
  }
  expect(community.room.messages).toHaveLength(before)

  await page.reload()
  await app.tap('表情')
  await app.top.getByRole('tab', { name: '我的表情' }).click()
  await stickers.click()
  // One object in the expected array means one new message: the two uploads posted nothing, only
  // the tap after the reload did.
  await expect
    .poll(() => community.room.messages.slice(before))
    .toMatchObject([{ from: me, sticker: true, image: expect.stringMatching(/^\/files\//) }])
})

test('a room that could not be loaded is no empty room', async ({ app }) => {
  peopleOf(app).community.room.messages = []
  // The room really is empty, but the page doesn't know that without a reply. It must offer
  // another try and not the greeting for an empty room.
  app.service.faults.set('chat_list', { answer: 'nothing' })
  await app.openSignedIn(ROOM)
  await expect(app.top.getByRole('button', { name: '重试' })).toBeVisible()
  await expect(app.top.getByText('和新朋友打个招呼吧')).toBeHidden()
  app.service.faults.clear()
  await app.tap('来聊聊天吧')
  await expect(said(app, '来聊聊天吧')).toBeVisible()
})

for (const answer of [undefined, 'lost'] as const) {
  test(`a red packet is paid once and seen in the chat when its reply is ${answer ?? 'there'}`, async ({ app }) => {
    const { community, tang, me } = peopleOf(app)
    // With 40 unread messages the chat would open far from its end, so the packet is only seen if
    // the page goes to it after sending.
    for (let number = 0; number < 40; number++) community.say(community.group(20_002), tang, `未读第${number}条`)
    const balance = me.rmb
    app.service.faults.set('chat_red_packet_send', { answer })
    await app.openSignedIn(`${ROOM}?group_id=20002`)
    await field(app).click()
    await app.tap('更多')
    await app.tap('红包')
    await app.top.getByRole('switch', { name: '专属红包' }).click()
    await app.tap(/^选择领取人/)
    await app.choose(/鹿鸣/)
    await app.top.getByLabel('总金额').fill('6.6')
    // The second click must not pay again.
    await app.top.getByRole('button', { name: '塞钱进红包' }).dblclick()
    if (answer) {
      // The first look into the group after the lost reply fails as well, and the packet still has
      // to appear.
      app.service.faults.set('group_detail', { answer: 'nothing', times: 1 })
      await app.choose('去查看')
    }
    await isAt(app, 'pages/chat/chat')
    await expect(app.top.getByRole('button', { name: /恭喜发财.*专属红包/ })).toBeInViewport()
    // The balance counts hundredths: 6.6 makes 660, taken off once.
    expect(me.rmb).toBe(balance - 660)
  })
}
