/*
 * Starts the app in a browser from which newer functions were taken before the page's own scripts
 * ran. With five gaps the recharge flow must still open its pay page; without `Array.prototype.at`
 * a message must appear in place of the app.
 */
import { expect, test } from '../app'

test('a recharge reaches its pay page without the functions that WebView 92 lacks', async ({ app, page, context }) => {
  await page.addInitScript(() => {
    const lacking = [
      [Object, 'hasOwn'],
      [URL, 'canParse'],
      [AbortSignal, 'timeout'],
      [AbortSignal.prototype, 'throwIfAborted'],
      [HTMLElement.prototype, 'inert'],
    ] as const
    for (const [owner, name] of lacking) Reflect.deleteProperty(owner, name)
  })
  // Set on the context, since the pay page opens in a tab of its own, which a route on `page`
  // would miss.
  await context.route('**/other/submit.php?*', route => route.fulfill({ contentType: 'text/html', body: 'pay' }))
  await app.openSignedIn('/pages/recharge/recharge')
  await app.tap(/^¥\s?100$/)
  const [tab] = await Promise.all([context.waitForEvent('page'), app.tap('立即充值')])
  await expect(tab).toHaveURL(/submit\.php/)

  expect(
    await page.evaluate(async () => {
      // A built-in timeout signal ends with TimeoutError, so the name AbortError shows that a
      // replacement is at work. The check before the abort event must pass, the one after it must
      // throw.
      const signal = AbortSignal.timeout(1)
      signal.throwIfAborted()
      await new Promise(resolve => signal.addEventListener('abort', resolve))
      return Promise.resolve()
        .then(() => signal.throwIfAborted())
        .catch(({ name }) => name)
    }),
  ).toBe('AbortError')
  // Set as an attribute, it would say inert="false", and lock the page.
  await expect(app.top).not.toHaveAttribute('inert')
})

test('an engine that is too old says so, and the app stays away', async ({ app, page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'at'))
  await app.open()
  await page.waitForLoadState('networkidle')
  expect(await page.evaluate(() => document.body.textContent)).toContain('系统 WebView 版本过低')
  expect(app.service.requests).toEqual([])
})
