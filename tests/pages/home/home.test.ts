/*
 * Checks the home page and the pages where its look and motion are set. The second argument of
 * open and openSignedIn fills the browser's storage before the page starts, which gives the tests
 * a cache, a login history or preferences to begin with. Gestures go through touch(), and what
 * remains is read back with stored() or after a reload.
 */
import { expect, test } from '../app'
import { isAt, middleOf, stored, touch } from './hand'

test('the cached notice opens at the tap, and the fetched configuration replaces it whole', async ({ app, page }) => {
  Object.assign(app.service.world.config, {
    notice: '<p>新的公告</p>',
    notice_title: '新标题',
    notice_title_show: false,
    ad: { enabled: false },
  })
  let answer = () => {}
  const held = new Promise<void>(resolve => (answer = resolve))
  // Holds the configuration back until answer() is called, then lets the request go its usual way.
  // Until then the page has just the cache to show.
  await page.route('**/appconfig.php', route => held.then(() => route.fallback()))
  await app.openSignedIn('/pages/index/index', {
    index_config_cache: {
      notice: '旧的公告',
      notice_title: '旧标题',
      ad: { enabled: 1, items: [{ title: '旧广告' }] },
    },
  })
  await expect(app.top).toContainText('旧广告')
  await app.tap(/旧标题/)
  await expect(page.getByRole('dialog')).toContainText('旧的公告')
  answer()
  // The dialog that is already open must take over the new text.
  await expect(page.getByRole('dialog')).toContainText('新的公告')
  await app.choose('我知道了')
  // The new configuration hides the title and switches the advertisements off, so neither the old
  // nor the new title may remain.
  await expect(app.top).not.toContainText(/标题|旧广告/)
})

test.describe('in China', () => {
  test.use({ timezoneId: 'Asia/Shanghai' })

  test('a notice hidden for today stays away until midnight', async ({ app, page }) => {
    const notice = app.top.getByRole('button', { name: /欢迎使用/ })
    // Only the date stands still; timers go on, so the long press works. In China it is 1 March,
    // but in UTC still 28 February, so a day taken from UTC would be stored wrongly.
    await page.clock.setFixedTime('2027-03-01T07:00+08:00')
    await app.openSignedIn('/pages/index/index')
    const finger = await touch(notice)
    await expect(page.getByText('公告设置')).toBeVisible()
    await finger.lift()
    await app.choose('今日内不再显示')
    await expect(notice).toBeHidden()
    expect(await stored(app, 'app_notice_hide_today')).toBe('2027-03-01')
    // Just 17 hours later, but past midnight: the calendar day counts, not a span of 24 hours.
    await page.clock.setFixedTime('2027-03-02T00:01+08:00')
    await page.reload()
    await expect(notice).toBeVisible()
  })
})

test('a swipe turns the advertisements and no tab; a tap is reported and followed', async ({ app }) => {
  // Both advertisements lead to the same page, so the test doesn't depend on which one is showing
  // at the tap.
  const same = { type: 'page', url: '/pages/kami/kami' }
  app.service.world.config.ad = {
    enabled: true,
    items: [
      { title: '甲', ...same },
      { title: '乙', ...same },
    ],
  }
  await app.openSignedIn('/pages/index/index')
  const swiper = app.top.getByRole('region', { name: '推荐' })
  const finger = await touch(swiper)
  const before = await swiper.getByRole('button').getAttribute('aria-label')
  // Moves level to the left edge, a path that could also be taken for a change of tabs.
  await finger.moveTo({ ...(await middleOf(swiper)), x: 20 })
  await finger.lift()
  await expect(swiper.getByRole('button')).not.toHaveAttribute('aria-label', before ?? '')
  await swiper.getByRole('button').click()
  await isAt(app, 'pages/kami/kami')
  await expect
    .poll(() => app.sent('stats_report').filter(({ action }) => action === 'ad_click'))
    .toMatchObject([{ content: '首页|/pages/kami/kami' }])
})

test('the figures stand there without the network, but not for another account', async ({ app, page }) => {
  const overview = app.top.getByRole('region', { name: '数据概览' })
  await app.openSignedIn('/pages/index/index', { home_display_mode: 'simple' })
  await expect(overview).toContainText('3000')
  // Without times the fault lasts, so it also holds after the reloads. What the page shows then
  // comes from its own storage.
  app.service.faults.set('*', { answer: 'nothing' })
  await page.reload()
  await expect(overview).toContainText('3000')
  // The stored figures belong to the account that fetched them; under another uid the page must
  // show dashes.
  await page.evaluate(() => localStorage.setItem('user_uid', '10087'))
  await page.reload()
  await expect(overview).toContainText('卡密总数--')
})

test('a visitor is offered the sign-in, on home and under more', async ({ app, page }) => {
  await app.open('/pages/index/index', {
    login_history: [{ email: 'demo@norv.test' }],
    last_login_email: 'demo@norv.test',
  })
  await app.tap('卡密管理')
  await expect(page.getByRole('dialog')).toContainText('登录后即可使用应用管理、卡密管理等全部功能')
  // The tap counts as use of the shortcut even though the visitor is asked to sign in.
  expect(await stored(app, 'norv_shortcut_usage')).toEqual({ kami: 1 })
  await app.choose('稍后再说')
  await app.tap('更多')
  await app.tap(/开发文档/)
  await expect(page.getByText('请先登录')).toBeVisible()
  await isAt(app, 'pages/quick-login/quick-login')
  expect(app.sent('qdcount')).toEqual([])
})

test('the documentation asks which application it is for', async ({ app }) => {
  await app.openSignedIn('/pages/more/more')
  await app.tap(/开发文档/)
  await app.choose('批量工具箱')
  await isAt(app, 'pages/jklist/jklist')
})

test('what is arranged in the editor is on home at the return', async ({ app, page }) => {
  await app.openSignedIn('/pages/index/index', {
    norv_ui_prefs: {
      pageTransition: 'none',
      enterAnim: 'none',
      soundOn: false,
      shortcuts: ['app', 'kami', 'shop', 'wallet'],
    },
  })
  // A long press on the home tab opens the editor. The finger is lifted only after the page has
  // changed.
  const press = await touch(app.top.getByRole('button', { name: '首页' }))
  await isAt(app, 'pages/settings/home-style')
  await press.lift()
  await app.tap('纯净')
  await expect(app.top).toContainText('当前是自己搭的：描边卡片 · 5 列按钮 · 展开导航')
  // Four shortcuts are the minimum, and the preferences above start with just four, so this
  // removal is refused.
  await app.tap('移出小卖铺')
  await expect(page.getByText('至少保留 4 个快捷入口')).toBeVisible()
  await app.tap('添加排行榜')

  const finger = await touch(app.top.getByRole('button', { name: '拖动应用管理' }))
  // The dragged shortcut takes the place of the one it is dropped on, and those in between move
  // up: app, kami, shop becomes kami, shop, app.
  await finger.moveTo(await middleOf(app.top.getByRole('button', { name: '拖动小卖铺' })))
  await finger.lift()
  await app.tap('返回')
  await expect(app.top.getByRole('navigation', { name: '快捷入口' }).getByRole('button')).toHaveText([
    /卡密管理/,
    /小卖铺/,
    /应用管理/,
    /我的钱包/,
    /排行榜/,
  ])
})

test('a motion is previewed at once, and the defaults come back whole', async ({ app }) => {
  await app.open('/pages/settings/motion', {
    norv_ui_prefs: { preset: 'simple', animSpeed: 'instant', soundOn: false },
  })
  await expect(app.top.getByRole('button', { name: '跟随首页（描边）' })).toHaveAttribute('aria-pressed', 'true')
  await app.tap('虚化')
  await app.tap('预览页面切换')
  await expect(app.top).toContainText('卡片按「虚化」的方式出现')
  await app.tap('返回')
  await app.tap('恢复默认')
  await app.choose('确定')
  // The label changes from outlined to raised, which shows that the home preset was reset together
  // with the motion.
  await expect(app.top.getByRole('button', { name: '跟随首页（浮起）' })).toBeVisible()
  // The preferences are gone from storage, not written back with default values.
  expect(await stored(app, 'norv_ui_prefs')).toBeNull()
})
