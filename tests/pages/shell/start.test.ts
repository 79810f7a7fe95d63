/*
 * Follows the app from launch to its first real page. Each test shapes the service's configuration
 * or faults first, then opens the app with chosen stored values, since a start reads both. From
 * there it checks which dialog or fault screen stands in the way, what leads past it, and on which
 * route the start ends. Announcement, update offer, failed connection and closed service are
 * covered, as are the intro preview and the date of a dismissal.
 */
import { noticesOf } from '../../../service/notices'
import { demoStates } from '../../../service/system/config'
import { expect, test } from '../app'

/** The cached configuration of an earlier start, without an announcement; keeps the countdown short. */
const known = { splash_config_cache: { splash: { duration: 1 } } }

test('the first start asks who you are, and the next ones remember it', async ({ app, page }) => {
  // The notice carries a script in an image's error handler and a paragraph that would cover the
  // whole screen. The text must show, the script must not run, and the buttons must stay within
  // reach.
  Object.assign(app.service.world.config, {
    notice: '<p>今晚升级</p><img src="x" onerror="window.ran = true"><p style="position: fixed; inset: 0">',
    notice_title: '停机通知',
  })
  await app.open()
  const notice = page.getByRole('dialog', { name: '公告' })
  await expect(notice).toContainText('停机通知')
  await expect(notice).toContainText('今晚升级')
  await notice.getByRole('checkbox', { name: '今日不再提示' }).click()
  await notice.getByRole('button', { name: '查看完毕' }).click()

  await expect(app.top.getByRole('heading', { name: '选择你的身份' })).toBeVisible()
  await expect(page).toHaveTitle('选择模式')
  // The handler would have created `window.ran`; its absence shows that it did not run.
  expect(await page.evaluate(() => 'ran' in window)).toBe(false)
  await app.top.getByRole('button', { name: '我是开发者' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')

  await page.goto('/')
  await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')
  // A mode that is known leads on from the choice itself, too.
  await page.goto('about:blank')
  // The blank page in between forces a real load. Going from `/` straight to an address that
  // differs in its hash alone would not start the app anew.
  await page.goto('/#/pages/mode-select/mode-select')
  await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')
})

test('a tap beside the announcement closes it for now only', async ({ app, page }) => {
  await app.open('', { norv_app_mode: 'agent' })
  const notice = page.getByRole('dialog', { name: '公告' })
  await notice.getByRole('checkbox', { name: '今日不再提示' }).click()
  // The point lies near the upper edge, outside the dialog.
  await page.mouse.click(195, 20)
  await expect(app.top).toHaveAttribute('data-route', /^pages\/agent\//)
  await page.goto('/')
  // The box was ticked before, but the tick counts with the button alone. So the announcement is
  // back at the next start, with an empty box.
  await expect(notice.getByRole('checkbox', { name: '今日不再提示' })).not.toBeChecked()
})

test('an announcement of the last start that was taken back makes room for the update', async ({ app, page }) => {
  // The promise's executor runs at once and puts the real function in place of the empty one, so
  // `answer` is ready before the route needs it.
  let answer = () => {}
  const answered = new Promise<void>(resolve => (answer = resolve))
  // Holds the configuration back until `answer()` is called. Till then the app has nothing but its
  // cache to go by.
  await page.route('**/appconfig.php', route => answered.then(() => route.fallback()))
  // Cache and service disagree on purpose: the cache still shows an announcement, while the
  // service has withdrawn it and offers version 9999.
  Object.assign(app.service.world.config, { notice_show: false, update: { version_code: 9999 } })
  await app.open('', {
    norv_app_mode: 'developer',
    splash_config_cache: { notice_show: true, notice: '今晚升级', splash: { duration: 1 } },
  })
  await app.top.getByRole('button', { name: '跳过' }).click()
  const notice = page.getByRole('dialog', { name: '公告' })
  await expect(notice).toContainText('今晚升级')
  // The fresh configuration arrives while the cached announcement is open, which has to give way
  // without a tap.
  answer()
  await expect(page.getByRole('dialog', { name: '版本更新' })).toBeVisible()
  await expect(notice).toBeHidden()
})

test('a start without the service finds the fault, and goes on when it is mended', async ({ app, page }) => {
  // Every host but localhost answers with an empty success, so the diagnosis finds the internet
  // well without a real network.
  await page.route(
    url => url.hostname !== 'localhost',
    route => route.fulfill(),
  )
  app.service.faults.set('appconfig', { answer: 'nothing' })
  await app.open('', { norv_app_mode: 'developer', ...known })
  await expect(app.top.getByRole('heading', { name: '网络连接失败' })).toBeVisible()
  // After the first failure there is no way round yet. It appears below, once a reconnection has
  // failed too.
  await expect(app.top.getByRole('button', { name: '返回首页' })).toBeHidden()

  await app.top.getByRole('button', { name: '网络诊断' }).click()
  const panel = page.getByRole('dialog', { name: '网络诊断' })
  await expect(panel.getByRole('status')).toContainText('服务器连接异常')
  await expect(panel.getByRole('listitem').filter({ hasText: '互联网' })).toHaveText('互联网正常')
  await panel.getByRole('button', { name: '关闭' }).click()

  await app.top.getByRole('button', { name: '重新连接' }).click()
  await expect(app.top.getByRole('button', { name: '返回首页' })).toBeVisible()

  app.service.faults.clear()
  // Without this an announcement would stand between the reconnection and the login page.
  app.service.world.config.notice_show = false
  await app.top.getByRole('button', { name: '重新连接' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')
})

test('a failed start can be passed by after a second try', async ({ app }) => {
  app.service.faults.set('appconfig', { answer: 'error page' })
  // The stored count stands for a failure before this start, so the button is there after a single
  // failed try.
  await app.open('', { ...known, error_retry_count: 1 })
  await app.top.getByRole('button', { name: '返回首页' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/index/index')
})

test('a closed service says why, in its own words, and nothing leads past it', async ({ app, page }) => {
  const { world, faults } = app.service
  Object.assign(world.config, demoStates.maintain)
  await page.clock.install()
  // Three failures on record would open the way home after a failed connection. During maintenance
  // the button must stay hidden all the same.
  await app.openSignedIn('', { ...known, error_retry_count: 3, sponsor_broadcast_last_id: 0 })
  await expect(app.top.getByRole('heading', { name: '系统维护中' })).toBeVisible()
  await expect(app.top.getByText(demoStates.maintain.status_msg)).toBeVisible()
  await expect(app.top.getByRole('button', { name: '返回首页' })).toBeHidden()

  // Two things now want to speak up in the background: a new sponsor, and a report that is
  // answered with a lost session.
  noticesOf(world).sponsor()
  faults.set('stats_report', { answer: 'signed out' })
  await page.clock.fastForward('00:16')
  // Waits for the proof that both answers arrived: the token is gone and the broadcast was
  // requested. Without this the count of zero below could pass merely because nothing had happened
  // yet.
  await expect.poll(() => page.evaluate(() => localStorage.user_token)).toBeUndefined()
  await expect.poll(() => app.sent('app_sponsor_broadcast').length).toBeGreaterThan(0)
  await page.clock.runFor(1000)
  await expect(page.getByText(/刚刚赞助|登录已失效/)).toHaveCount(0)
})

test('a browser pretends no installation', async ({ app, page }) => {
  // The announcement is off, so the update offer is the first dialog.
  Object.assign(app.service.world.config, demoStates.update, { notice_show: false })
  await app.open('', { norv_app_mode: 'developer' })
  const offer = page.getByRole('dialog', { name: '版本更新' })
  await expect(offer).toContainText('刷新页面即可使用最新版本')
  await offer.getByRole('button', { name: '暂不更新' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')
  // A reload that brings nothing newer must not lead back to the same question.
  await page.goto('/')
  await offer.getByRole('button', { name: '立即更新' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')
})

test('a preview plays the chosen intro and leaves by itself', async ({ app, page }) => {
  await app.open('/pages/splash/splash?preview=1&anim=wave')
  await expect(page.locator('.splash-anim-wave.intro-ready')).toBeVisible()
  // One digit of seconds is shown beside the word. Nobody taps the button; the preview has to end
  // on its own.
  await expect(app.top.getByRole('button', { name: '跳过' })).toHaveText(/^\ds \| 跳过$/)
  await expect(app.top).toHaveAttribute('data-route', 'pages/index/index')
})

test.describe('in China, at seven in the morning', () => {
  test.use({ timezoneId: 'Asia/Shanghai' })

  test("an announcement is dismissed for the phone's day, also with odd values around", async ({ app, page }) => {
    // Seven in the morning at +08:00 is 23:00 UTC on 28 February. A date taken from UTC would read
    // 2026-02-28 and bring the announcement back on the same morning.
    await page.clock.setFixedTime(new Date('2026-03-01T07:00:00+08:00'))
    // Values of the wrong type, such as a number for `splash` or null for a song, must not stop
    // the start.
    Object.assign(app.service.world.config, { update: { wgt_url: false }, music: { enabled: true, items: [null] } })
    await app.open('', { norv_app_mode: 'developer', splash_config_cache: { splash: 7, notice: {} } })
    await page.getByRole('checkbox', { name: '今日不再提示' }).click()
    await page.getByRole('button', { name: '查看完毕' }).click()
    await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')
    // The inner quotes belong to the value, which is stored as JSON.
    expect(await page.evaluate(() => localStorage.getItem('app_notice_dismiss_date'))).toBe('"2026-03-01"')
  })
})
