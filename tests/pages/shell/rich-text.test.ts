/*
 * Puts a notice with fixed colours and widths into the service's configuration, opens it in the
 * dark theme, and measures the colours and the width that the browser really computes.
 */
import { expect, test } from '../app'

const NOTICE = `<p style="color: #333">灰字</p><font color="navy">蓝字</font><p style="background: #fff">白底<b style="color: black">黑字</b></p>
<div style="width: 900px">${'很宽的一段'.repeat(12)}</div><table width="900"><tr><td width="450">左</td><td width="450">右</td></tr></table>`

test('a notice written for a wide white page can be read on a dark phone', async ({ app, page }) => {
  await page.route('**/appconfig.php*', async route => {
    // The service's own reply is kept and its notice alone exchanged, so the app starts as usual.
    const reply = await (await app.service.fetch(new Request(route.request().url()))).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, notice: NOTICE } } })
  })
  await app.openSignedIn('/pages/index/index', { theme_manual: 'dark' })
  await app.top.getByRole('button', { name: /灰字/ }).click()
  const text = page.locator('.rich-text').last()
  // Dark grey turns light: #333 is 51 per channel and becomes 255 - 51 = 204. Black on its own
  // white ground stays black.
  const colours = {
    灰字: 'rgb(204, 204, 204)',
    蓝字: 'rgb(226, 226, 255)',
    白底: 'rgb(21, 25, 38)',
    黑字: 'rgb(0, 0, 0)',
  }
  for (const [words, colour] of Object.entries(colours)) await expect(text.getByText(words)).toHaveCSS('color', colour)
  // Zero means that nothing sticks out sideways, although the notice asks for 900px.
  expect(await text.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
})
