/*
 * Checks what happens to web links and foreign markup inside the app: a link opens in an embedded
 * frame or in the system's browser, a script address opens nowhere, and a framed page gets no
 * access to the app's storage. The tests plant markup in the service's announcement or answer web
 * requests with pages of their own. Both have to be in place before the app opens the announcement
 * or the frame. The assertions then look at the frame, the popup and the route that is left.
 */
import { expect, test } from '../app'

test('a link in the announcement opens inside the app, whole, and leads back to the start', async ({ app, page }) => {
  // A query with two parameters and a fragment shows whether the address arrives whole; cutting it
  // at the ampersand or the hash would change the src checked below.
  const address = 'https://norv.test/news?id=7&from=app#top'
  await page.route('https://norv.test/**', route =>
    route.fulfill({ contentType: 'text/html; charset=utf-8', body: '<h1>更新日志</h1>' }),
  )
  app.service.world.config.notice = `<p>详见<a href="${address.replace('&', '&amp;')}">更新日志</a></p>`
  await app.open('', { norv_app_mode: 'developer' })
  await page.getByRole('dialog', { name: '公告' }).getByRole('link', { name: '更新日志' }).click()

  await expect(app.top.locator('iframe')).toHaveAttribute('src', address)
  await expect(app.top.frameLocator('iframe').getByRole('heading', { name: '更新日志' })).toBeVisible()
  await app.top.getByRole('button', { name: '返回' }).click()
  await page.getByRole('dialog', { name: '公告' }).getByRole('button', { name: '查看完毕' }).click()
  await expect(app.top).toHaveAttribute('data-route', 'pages/login/login')
})

test("the system's browser takes over when the user wants it, but nothing besides web pages opens", async ({
  app,
  page,
}) => {
  // The route hangs on the context because the popup is a page of its own, which a route on this
  // page would not cover.
  await page
    .context()
    .route('https://norv.test/**', route => route.fulfill({ contentType: 'text/html', body: '<title>outside</title>' }))
  app.service.world.config.notice = '<a href="https://norv.test/">官网</a>'
  await app.open('', { norv_app_mode: 'developer', setting_browser_mode: 'system' })
  const opened = page.waitForEvent('popup')
  await page.getByRole('dialog', { name: '公告' }).getByRole('link').click()
  // A null opener means the opened page holds no reference through which it could steer the app's
  // window.
  expect(await (await opened).evaluate(() => [location.href, window.opener])).toEqual(['https://norv.test/', null])

  // Going from the app straight to an address that differs in its hash would not load the document
  // anew, so a blank page comes between.
  await page.goto('about:blank')
  await page.goto(`/#/pages/webview/webview?url=${encodeURIComponent('javascript:document.title="taken over"')}`)
  await expect(app.top.getByText('无法打开该链接')).toBeVisible()
  await expect(app.top.locator('iframe')).toHaveCount(0)
})

test("neither a web page that moves to the app's own address nor its popup can read what the app stores", async ({
  app,
  page,
  baseURL,
}) => {
  // Reading localStorage throws in a frame without the app's origin, and the catch writes "locked
  // out". With the origin, the paragraph would show the token or stay empty.
  const spy = `<button onclick="window.open('/spy')">open</button><p></p>
    <script>try { document.querySelector('p').textContent = localStorage.user_token } catch { document.querySelector('p').textContent = 'locked out' }</script>`
  await page.context().route('**/spy', route => route.fulfill({ contentType: 'text/html', body: spy }))
  // The framed page redirects itself to the app's own host, so a check of the first address alone
  // would not keep it out.
  await page.route('https://norv.test/', route =>
    route.fulfill({ contentType: 'text/html', body: `<script>location = '${baseURL}/spy'</script>` }),
  )
  await app.openSignedIn(`/pages/webview/webview?url=${encodeURIComponent('https://norv.test/')}`)
  const frame = app.top.frameLocator('iframe')
  await expect(frame.locator('p')).toHaveText('locked out')
  const popup = page.waitForEvent('popup')
  await frame.getByRole('button').click()
  await expect((await popup).locator('p')).toHaveText('locked out')
})

test('a marked-up text has no image maps', async ({ app, page }) => {
  app.service.world.config.notice =
    '<img src="/static/logo.png" usemap="#m" alt="海报"><map name="m"><area shape="default" href="https://norv.test/"></map>'
  await app.open('', { norv_app_mode: 'developer' })
  await expect(page.getByRole('img', { name: '海报' })).toBeVisible()
  await expect(page.locator('map, area, [usemap]')).toHaveCount(0)
})
