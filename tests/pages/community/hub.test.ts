/*
 * Covers the page with the conversations: its unread numbers, swipes, own presence, notifications
 * and recommendations, and its look without an account. The expected totals follow from the
 * service's starting state, so a change to its sample messages changes them too. Several tests
 * leave the page and come back, because that makes it load its parts again.
 */
import { expect, test, type App } from '../app'
import { drag, isAt, middleOf, peopleOf } from './community'

const HUB = '/pages/discover/discover'
/**
 * Looks for the exact name in bold, so a row that merely mentions the person in a message is not
 * taken.
 */
const talk = (app: App, name: string) =>
  app.cards.filter({ has: app.page.locator('b').getByText(name, { exact: true }) })
const total = (app: App) => app.top.getByRole('navigation').locator('.count')

test('an unread conversation opens at its first unread message, and counts as read afterwards', async ({ app }) => {
  const { community, me, tang } = peopleOf(app)
  for (let number = 0; number < 30; number++) community.say(community.direct(me, tang), tang, `第${number}句`)
  await app.openSignedIn(HUB)
  // The 30 new messages join 6 that were unread before. One of those 6 is 唐小满's own `搞定了，太感谢啦`,
  // which is why the chat opens there and reading it leaves 36 - 31 = 5.
  await expect(total(app)).toHaveText('36')
  await talk(app, '唐小满').click()
  await expect(app.top.getByText('搞定了，太感谢啦')).toBeInViewport()
  await expect
    .poll(() => app.sent('chat_conversation_action'))
    .toMatchObject([{ type: 'direct', id: '30001', action: 'read' }])
  await app.tap('返回')
  await expect(total(app)).toHaveText('5')

  // A part that fails keeps its number.
  app.service.faults.set('chat_list', { answer: 'error page' })
  community.say(community.direct(me, tang), tang, '还在吗')
  // The room's list fails, the direct message still arrives: 5 + 1. Counting the failed part as 0
  // would give less.
  await expect(total(app)).toHaveText('6')
})

test('swipes reach the actions and the drawer, never another tab', async ({ app, page }) => {
  await app.openSignedIn(HUB)
  await drag(app, await middleOf(app.top.getByRole('button', { name: /在线聊天室/ })), -130)
  await drag(app, await middleOf(talk(app, '半夏')), -130)
  await talk(app, '半夏').getByRole('button', { name: '置顶' }).click()
  await expect(app.cards.first()).toContainText('半夏')
  await drag(app, await middleOf(talk(app, '唐小满')), -130)
  await talk(app, '唐小满').getByRole('button', { name: '删除' }).click()
  await app.choose('确定')
  await expect(talk(app, '唐小满')).toBeHidden()

  // Starts near the left edge and drifts 20 pixels down over 100 across, which must still count as
  // a sideways swipe and open the drawer.
  await drag(app, await middleOf(app.top.getByText('在线聊天室')).then(({ y }) => ({ x: 30, y })), 100, 20)
  await app.choose('最近消息')
  await app.choose('昵称排序')
  await expect.poll(() => app.sent('chat_friend_list').at(-1)?.sort).toBe('name')
  await expect(page.getByRole('dialog', { name: '消息' })).toContainText('当前离线')
  await isAt(app, 'pages/discover/discover')
})

test('a pull shows who is online; the presence is saved only once it is known', async ({ app, page }) => {
  const { community, me } = peopleOf(app)
  community.standing(me).presence.status_text = '在写文档'
  app.service.faults.set('chat_presence', { answer: 'nothing' })
  await app.openSignedIn(HUB)
  await expect(talk(app, '半夏')).toBeVisible()
  await drag(app, { x: 200, y: 300 }, 0, 120)
  await app.tap(/我的状态/)
  await expect(page.getByText('状态加载失败')).toBeVisible()
  // Saving before the presence is known would overwrite the status text with whatever the form
  // starts with.
  await expect(page.getByRole('button', { name: '保存状态' })).toBeHidden()
  app.service.faults.clear()
  await app.choose('重试')
  await page.getByRole('radio', { name: '充电中' }).click()
  await page.getByRole('radio', { name: /隐身/ }).click()
  // The new mood is chosen but not saved, so the page still shows the old one.
  await expect(app.top.locator('.hub-mood')).toHaveAttribute('src', /p1/)
  // A service may answer a save with an empty list in the record's place.
  await page.route('**/app/api/index.php', async route => {
    const body = route.request().postData()
    if (!body?.includes('act=chat_presence')) return route.fallback()
    // The save is passed on to the service and takes effect there, but its reply is dropped. The
    // page gets the empty list and has to go by what it sent.
    await app.service.fetch(
      new Request(route.request().url(), { method: 'POST', headers: route.request().headers(), body }),
    )
    await route.fulfill({ json: { code: 0, data: [] } })
  })
  await app.choose('保存状态')
  await expect(app.top.locator('.hub-mood')).toHaveAttribute('src', /p5/)
  expect(community.standing(me).presence).toEqual({
    mood: '充电中',
    status: 'hidden',
    status_text: '在写文档',
    recommend_enabled: 0,
  })

  // Nor does an empty reply to a later load make a hidden user visible.
  const empty = page.waitForResponse(/act=chat_presence/)
  // This later route is asked before the one above. It matches the address, where a load names its
  // act, while the save was recognised by its body.
  await page.route(/act=chat_presence/, route => route.fulfill({ json: { code: 0, data: [] } }))
  // Leaving for the search page and returning makes the hub load the presence again.
  await app.tap(/快速找群/)
  await app.tap('返回')
  await empty
  await app.tap(/我的状态/)
  await expect(page.getByRole('radio', { name: /隐身/ })).toBeChecked()
})

test('follows back, and joins a recommended group', async ({ app }) => {
  await app.openSignedIn(HUB)
  await app.top.getByRole('tab', { name: /通知/ }).click()
  await expect(total(app)).toHaveText('5')
  // `exact` matters, since `关注` is also part of `互相关注`.
  await talk(app, '半夏').getByRole('button', { name: '关注', exact: true }).click()
  await expect(talk(app, '半夏')).toContainText('互相关注')
  await app.top.getByRole('tab', { name: '发现' }).click()
  await app.tap(/易语言交流/)
  await expect(app.top.getByText('林小北 加入了群聊')).toBeInViewport()
})

test("the assistant's figure covers nothing at the end of the page", async ({ app }) => {
  await app.openSignedIn(HUB)
  const last = app.top.getByRole('button', { name: '查看全部平台通知' })
  // The end of the page moves while content is still arriving, so the scroll waits for the last
  // button.
  await last.waitFor()
  await app.scrollToEnd()
  await expect.poll(() => app.isInReach(last)).toBe(true)
})

test('after signing out nothing of the account shows or is asked for', async ({ app, page }) => {
  await app.openSignedIn(HUB, { manual_logout: '1' })
  await expect(app.top.getByText('和大家一起聊聊新鲜事')).toBeVisible()
  await app.tap(/快速找群/)
  await expect(page.getByRole('dialog', { name: '还未登录' })).toBeVisible()
  // Looks at all requests since the start, including those after the tap, and not just at what is
  // on the screen.
  expect(app.service.requests.filter(({ act }) => /^(chat|group|message)_/.test(act))).toEqual([])
})
