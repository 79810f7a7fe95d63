/*
 * Checks how an open tab deals with its surroundings: storage changes made by another tab, code
 * fetched ahead, and requests to the service from foreign origins or hosts.
 */
import { expect, test } from '../app'

test('a tab starts anew when another one changes the account or signs out, but not for a new token', async ({
  app,
  page,
  context,
}) => {
  await app.openSignedIn('/pages/workshop/workshop')
  await expect(app.top).toBeVisible()
  const other = await context.newPage()
  // A picture of the same origin shares the app's localStorage without running the app. The writes
  // have to come from a second tab, because a storage event isn't sent to the document that made
  // the change.
  await other.goto('/static/logo.png')
  const store = (key: string, value: unknown) =>
    other.evaluate(([key, text]) => localStorage.setItem(key, text), [key, JSON.stringify(value)] as const)
  let starts = 0
  page.on('load', () => starts++)

  const { world } = app.service
  // The mark is set 300 ms after the event, so a reload caused by the new token has time to show
  // before `starts` is compared with 0.
  await page.evaluate(() =>
    addEventListener('storage', () => setTimeout(() => (document.body.dataset.heard = 'yes'), 300)),
  )
  await store('user_token', world.signIn(world.accounts[0]!))
  await expect(page.locator('body')).toHaveAttribute('data-heard', 'yes')
  expect(starts).toBe(0)

  await store('user_uid', 4711)
  await expect.poll(() => starts).toBe(1)
  await expect(app.top).toBeVisible()
  await store('manual_logout', '1')
  await expect.poll(() => starts).toBe(2)
})

test('a browser fetches ahead only the pages that the present one leads to', async ({ app, page }) => {
  const fetched: string[] = []
  page.on('request', request => fetched.push(/assets\/(.+)-.{8}\.js/.exec(request.url())?.[1] ?? ''))
  await app.openSignedIn('/pages/workshop/workshop')
  await expect
    .poll(() => fetched, { timeout: 30_000 })
    .toEqual(expect.arrayContaining(['kami', 'thousand-keys', 'mine']))
  // The wait above comes first, since an absent name proves nothing until the fetching ahead has
  // happened.
  expect(fetched).not.toContain('qr-confirm')
})

test("other web pages can't use the page server's service", async ({ request }) => {
  const status = async (headers = {}) => (await request.get('/app/api/appconfig.php', { headers })).status()
  expect([
    await status(),
    await status({ origin: 'https://other.test' }),
    await status({ host: 'other.test' }),
  ]).toEqual([200, 403, 403])
})
