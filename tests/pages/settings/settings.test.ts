/*
 * Drives the settings, about and music pages in the browser and compares what they show with what
 * the browser has stored. Much of it concerns the two ways of clearing: one must spare the
 * sign-in, the preferences and whatever exists only on this device, the other must leave none of
 * it. The tests seed storage when opening the page and read it back through one helper, besides
 * cookies, the file cache and the database.
 */
import manifest from '../../../package.json' with { type: 'json' }
import { demoConfig } from '../../../service/system/config'
import { expect, test, type App } from '../app'
import { ask, openAssistant } from '../assistant/words'

const SETTINGS = '/pages/settings/settings'
/**
 * Expects each stored value to be JSON and throws on one that is not. A string therefore comes
 * back without its quotes.
 */
const stored = (app: App) =>
  app.page.evaluate(() =>
    Object.fromEntries(Object.entries(localStorage).map(([key, text]) => [key, JSON.parse(text)])),
  )

test('preferences take effect at once and are stored', async ({ app, page }) => {
  // The second delay is not a number and has to fall back to immediate transfer instead of showing
  // up as text.
  await app.openSignedIn(SETTINGS, { transfer_delay_minutes: '30', app_transfer_delay_minutes: 'soon' })
  await expect(app.top.getByText('转账：30 分钟到账 · 应用：实时转让')).toBeVisible()
  // Anywhere on its row.
  await app.top.locator('.settings-whole-switch').click({ position: { x: 100, y: 20 } })
  await expect(app.top.getByText('已关闭提示音和到账/礼品弹窗')).toBeVisible()
  await app.top.getByRole('switch', { name: 'AI 助手形象' }).click()
  for (const [row, choice] of [
    [/^深色模式/, '深色模式'],
    [/^浏览器模式/, '系统浏览器'],
    [/^界面模式/, '简洁模式'],
  ] as const) {
    await app.tap(row)
    await app.choose(choice)
    await expect(page.getByText(`已切换为${choice}`)).toBeVisible()
    // Each choice raises a message of its own; closing the newest keeps it from covering the next
    // row.
    await page.locator('.toast-close').last().click()
  }
  await expect(page.locator('html.dark-mode.simple-mode')).toBeAttached()
  // Switches are stored as words or digits in strings, so false is 'false' here, and a hidden
  // assistant is '1'.
  expect(await stored(app)).toMatchObject({
    setting_notification: 'false',
    ai_ip_hidden: '1',
    theme_manual: 'dark',
    setting_browser_mode: 'system',
    home_display_mode: 'simple',
  })

  await app.tap(/^切换代理商模式/)
  await app.choose('切换')
  await expect(app.top).toHaveAttribute('data-route', 'pages/agent/login')
})

test('clearing the cache keeps the sign-in and the preferences; clearing all keeps nothing', async ({
  app,
  page,
  context,
  baseURL,
}) => {
  await context.addCookies([{ name: 'norv_app_mode', value: 'developer', url: baseURL }])
  await app.openSignedIn(SETTINGS, {
    theme_manual: 'dark',
    transfer_delay_minutes: '30',
    user_account: 'demo',
    transfer_request_ids: {},
  })
  // One mebibyte in the file cache, so that the single digit of kilobytes expected below proves
  // that the cache was emptied along with the storage.
  await page.evaluate(async () =>
    (await caches.open('norv-files')).put('/saved/track.mp3', new Response('x'.repeat(1024 ** 2))),
  )
  await app.tap(/^清除缓存/)
  await app.choose('清理缓存')
  await app.choose('确定')
  await expect(page.getByText('缓存已清除')).toBeVisible()
  // The delay of 30 minutes was a cached setting of the service, so without it the row falls back
  // to immediate transfer.
  await expect(app.top.getByText('转账：实时到账')).toBeVisible()
  await expect(app.top.getByRole('button', { name: /^清除缓存 ?\dKB/ })).toBeVisible()
  expect(await stored(app)).toMatchObject({
    theme_manual: 'dark',
    user_token: expect.any(String),
    transfer_request_ids: expect.anything(),
  })
  expect(await stored(app)).not.toHaveProperty('user_account')

  await app.tap(/^清除缓存/)
  await app.choose('清空所有数据')
  await app.choose('确定')
  await expect(app.top).toHaveAttribute('data-route', 'pages/mine/mine')
  // The app mode was set as a cookie, so it is looked for there too, on the next line.
  for (const key of ['user_token', 'theme_manual', 'norv_app_mode']) expect(await stored(app)).not.toHaveProperty(key)
  expect(await page.evaluate(() => document.cookie)).not.toContain('developer')
})

test('clearing the cache keeps unsaved conversations, orders and receipts; clearing all leaves none of it', async ({
  app,
  page,
}) => {
  // Values the service could not give back: unfinished orders, receipts still to be shown, the
  // device's id, favourite pictures.
  const onlyHere = {
    app_recharge_pending_trade_no: { 7: 'R1' },
    app_sponsor_pending_trade_no: { 7: 'S1' },
    app_device_id: 'app-1',
    chat_favorite_emojis: [{ type: 'image', url: '/a.png' }],
    transfer_receipt_pending_7: [{ id: 3 }],
    transfer_receipt_last_id_7: 3,
    admin_gift_receipts_7: { queue: [{ id: 4 }] },
    norv_ai_setting_action_ids: ['action-1'],
  }
  const inDatabase = () =>
    page.evaluate(
      () =>
        new Promise<string>(resolve => {
          // Opened without a version, the database comes in the one the page has created. It must
          // already exist, or there would be no store to read.
          const opening = indexedDB.open('norv')
          opening.onsuccess = () => {
            const all = opening.result.transaction('values').objectStore('values').getAll()
            all.onsuccess = () => resolve(JSON.stringify(all.result))
          }
        }),
    )
  // No conversation reaches the service, which leaves the copy in the browser's database as the
  // only one.
  app.service.faults.set('ai_chat/conversation_save', { answer: 'nothing' })
  await openAssistant(app, onlyHere)
  await ask(app, '还没同步的问题')
  // The write happens some time after the question; leaving earlier could miss it.
  await expect.poll(inDatabase).toContain('还没同步的问题')
  // Dispatched directly, without the checks a click makes for whether something lies over the tab.
  await app.top.locator('.tab-items').getByText('我的').dispatchEvent('click')
  await app.tap('设置')

  await app.tap(/^清除缓存/)
  await app.choose('清理缓存')
  await app.choose('确定')
  await expect(page.getByText('缓存已清除')).toBeVisible()
  expect(await stored(app)).toMatchObject(onlyHere)
  expect(await inDatabase()).toContain('还没同步的问题')

  await app.tap(/^清除缓存/)
  await app.choose('清空所有数据')
  await app.choose('确定')
  await expect(app.top).toHaveAttribute('data-route', 'pages/mine/mine')
  // Looks only for the seeded keys, since the page may store others anew after clearing.
  expect(Object.keys(await stored(app)).filter(key => key in onlyHere)).toEqual([])
  expect(await inDatabase()).toBe('[]')
})

test('signing out does not wait for its report, which carries the token', async ({ app }) => {
  await app.openSignedIn(SETTINGS)
  // Read before signing out, because the token is gone from storage afterwards.
  const { user_token: token } = await stored(app)
  // As long as the report is held back, the sign-out has to finish without it.
  const release = await app.holdBack('stats_report')
  await app.tap('退出登录')
  await app.choose('退出')
  await expect(app.top.getByText('登录后管理账号安全')).toBeVisible()
  expect(await stored(app)).not.toHaveProperty('user_token')
  release()
  // By now storage has no token, so the report must have taken it along beforehand.
  await expect.poll(() => app.sent('stats_report')).toContainEqual(expect.objectContaining({ action: 'logout', token }))
})

test('the update check tells a failure from the latest version and from an offer', async ({ app, page }) => {
  await app.open('/pages/settings/about')
  await app.tap(/^检查更新/)
  await expect(page.getByText(`当前版本 V${manifest.version}`)).toBeVisible()
  await app.choose('我知道了')

  app.service.faults.set('appconfig', { answer: 'error page' })
  await app.tap(/^检查更新/)
  await expect(page.getByText('检查更新失败')).toBeVisible()
  // A failed check must not pass for a current version.
  await expect(page.getByText('已是最新版本')).toBeHidden()

  app.service.faults.clear()
  // Takes the demo's own update settings and switches on a minimum version, which turns the check
  // into an offer. Declining it leaves a mark on the page.
  app.service.world.config.update = { ...demoConfig('update').update, min_version_enabled: true, min_version: 1800 }
  await app.tap(/^检查更新/)
  await app.choose('暂不更新')
  await expect(app.top.getByRole('img', { name: '有新版本' })).toBeVisible()

  await app.tap('隐私政策')
  await expect(app.top.locator('iframe')).toHaveAttribute('src', /\/user\/agreement\.php$/)
})

test('a track switches the music on; the controls move through the list', async ({ app }) => {
  const names = app.service.world.config.music?.items?.map(({ name }) => name ?? '') ?? []
  await app.openSignedIn('/pages/index/index')
  await app.tap('背景音乐')
  const current = app.top.locator('.music-player h2')
  await expect(app.top.getByText('已停用')).toBeVisible()
  await expect(app.top.getByRole('button', { name: '下一首' })).toBeDisabled()

  await app.tap(new RegExp(`${names[1]}`))
  await expect(app.top.getByText('正在播放中')).toBeVisible()
  // Choosing a track also withdraws an earlier decision to keep the music off.
  expect(await stored(app)).not.toHaveProperty('music_manual_off')
  await app.tap('上一首')
  await app.tap('上一首')
  // From the second track, one step back leads to the first, and another wraps round to the last.
  await expect(current).toHaveText(names.at(-1) ?? '')
  await app.tap('暂停')
  await expect(app.top.getByText('已暂停')).toBeVisible()
  await app.tap(/^播放模式/)
  await expect(app.top.getByText('当前模式：随机播放')).toBeVisible()
})
