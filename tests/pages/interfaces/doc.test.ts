/*
 * Checks the documentation page of an interface: reading and copying it, keeping it through a
 * failed refresh, reducing the service's markup to harmless-looking table content, and not asking
 * when there is nothing to ask for or nobody is signed in. One test replaces the documentation
 * answer with its own markup; the others rely on the service's data.
 */
import { expect, test } from '../app'

test("reads and copies an interface's documentation, which outlasts a failed refresh", async ({
  app,
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await app.openSignedIn('/pages/jklist/jklist?id=1')
  await app.top.getByRole('listitem').filter({ hasText: '远程变量' }).getByRole('button', { name: '文档' }).click()
  await expect(app.top.getByRole('row', { name: '变量名 name 是 string 变量管理中的名称' })).toBeVisible()
  await app.tap(/^接口地址/)
  // Writing to the clipboard is asynchronous, hence the poll. The address is built from the page's
  // own origin, so the test holds on whatever host it runs.
  await expect
    .poll(() => page.evaluate(() => navigator.clipboard.readText()))
    .toBe(`${new URL(page.url()).origin}/api.php?api=getvalue`)

  await app.top.getByRole('radio', { name: '错误码' }).click()
  await expect(app.top.getByRole('row').last()).toContainText('变量不存在或已停用')
  // Set only after the documentation has loaded, so it is the refresh that fails. The error must
  // then appear beside the old rows instead of replacing them.
  app.service.faults.set('jk_doc', { answer: 'nothing', times: 1 })
  await app.pullDown()
  await expect(app.top.getByText('网络请求失败')).toBeInViewport()
  await expect(app.top.getByRole('row', { name: /^101/ })).toBeVisible()
  await app.tap('重新加载')
  await expect(app.top.getByText('网络请求失败')).toBeHidden()
})

test("shows only rows, cells and plain marks of the service's markup, and examples as text", async ({ app, page }) => {
  // Mixes what may stay (spans, bold) with handlers, styles, an image, a link, a script, and a
  // table closed early with a form behind it.
  const requestTable =
    `<tr onclick="alert(1)"><td rowspan="2" style="position:fixed" class="overlay-layer"><b>a</b><img src=x onerror="window.ran=true"></td>` +
    `<td colspan="3"><a href="javascript:alert(1)">b</a><script>window.ran=true</script></td><td>c<ul><li>1</li><li>2</li></ul></td></tr></table><form><input></form>`
  const data = {
    name: '接口',
    requestTable,
    returnTable: `<tr><td>${'wide'.repeat(40)}</td><td>int</td><td>x</td></tr>`,
    demoHtml: '<b>{"code":200}</b>',
  }
  // Answers just the documentation request; the rest, sign-in data included, goes on to the
  // service.
  await page.route('**/app/api/index.php', route =>
    route.request().postData()?.includes('act=jk_doc') ? route.fulfill({ json: { code: 0, data } }) : route.fallback(),
  )
  await app.openSignedIn('/pages/doc/doc?api_path=any')
  await expect(app.top.getByText('维护中')).toBeVisible()
  // Spans and bold survive, a link shrinks to its text, and list items become lines parted by
  // breaks.
  expect(await app.top.locator('tbody').first().innerHTML()).toBe(
    '<tr><td rowspan="2"><b>a</b></td><td colspan="3">b</td><td>c<br>1<br>2</td></tr>',
  )
  await expect(app.top.getByRole('region', { name: '返回示例' })).toContainText(data.demoHtml)
  // The data has no request example, so its section must not appear.
  await expect(app.top.getByText('请求示例')).toBeHidden()

  const overflow = (element: Element) => element.scrollWidth - element.clientWidth
  // The unbroken word of 160 characters (4 × 40) must scroll inside its own region, while the page
  // itself keeps its width.
  expect(await app.top.getByRole('region', { name: '返回参数说明' }).evaluate(overflow)).toBeGreaterThan(0)
  expect(await app.top.locator('.page-scroll').evaluate(overflow)).toBe(0)
  expect(await page.evaluate(() => 'ran' in window)).toBe(false)
})

test('asks for nothing without an interface', async ({ app }) => {
  await app.openSignedIn('/pages/doc/doc')
  await expect(app.top.getByText('缺少接口参数')).toBeVisible()
  expect(app.sent('jk_doc')).toEqual([])
})

test('a token that a sign-out has left behind asks for no documentation', async ({ app }) => {
  // The token is still stored here; manual_logout alone must make the page treat the visitor as
  // signed out.
  await app.openSignedIn('/pages/doc/doc?api_path=ini', { manual_logout: '1' })
  await expect(app.top).toContainText('未登录')
  expect(app.sent('jk_doc')).toEqual([])
})
