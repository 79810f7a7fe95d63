import { checkinStore, streakOf } from '../../../service/rewards/check-in-book'
import { expect, test } from '../app'
import { demoOf } from './demo'

// In China it is the 26th already.
const NOW = Date.parse('2026-12-25T17:00:00Z')
test.use({ timezoneId: 'America/Los_Angeles' })
test.beforeEach(async ({ app, page }) => {
  checkinStore(app.service.world).now = () => NOW
  await page.clock.install({ time: NOW })
})

test('one tap checks in, once, and pays what the popup says', async ({ app, page }) => {
  const demo = demoOf(app)
  const before = demo.rmb
  checkinStore(app.service.world).next.push({ reward: 30 })
  await app.openSignedIn('/pages/qiandao/qiandao')
  await expect(app.top.getByText('已连续签到6天')).toBeVisible()
  await expect(app.top.getByRole('button', { name: /^26\s*今天/ })).toBeVisible()

  await app.tap('立即签到')
  await expect(page.getByRole('dialog')).toContainText(
    /签到成功！抽中余额 0.30 元[^]*获得余额\+0.79 元.*卡密额度\+10.*连续奖励\+0.50 元.*当前连续7 天/,
  )
  expect(demo.rmb - before).toBe(79)
  expect(streakOf(app.service.world, demo)).toEqual({
    isqiandao: true,
    qiandao_continue: 7,
    qiandao_date: '2026-12-26',
  })
  await app.choose('开心收下')
  await app.tap('今日已签到')
  await expect(page.getByText('今天已经签到过了~')).toBeVisible()
  expect(app.sent('qiandao')).toHaveLength(1)

  await app.tap('签到规则')
  await app.choose(/查看连续签到奖励明细/)
  await expect(page.getByRole('dialog', { name: '连续签到奖励' })).toContainText('超过 28 天后每满 7 天')
})

test('a make-up takes the fee that was shown, and one whose reply got lost is not offered again', async ({
  app,
  page,
}) => {
  const demo = demoOf(app)
  const before = demo.rmb
  checkinStore(app.service.world).next.push({ penalty_kami: 2 }, {})
  await app.openSignedIn('/pages/qiandao/qiandao')
  await app.tap(/^19\s*可补签/)
  await expect(page.getByRole('dialog')).toContainText('¥1.00')
  app.service.faults.set('buqian', { answer: 'nothing', times: 1 })
  await app.choose('确认补签')
  await expect(page.getByText('网络开小差了')).toBeVisible()
  await app.choose('确认补签')
  await expect(page.getByRole('dialog', { name: '签到成功' })).toContainText(/补签成功！[^]*-1.00 元.*卡密额度-2/)
  expect(before - demo.rmb).toBe(100)
  await app.choose('开心收下')

  await expect(app.top.getByText('补签 ¥1.50/次')).toBeVisible()
  await app.tap(/^13\s*可补签/)
  app.service.faults.set('buqian', { answer: 'lost' })
  await app.choose('确认补签')
  await expect(app.top.getByRole('button', { name: /^13\s*已补签/ })).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('the records say what their sums cover, and "none" only when all are loaded', async ({ app }) => {
  for (const record of checkinStore(app.service.world).recordsOf(demoOf(app))) record.money = 10
  await app.openSignedIn('/pages/qiandao/records')
  await expect(app.cards.first()).toContainText('昨天')
  await expect(app.top.getByText('仅统计已加载的 20 条')).toBeVisible()
  await app.top.getByRole('radio', { name: '扣除记录' }).click()
  await expect(app.top.getByText('已加载的 20 条中没有此类记录')).toBeVisible()
  await app.tap('加载更多记录')
  await expect(app.top.getByText('+¥4.00')).toBeVisible()
  await app.tap('加载更多记录')
  await expect(app.top.getByText('暂无签到记录')).toBeVisible()
  await expect(app.top.getByText('仅统计已加载')).toBeHidden()
})

test('records go on until the total, also past a short and an empty page; no data is a failure', async ({
  app,
  page,
}) => {
  const rows = Array.from({ length: 24 }, (_, place) => ({ id: place + 1, date: '2026-01-01', money: '1.00' }))
  const pages = [rows.slice(0, 18), [], rows.slice(18)]
  const asked: number[] = []
  await page.route('**/app/api/index.php', route => {
    const sent = new URLSearchParams(route.request().postData() ?? '')
    if (sent.get('act') !== 'qiandao_list') return route.fallback()
    const number = Number(sent.get('page'))
    asked.push(number)
    const data = asked.length > 1 ? { total: '24', list: pages[number - 1] } : undefined
    return route.fulfill({ json: { code: 0, data } })
  })
  await app.openSignedIn('/pages/qiandao/records')
  await expect(app.top.getByText('加载失败')).toBeVisible()
  await app.tap('重新加载')
  await expect(app.cards).toHaveCount(18)
  await app.scrollToEnd()
  await expect.poll(() => asked).toEqual([1, 1, 2])
  // The empty page doesn't ask for the next by itself.
  await page.waitForTimeout(500)
  expect(asked).toEqual([1, 1, 2])
  await app.tap('加载更多记录')
  await expect(app.top.getByText('已加载全部 24 条记录')).toBeVisible()
})
