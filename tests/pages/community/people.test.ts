/*
 * Plays the user page and the report form in a browser, against a service whose state the tests
 * can reach. A test opens a route signed in, taps through the page, and compares the screen with
 * the requests recorded by app.sent or with the records in the service's world. Faults are set by
 * action name and have to be in place before the request they are meant for. A 'nothing' fault
 * leaves the action undone, while 'lost' carries it out and withholds the reply, so the page can't
 * know what happened.
 */
import { reportsOf } from '../../../service/community/reports'
import { expect, test } from '../app'
import { isAt, peopleOf } from './community'
import { pickPictures, picture } from './pictures'

test('following a follower makes a friend; a failed page can be asked again', async ({ app }) => {
  // Set before the page opens, so the first load uses the fault up and the tap on reload gets a
  // real answer.
  app.service.faults.set('chat_site', { answer: 'nothing', times: 1 })
  await app.openSignedIn('/pages/chat/user?uid=30005')
  await app.tap('重新加载')
  await app.tap('关注')
  await expect(app.top.getByRole('button', { name: '好友' })).toBeVisible()
  await app.tap('更多')
  await app.choose('举报用户')
  await isAt(app, 'pages/chat/report')
  // The report page must take over the uid of the page it was opened from.
  await expect.poll(() => app.sent('report_config')).toMatchObject([{ target_uid: '30005' }])
})

test('a follow whose reply and reload were lost is not undone by the next tap', async ({ app, page }) => {
  await app.openSignedIn('/pages/chat/user?uid=30005')
  // The first load has to be over before the faults are set; otherwise it would use up one of the
  // two meant for the reloads.
  await expect(app.top.getByRole('button', { name: '私信' })).toBeVisible()
  app.service.faults.set('chat_follow', { answer: 'lost', times: 1 })
  app.service.faults.set('chat_site', { answer: 'nothing', times: 2 })
  // Opening the page was request 1. The first tap sends the follow, whose reply is lost, and
  // reload 2 gets no answer. The second tap asks again as request 3, also in vain, and the third
  // gets its answer with request 4.
  for (const asked of [2, 3, 4]) {
    // Waits until no button is busy, so that the tap doesn't land while the previous one is still
    // being worked on.
    await expect(app.top.locator('[aria-busy=true]')).toHaveCount(0)
    await app.tap('关注')
    await expect.poll(() => app.sent('chat_site').length).toBe(asked)
  }
  await expect(app.top.getByRole('button', { name: '好友' })).toBeVisible()
  // One follow for three taps: the later two asked for the present state instead of sending the
  // action again.
  expect(app.sent('chat_follow')).toHaveLength(1)
  await app.tap('好友')
  await expect(page.getByText('已取消关注')).toBeVisible()
})

test('the own page changes its cover, and shows what was edited', async ({ app, page }) => {
  const { me } = peopleOf(app)
  const cover = app.top.locator('.homepage-cover img')
  await app.openSignedIn(`/pages/chat/user?uid=${me.uid}`)
  await app.tap('编辑资料')
  await isAt(app, 'pages/mine/edit-profile')
  // Changed at the service while the editor is open, so the new text can appear only if the user
  // page loads again on return.
  me.gxqm = '新的签名'
  await app.tap('返回')
  await expect(app.top).toContainText('新的签名')

  // The limit counts in kilobytes: with max_size 1, a picture of 1025 bytes is refused and one of
  // 1024 passes.
  await page.route(/act=chat_cover_options/, route => route.fulfill({ json: { code: 0, data: { max_size: 1 } } }))
  await app.tap('更多')
  await app.choose('更换背景图')
  await expect(page.getByText('单张不超过 1KB')).toBeVisible()
  await app.choose('本地上传')
  await pickPictures(app, picture(1025))
  await expect(page.getByText('图片不能超过 1KB')).toBeVisible()
  await app.choose('本地上传')
  await pickPictures(app, picture(1024))
  await expect(cover).toHaveAttribute('src', new URL('/files/pictures/1', page.url()).href)
  // The refused picture was stopped in the page, so a single upload went out.
  expect(app.sent('chat_cover_upload')).toHaveLength(1)
  await app.tap('更多')
  await app.choose('更换背景图')
  await app.choose('恢复默认')
  await expect(cover).toHaveAttribute('src', '/static/res/beijing.webp')
})

test('a report gathers messages of several chats, and waits for its screenshots', async ({ app, page }) => {
  await app.openSignedIn('/pages/chat/report?target_uid=30001')
  await app.tap('提交举报')
  await expect(page.getByText('请选择聊天证据')).toBeVisible()
  await app.top.getByRole('checkbox', { name: '搞定了' }).click()
  await app.tap('共同群聊')
  await app.tap('独立开发者联盟')
  await app.tap('加载更多')
  await expect(app.top.getByRole('checkbox')).toHaveCount(20)
  await app.top.getByRole('checkbox').first().click()

  // One fault for two pictures: the first upload fails and the second arrives, which gives the
  // cards their different states.
  app.service.faults.set('report_upload', { answer: 'error page', times: 1 })
  await app.tap('添加截图')
  await pickPictures(app, picture(), picture())
  await expect(app.cards).toContainText(['上传失败，可重试', '已上传'])
  await app.tap('提交举报')
  await expect(page.getByText('请重试上传失败的截图，或删除后提交')).toBeVisible()
  await app.tap('重试上传')
  // Follows the retry without waiting for the upload to end. The two pictures in the filed report
  // show that the submission waited for it.
  await app.tap('提交举报')
  await app.choose('确认')
  await expect(app.top).toContainText('举报编号：70001')
  // The object with a length matches the list of pictures by its size alone. The messages must
  // stand in the order they were ticked, first the direct chat, then the group.
  expect(reportsOf(app.service.world).filed).toMatchObject([
    {
      pictures: { length: 2 },
      messages: [
        { source: 'direct', group_id: 0 },
        { source: 'group', group_id: 20_001 },
      ],
    },
  ])
})

test("another type is taken only once the screenshots are released; the page can't be left meanwhile", async ({
  app,
  page,
}) => {
  await app.openSignedIn('/pages/chat/report?target_uid=30001')
  await app.top.getByLabel('举报说明').fill('😀骚扰')
  // The emoji takes two UTF-16 units but counts as one character, so the text is 3 long and not 4.
  await expect(app.top).toContainText('3/200 字')
  await app.tap('添加截图')
  await pickPictures(app, picture(), picture())
  await expect(app.cards).toContainText(['已上传', '已上传'])
  // Keeps the removal pending until release() is called, so the tap on back surely comes in the
  // middle of it.
  const release = await app.holdBack('report_remove_attachment')
  await app.cards.first().getByRole('button', { name: '删除' }).click()
  await app.tap('返回')
  await expect(page.getByText('操作进行中，请稍候')).toBeVisible()
  release()
  await expect(app.cards).toHaveCount(1)

  // Changing the type has to remove the remaining screenshot first. This removal fails once, so
  // the old type's text must still be there, and the second confirmation goes through and empties
  // the form.
  app.service.faults.set('report_remove_attachment', { answer: 'nothing', times: 1 })
  await app.tap('其他问题')
  await app.choose('确认')
  await expect(page.getByText('网络连接失败，请重试')).toBeVisible()
  await expect(app.top.getByLabel('举报说明')).toHaveValue('😀骚扰')
  await app.choose('确认')
  await expect(app.top).toContainText('举报说明 · 必填')
  await expect(app.top.getByLabel('举报说明')).toHaveValue('')
  // The service may keep no attachment marked loose after the change.
  expect(reportsOf(app.service.world).attachments.filter(({ loose }) => loose)).toEqual([])
})

test('a report ends the sign-in that the service has ended', async ({ app, page }) => {
  app.service.faults.set('report_config', { answer: 'signed out' })
  await app.openSignedIn('/pages/chat/report?target_uid=30001')
  await expect(page.getByRole('button', { name: '重新登录' })).toBeVisible()
})

test('a token that a sign-out left behind reports nobody', async ({ app }) => {
  // The token is present, but the stored manual_logout mark outweighs it: the page goes to the
  // login before it asks for the report's configuration.
  await app.openSignedIn('/pages/chat/report?target_uid=30001', { manual_logout: '1' })
  await expect(app.top).toHaveAttribute('data-route', /login/)
  expect(app.sent('report_config')).toEqual([])
})

test('a screenshot whose release got no answer can still be taken out', async ({ app, page }) => {
  await app.openSignedIn('/pages/chat/report?target_uid=30001')
  await app.tap('添加截图')
  await pickPictures(app, picture())
  await expect(app.cards).toContainText('已上传')
  // The service removes the screenshot, but the page hears nothing of it and keeps the card.
  app.service.faults.set('report_remove_attachment', { answer: 'lost', times: 1 })
  await app.tap('删除')
  await expect(page.getByText('网络连接失败，请重试')).toBeVisible()
  // The service has forgotten it by now.
  reportsOf(app.service.world).attachments.length = 0
  // This removal names an attachment that no longer exists, and the card must go all the same.
  await app.tap('删除')
  await expect(app.cards).toHaveCount(0)
})
