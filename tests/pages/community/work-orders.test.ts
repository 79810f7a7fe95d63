/*
 * Follows notices and work orders from the list to the answer, and checks that a failed load is
 * not shown as an empty list. The tests put notices into the service's world or set a fault, then
 * go through the pages and back. The lists are looked at again after the return, since their
 * counts and entries must show what was done on the page behind them.
 */
import { platformNotices } from '../../../service/community/platform-notices'
import { expect, test } from '../app'
import { pickPictures, picture } from './pictures'

test('a notice is read, and the work order that waits is answered', async ({ app }) => {
  const notices = platformNotices(app.service.world)
  // Adds six unread notices to the two that are unread already, which makes 8. Each copy needs a
  // readBy set of its own: the spread alone would share one set, and reading one notice would mark
  // them together.
  notices.push(
    ...Array.from({ length: 6 }, (_, place) => ({
      ...notices[0]!,
      id: 100 + place,
      title: `旧通知 ${place}`,
      readBy: new Set<never>(),
    })),
  )
  await app.openSignedIn('/pages/notification/notification')
  await expect(app.top).toContainText('8 条未读')
  await app.tap('加载更多')
  await app.tap(/旧通知 5/)
  await expect(app.top).toContainText('亲爱的开发者')
  await app.tap('返回')
  await expect(app.top).toContainText('7 条未读')
  // The entry sits behind the first page of the list, so the return must keep both the loaded
  // pages and the scroll position.
  await expect(app.top.getByRole('button', { name: /^已读 旧通知 5/ })).toBeInViewport()

  await app.tap(/工单待补充/)
  // The labels and counts run together in the text: 4 in all, of which 1 in progress, 1 waiting
  // and 2 finished.
  await expect(app.top.getByLabel('工单统计')).toHaveText('4全部1处理中1待补充2已完成')
  await app.tap(/昨晚用支付宝/)
  await app.top.getByLabel('补充内容').fill(' 882301 ')
  app.service.faults.set('workorder_reply', { answer: 'nothing', times: 1 })
  await app.tap('发送')
  await app.choose('我知道了')
  // A failed sending leaves the text as it was typed, spaces included.
  await expect(app.top.getByLabel('补充内容')).toHaveValue(' 882301 ')
  await app.tap('发送')
  // The first try might have arrived, so the page asks before it sends the same answer again.
  await app.choose('仍要提交')
  await expect(app.top).toContainText('等待客服处理中')
  await expect(app.cards.last()).toContainText('882301')
  await expect(app.top.getByLabel('补充内容')).toBeHidden()
  await app.tap('返回')
  // The answered order moved from waiting to in progress, and the total stays 4.
  await expect(app.top.getByLabel('工单统计')).toHaveText('4全部2处理中0待补充2已完成')
  await app.tap('返回')
  await expect(app.top).not.toContainText('工单待补充')
})

test('a work order goes out with the pictures that arrived, and stands in the list', async ({ app, page }) => {
  await app.openSignedIn('/pages/workorder/list')
  await app.tap('提交工单')
  await app.tap(/问题类型/)
  await app.choose('建议及反馈')
  // Spaces alone don't count as a description.
  await app.top.getByLabel('描述信息').fill('  ')
  await expect(app.top.getByRole('button', { name: '提交工单' })).toBeDisabled()
  await app.top.getByLabel('描述信息').fill(' 想要深色图标 ')
  await app.tap('添加图片')
  // The BMP in the middle is refused, and the pictures on both sides of it still arrive.
  await pickPictures(app, picture(), { ...picture(), mimeType: 'image/bmp' }, picture())
  await expect(page.getByText(/1 张图片上传失败/)).toBeVisible()
  await app.tap('提交工单')
  await app.choose('我知道了')
  await expect(app.top.getByRole('button', { name: /想要深色图标 建议及反馈/ })).toBeVisible()
  // The text goes out trimmed, and the addresses of the two pictures are joined by a bar in the
  // order they were picked.
  expect(app.sent('workorder_add')).toMatchObject([
    { type: '3', content: '想要深色图标', picurl: expect.stringMatching(/^http\S+\/1\|http\S+\/2$/) },
  ])

  await app.tap(/昨晚用支付宝/)
  await app.tap('完结工单')
  await app.choose('确定')
  await expect(app.top).toContainText('此工单已完结')
})

// Each row holds the address, the action that fails once, the text for an empty result that must
// not appear, and a text that shows up after reloading.
for (const [url, act, empty, loaded] of [
  ['workorder/list', 'workorder_list', '暂无工单', '全部工单'],
  ['notification/notification', 'message_list', '暂无通知', '例行维护通知'],
  ['notification/detail?id=2x', 'message_detail', '消息不存在或已删除', '例行维护通知'],
] as const) {
  test(`${url} that can't be loaded isn't called empty`, async ({ app }) => {
    app.service.faults.set(act, { answer: 'error page', times: 1 })
    await app.openSignedIn(`/pages/${url}`)
    await expect(app.top).toContainText('加载失败')
    await expect(app.top).not.toContainText(empty)
    await app.tap('重新加载')
    await expect(app.top).toContainText(loaded)
  })
}

test('a notice that is gone says so', async ({ app }) => {
  await app.openSignedIn('/pages/notification/detail?id=999')
  await expect(app.top).toContainText('消息不存在或已删除')
})
