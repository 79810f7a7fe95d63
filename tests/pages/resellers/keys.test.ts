import { appStore } from '../../../service/apps/store'
import { expect, test, type App } from '../app'
import { agentSession, heldKeys, unfold } from './agent'

const KEYS = '/pages/agent-kami/agent-kami?agent_uid=20001&agent_name=agent'

function firstKey(app: App) {
  const [key] = heldKeys(app)
  if (!key) throw new Error('He holds no keys')
  return key
}

async function batch(app: App, action: string) {
  await app.tap('批量操作')
  await app.choose(action)
}

test('edits one key of a reseller without losing its private data', async ({ app, page }) => {
  const key = Object.assign(firstKey(app), {
    private: '["线路1","线路2"]',
    mac: 'ABCDEFGH12345',
    endtime: '2030-01-15 00:00:00',
    uns: 0,
  })
  await app.openSignedIn('/pages/agent-list/agent-list')
  await unfold(app, 'UID 20001')
  await app.tap('卡密管理')
  await expect(app.top.getByText('UID: 20001 · QQ: 20481024')).toBeVisible()
  await unfold(app, key.kami)
  await expect(app.cards.first()).toContainText('ABCDEFGH****2345')

  await app.tap(/^私有数据/)
  await app.choose('添加数据项')
  await app.choose('添加数据项')
  await page.getByLabel('数据项 4', { exact: true }).fill(' 线路3 ')
  await app.choose('保存')
  await expect(app.cards.first()).toContainText('共 3 条数据')
  expect(key.private).toBe('["线路1","线路2","线路3"]')

  await app.tap(/^允许绑定数/)
  const count = page.getByPlaceholder('请输入设备限制数量')
  await expect(count).toHaveValue('1')
  await count.fill('0')
  await app.choose('保存')
  await expect(page.getByText('设备数至少为1')).toBeVisible()
  await app.choose('取消')

  await app.tap(/^到期时间/)
  await page.getByRole('radio', { name: '扣时' }).click()
  await page.getByLabel('时间额度').fill('2')
  await app.choose('确认扣时')
  await expect(app.cards.first()).toContainText('2030-01-13 00:00:00')
  expect(app.sent('app_agent_kami_batch')).toMatchObject([
    { agent_uid: '20001', aid: '8', ids: `[${key.id}]`, amount: '2', km_time: 'day' },
  ])

  // The service flips the ban: a card that missed the answer would offer to ban again, and lift it.
  app.service.faults.set('app_agent_kami_toggle', { answer: 'lost', times: 1 })
  await app.tap('封禁')
  await expect(app.top.getByRole('button', { name: '解封' })).toBeEnabled()
})

for (const { place, toggle, list, open } of [
  {
    place: "the developer's page",
    toggle: 'app_agent_kami_toggle',
    list: 'app_agent_kami_list',
    open: (app: App) => app.openSignedIn(KEYS),
  },
  {
    place: 'the console',
    toggle: 'agent_kami_toggle',
    list: 'agent_kami_list',
    open: (app: App) => app.open('/pages/agent/kami', agentSession(app)),
  },
]) {
  test(`on ${place}, a ban that is repeated after the network dropped stays a ban`, async ({ app }) => {
    const key = Object.assign(firstKey(app), { status: 'used' })
    await open(app)
    await unfold(app, key.kami)
    async function tapUntilReload(name: string) {
      const loads = app.sent(list).length
      await app.tap(name)
      await expect.poll(() => app.sent(list).length).toBeGreaterThan(loads)
    }
    app.service.faults.set(toggle, { answer: 'lost', times: 1 })
    app.service.faults.set(list, { answer: 'nothing', times: 2 })
    for (let taps = 0; taps < 3; taps++) await tapUntilReload('封禁')
    await expect(app.top.getByRole('button', { name: '解封' })).toBeEnabled()
    expect([key.status, app.sent(toggle).length]).toEqual(['banned', 1])

    // One that never arrived is sent again.
    app.service.faults.set(toggle, { answer: 'nothing', times: 1 })
    app.service.faults.set(list, { answer: 'nothing', times: 1 })
    for (let taps = 0; taps < 2; taps++) await tapUntilReload('解封')
    await expect(app.top.getByRole('button', { name: '封禁', exact: true })).toBeEnabled()
    expect(key.status).not.toBe('banned')
  })
}

test('keys that are banned one after another on a slow network are all banned', async ({ app }) => {
  const keys = heldKeys(app).slice(0, 3)
  for (const key of keys) key.status = 'used'
  await app.open('/pages/agent/kami', agentSession(app))
  for (const { kami } of keys) await unfold(app, kami)
  app.service.faults.set('agent_kami_toggle', { delay: 1500 }).set('agent_kami_list', { delay: 900 })
  for (const { kami } of keys) {
    await app.cards.filter({ hasText: kami }).getByRole('button', { name: '封禁', exact: true }).click()
    await app.page.waitForTimeout(900)
  }
  await expect.poll(() => keys.map(({ status }) => status), { timeout: 15_000 }).toEqual(['banned', 'banned', 'banned'])
})

test('a batch takes the chosen keys that still exist', async ({ app, page }) => {
  const [first, ...others] = heldKeys(app).slice(0, 10)
  await app.openSignedIn(KEYS)
  await unfold(app, first?.kami ?? '')
  await app.tap('批量')
  await app.top.getByRole('checkbox', { name: '全选' }).click()
  await app.cards.first().getByRole('button', { name: '删除' }).click()
  await app.choose('确认')
  await expect(app.top.getByText('已选 9 项')).toBeVisible()

  await batch(app, '导出选中')
  await expect(page.getByText('导出预览 (共 9 张)')).toBeVisible()
  await expect(page.getByLabel('导出的卡密文本')).toHaveValue(others.map(({ kami }) => kami).join('\n'))
  await app.choose('关闭')

  await app.top.getByRole('checkbox', { name: '全选' }).click()
  await batch(app, '改为封禁')
  await app.choose('确认')
  await expect(app.cards.filter({ hasText: '已封禁' })).toHaveCount(10)
  await expect(app.top.getByText(/^已选/)).toBeHidden()
})

test('kicks a key, sets one expiry for the chosen, and shows what an unanswered deletion did', async ({
  app,
  page,
}) => {
  const key = Object.assign(firstKey(app), { status: 'used', mac: 'ABCDEFGH12345' })
  await app.openSignedIn(KEYS)
  await unfold(app, key.kami)
  await app.tap('踢下线')
  await app.choose('确认')
  await expect(app.top.getByRole('button', { name: '踢下线' })).toBeHidden()
  expect(app.sent('app_agent_kami_kick')).toMatchObject([{ agent_uid: '20001', id: String(key.id) }])

  await app.tap('批量')
  await app.cards.first().getByRole('checkbox').click()
  await batch(app, '指定到期')
  await app.choose('保存')
  await expect(page.getByText('请选择到期日期')).toBeVisible()
  await app.choose(/^到期日期/)
  await app.choose('确定')
  await app.choose('保存')
  await expect(app.cards.first()).toContainText(/到期时间\s*\d{4}-\d\d-\d\d 00:00:00/)
  expect(app.sent('app_agent_kami_batch')).toMatchObject([
    { aid: '10', ids: `[${key.id}]`, amount1: expect.stringMatching(/^\d{4}-\d\d-\d\d 00:00$/) },
  ])

  app.service.faults.set('app_agent_kami_batch', { answer: 'lost' })
  await app.cards.first().getByRole('checkbox').click()
  await batch(app, '删除选中')
  await app.choose('确认')
  await expect(app.cards.filter({ hasText: key.kami })).toHaveCount(0)
  await expect(app.top.getByText(/^已选/)).toBeHidden()
})

test('the keys of an application in transfer stay as they are', async ({ app, page }) => {
  const key = Object.assign(firstKey(app), { status: 'used' })
  const held = heldKeys(app).length
  Object.assign(appStore(app.service.world).find(({ id }) => id === key.appid) ?? {}, {
    transfer: { to: 0, receiver: 'second', at: Date.now() + 3_600_000 },
  })
  await app.openSignedIn(KEYS)
  await unfold(app, key.kami)
  await app.tap('封禁')
  await expect(page.getByText('应用延迟转让中，暂时不可操作')).toBeVisible()
  await app.tap('全局管理')
  await app.choose('清空所有卡密')
  await app.choose('确认')
  await expect.poll(() => app.sent('app_agent_kami_clear').length).toBe(1)
  expect([key.status, heldKeys(app).length]).toEqual(['used', held])
})

test('what reaches all his keys says so, whichever application is chosen', async ({ app, page }) => {
  const ofAnother = heldKeys(app, 'starsoft').length
  await app.openSignedIn(KEYS)
  await app.tap('云剪辑大师')
  await app.tap('批量')
  await batch(app, '加时全部')
  await app.choose('确定')
  await expect(page.getByText('确定要为代理「agent」在所有应用下的全部卡密增加 1 天吗？')).toBeVisible()
  await app.choose('取消')

  await app.choose(/^操作范围/)
  await app.choose('仅选中卡密')
  await expect(page.getByRole('button', { name: '操作范围 仅选中卡密' })).toBeVisible()
  await app.choose('确定')
  await expect(page.getByText('请先选择卡密')).toBeVisible()
  expect(app.sent('app_agent_kami_batch')).toHaveLength(0)
  await app.choose('取消')

  await app.tap('全局管理')
  await app.choose('清空所有卡密')
  await expect(page.getByText('将清空代理「agent」在所有应用下的全部卡密')).toBeVisible()
  await app.choose('确认')
  await expect(app.top.getByText('暂无卡密')).toBeVisible()
  expect([heldKeys(app).length, heldKeys(app, 'starsoft').length]).toEqual([0, ofAnother])
})

test('without a reseller it asks for nothing and leaves', async ({ app, page }) => {
  await app.openSignedIn('/pages/agent-kami/agent-kami?agent_uid=abc')
  await expect(page.getByText('代理参数缺失')).toBeVisible()
  await expect(app.top).toHaveAttribute('data-route', 'pages/index/index')
  expect(app.service.requests.filter(({ act }) => act.startsWith('app_agent'))).toEqual([])
})
