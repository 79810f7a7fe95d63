/*
 * Walks through the pages around a chat: group settings, members, announcements, moderation,
 * search and creation of groups. Most steps go through the page as a user would take them, and the
 * outcome is then compared with the service's own objects, which the tests can also change
 * beforehand. Where a special reply or a delay is needed, a route answers or holds the request in
 * the service's place. Checks that something is absent come after a check that the page has its
 * content, because an empty page would pass them too.
 */
import { expect, test } from '../app'
import { isAt, peopleOf } from './community'

test('the owner sets how a group is found, and removes a member', async ({ app }) => {
  const group = peopleOf(app).community.group(20_002)
  await app.openSignedIn('/pages/chat/profile?group_id=20002')
  const recommend = app.top.getByRole('switch')
  // The change arrives, its reply doesn't: the switch must show how things stand.
  app.service.faults.set('group_manage', { answer: 'lost', times: 1 })
  await recommend.click()
  await expect(recommend).not.toBeChecked()
  await app.tap(/群搜索方式/)
  await app.choose('可通过群号搜索')
  await expect(app.top).toContainText('仅群号可搜')
  await app.tap('管理群成员')
  // The owner's own row offers no removal.
  await expect(app.cards.filter({ hasText: '团长' }).getByRole('button')).toHaveCount(0)
  await app.cards.filter({ hasText: 'Kevin' }).getByRole('button').click()
  await app.choose('确定')
  await expect(app.cards).toHaveCount(4)
  await app.choose('完成')
  await app.tap(/^群成员/)
  await app.tap(/鹿鸣 UID 30003 管理员/)
  await isAt(app, 'pages/chat/user')
  // Compares what the service holds with what was tapped: the lost reply didn't undo the switch,
  // and four roles are left after Kevin's removal.
  expect([group.recommend_enabled, group.search_mode, group.roles.size]).toEqual([0, 1, 4])
})

test('a plain member sees no settings', async ({ app }) => {
  await app.openSignedIn('/pages/chat/profile?group_id=20001')
  await expect(app.top).toContainText('仅团长可管理成员')
  await app.tap(/^群公告/)
  await expect(app.top).toContainText('暂无群公告')
  await expect(app.top.getByRole('button', { name: '新增公告' })).toHaveCount(0)
})

test('saving the interval alone brings no ended mute back; rights and intervals are set', async ({ app, page }) => {
  const {
    community: { room },
    tang,
  } = peopleOf(app)
  // The service keeps the end of the mute in Unix seconds. An end 600 seconds away fills the form
  // with 10 minutes.
  room.control.all_mute_until = Math.floor(Date.now() / 1000) + 600
  await app.openSignedIn('/pages/chat/profile')
  await app.tap('全体发言管控')
  await expect(page.getByLabel('全体禁言时长')).toHaveValue('10')
  await page.getByLabel('全员发言间隔').fill('3601')
  await app.choose('保存')
  await expect(page.getByText('请输入有效设置')).toBeVisible()
  await page.getByLabel('全员发言间隔').fill('5')
  // The page's clock jumps an hour ahead, so the mute has ended while the form still says 10
  // minutes. Saving must not turn that old number into a new mute: the end is stored as 0 and only
  // the interval is changed.
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  await app.choose('保存')
  await expect.poll(() => room.control).toEqual({ all_mute_until: 0, interval_seconds: 5 })

  await app.tap('管理成员角色')
  const row = app.cards.filter({ hasText: tang.name })
  await row.getByRole('button', { name: '设为管理' }).click()
  await expect(row).toContainText('· 管理员')
  await row.getByRole('button', { name: '频率' }).click()
  await page.getByLabel('该成员发言间隔').fill('30')
  await app.choose('保存')
  await expect.poll(() => room.intervals.get(tang)).toBe(30)
})

test('an announcement survives a stray tap and a failed save, is published and deleted', async ({ app, page }) => {
  const { room } = peopleOf(app).community
  await app.openSignedIn('/pages/chat/notice-manage?type=public&group_id=20002')
  await app.tap('新增公告')
  // The spaces around the title are gone in the published message below.
  await page.getByLabel('公告标题').fill(' 周末维护 ')
  await app.choose('保存')
  await expect(page.getByText('请填写标题和正文')).toBeVisible()
  await page.getByLabel('公告正文').fill('周六\n凌晨')
  // A click beside the form, which must neither close it nor lose what was typed.
  await page.mouse.click(200, 130)
  // Only the first save fails. The second one sends the same form again without any retyping, so
  // the form has to stay open and filled.
  app.service.faults.set('chat_info_action', { answer: 'signed out', times: 1 })
  await app.choose('保存')
  await expect(page.getByText('登录已在其他设备失效')).toBeVisible()
  await app.choose('保存')
  await expect(app.cards.first()).toContainText('未发布')
  await app.tap('发布')
  await app.choose('确定')
  await expect(app.cards.first()).toContainText('已发布')
  // Saving alone leaves the announcement unpublished. Publishing is what posts it to the room as a
  // message, with the line break intact.
  expect(room.messages.at(-1)).toMatchObject({ notice: '周末维护', content: '周六\n凌晨' })
  await app.cards.first().getByRole('button', { name: '删除' }).click()
  await app.choose('确定')
  await expect(app.cards).toHaveCount(1)
})

test('a moderator finds a sender, mutes and frees him, and clears the room', async ({ app, page }) => {
  const {
    community: { room },
    tang,
  } = peopleOf(app)
  await app.openSignedIn('/pages/chat/manage')
  await app.top.getByRole('searchbox').fill('离线验证')
  await app.tap('搜索')
  // One row is left, and the later check on `app.cards` relies on that, since it fails for
  // several.
  await expect(app.cards).toHaveCount(1)
  await app.tap('禁言')
  await page.getByPlaceholder('禁言分钟数').fill('0.5')
  await app.choose('确认禁言')
  await expect(page.getByText('请输入有效分钟数')).toBeVisible()
  await page.getByPlaceholder('禁言分钟数').fill('1.5')
  await app.choose('确认禁言')
  await expect(app.cards).toContainText(/已禁言至 \d{4}-\d\d-\d\d \d\d:\d\d/)
  await app.tap('解除禁言')
  await expect.poll(() => room.muted.has(tang)).toBe(false)
  // The search for one message is still filled in, yet clearing empties the whole room and not
  // just what was found.
  await app.tap('清空聊天')
  await app.choose('清空')
  await expect(app.top).toContainText('暂无聊天记录')
  expect(room.messages).toEqual([])
})

test('a search reply belongs to its tab; a found group is joined', async ({ app, page }) => {
  let answer = () => {}
  const held = new Promise<void>(resolve => (answer = resolve))
  await app.openSignedIn('/pages/chat/group-search')
  // Group searches wait here until `answer` is called. Once the promise is resolved it stays so,
  // and the later group search passes without delay.
  await page.route(/act=group_search/, route => held.then(() => route.fallback()))
  await app.top.getByRole('searchbox').fill('易语言')
  await app.tap('搜索')
  await app.top.getByRole('radio', { name: '用户' }).click()
  // The wait is set up before the reply is let go. The reply then arrives on the users' tab, which
  // must go on showing its own starting text.
  const late = page.waitForResponse(/act=group_search/)
  answer()
  await late
  await expect(app.top).toContainText('开始搜索用户')
  await app.top.getByRole('searchbox').fill('唐')
  await app.tap('搜索')
  await expect(app.top.getByRole('button', { name: /唐小满 UID 30001 好友/ })).toBeVisible()

  await app.top.getByRole('radio', { name: '群聊' }).click()
  await app.top.getByRole('searchbox').fill('易语言')
  await app.tap('搜索')
  await app.tap(/易语言交流.*加入/)
  await isAt(app, 'pages/chat/chat')
  await app.tap('返回')
  await expect(app.top.getByRole('button', { name: /5 位成员 进入/ })).toBeVisible()
})

test("a group is made of friends in the order of choosing, and its chat takes the page's place", async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/chat/group-create')
  await app.top.getByLabel('群名称').fill(' 周末小组 ')
  await app.tap('创建群聊 (0/49)')
  await expect(page.getByText('请至少选择一位好友')).toBeVisible()
  for (const name of ['唐小满', '老周', '鹿鸣']) await app.top.getByRole('checkbox', { name }).click()
  await app.tap('移除 唐小满')
  await app.top.getByRole('searchbox').fill('0001')
  // `0001` has to leave a single friend, or this click would be ambiguous. It finds 唐小满 by the uid
  // 30001 and adds him again, now at the end: 30001, 30002, 30003 becomes 30002, 30003, 30001.
  await app.top.getByRole('checkbox').click()
  await app.tap('创建群聊 (3/49)')
  await isAt(app, 'pages/chat/chat')
  await expect(app.top).toContainText('周末小组')
  expect(app.sent('group_create')).toMatchObject([
    { name: '周末小组', member_ids: '30002,30003,30001', search_mode: '2' },
  ])
})

test('a group takes 49 friends at most', async ({ app, page }) => {
  const list = Array.from({ length: 50 }, (_, place) => ({ uid: place + 1, user: `好友${place}` }))
  await page.route(/act=chat_friend_list/, route => route.fulfill({ json: { code: 0, data: { list } } }))
  await app.openSignedIn('/pages/chat/group-create')
  const friends = app.top.getByRole('checkbox')
  await expect(friends).toHaveCount(50)
  // All 50 clicks happen in one go inside the page, with no time to draw in between. The limit
  // must hold against the current choice and not against what was last drawn: 49 are taken and the
  // last is refused.
  await friends.evaluateAll(rows => rows.forEach(row => (row as HTMLElement).click()))
  await expect(page.getByText('单个群最多50人')).toBeVisible()
  await expect(app.top.getByRole('button', { name: '创建群聊 (49/49)' })).toBeVisible()
})

test('who may not make groups is sent away', async ({ app, page }) => {
  peopleOf(app).me.power = 0
  await app.openSignedIn('/pages/chat/group-create')
  await expect(page.getByText('当前不允许创建群聊')).toBeVisible()
  await isAt(app, 'pages/index/index')
})

test('the twentieth announcement is the last; a plain member reads what he is sent, and changes nothing', async ({
  app,
  page,
}) => {
  const notices = Array.from({ length: 20 }, (_, place) => ({
    id: 9000 + place,
    title: `公告 ${place}`,
    content: '正文',
    published_at: place ? '' : '2026-01-01 08:00:00',
    updated_at: '',
  }))
  // Replaces the contents in place, so the group keeps its array. The items are copied into it,
  // and the local `notices` stays at 20 whatever is deleted later.
  peopleOf(app)
    .community.group(20_002)
    .notices.splice(0, Infinity, ...notices)
  const add = app.top.getByRole('button', { name: '新增公告' })
  await app.openSignedIn('/pages/chat/notice-manage?group_id=20002')
  await expect(app.cards).toHaveCount(20)
  await expect(add).toBeHidden()
  await app.cards.last().getByRole('button', { name: '删除' }).click()
  await app.choose('确定')
  await expect(add).toBeVisible()

  // The reply is built from the local list, so all 20 are back after the reload although one was
  // deleted. Only `is_owner` decides now that no row has a button.
  await page.route(/act=group_detail/, route =>
    route.fulfill({ json: { code: 0, data: { group: { is_owner: false, notices } } } }),
  )
  await page.reload()
  await expect(app.cards).toHaveCount(20)
  await expect(app.cards.getByRole('button')).toHaveCount(0)
})
