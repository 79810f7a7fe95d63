/*
 * Enlarges all text on a page by 1.3 and checks that chosen words still keep clear of the edge
 * that limits them. Each entry gives the words, the side on which they end, and the element and
 * edge that they must not pass.
 */
import { expect, test } from '../app'

const WALL = '/pages/visualization/visualization'

/** Room for what is turned or sways. */
const SLACK = 12

// Android's web view enlarges all text as the system's settings say.
for (const { text, url, ends, before } of [
  { text: '.number-plate > b', url: '/pages/lianghao/mall', ends: 'right', before: ['.number-plate', 'right'] },
  { text: '.wall-counts .card:last-child b', url: WALL, ends: 'right', before: ['.wall-counts', 'right'] },
  { text: '.wall-usage li', url: WALL, ends: 'right', before: ['.wall-usage', 'right'] },
  {
    text: '[data-size=tall] > small',
    url: '/pages/index/index',
    ends: 'bottom',
    before: ['[data-size=tall] > .tone-icon', 'top'],
  },
  { text: '.sign-in-note', url: '/pages/login/login', ends: 'right', before: ['.sign-in-mascot', 'left'] },
] as const)
  test(`large text is neither cut off nor covered: ${text}`, async ({ app }) => {
    await app.openSignedIn(url)
    await expect(app.top.locator(text).first()).toBeVisible()
    // All sizes are read before the first is changed. Otherwise a child that inherits would grow
    // twice: 10 px would become 13 and then 16.9.
    await app.top.evaluate(top => {
      const all = [...top.querySelectorAll<HTMLElement>('*')]
      const sizes = all.map(element => parseFloat(getComputedStyle(element).fontSize))
      all.forEach((element, place) => (element.style.fontSize = `${1.3 * (sizes[place] ?? 0)}px`))
    })
    // The range measures the words themselves, which can stick out of their element's box. A right
    // edge must not be reached at all; the other edges may be passed by less than 12 px.
    await expect
      .poll(() =>
        app.top.evaluate(
          (top, [text, ends, [limit, edge]]) => {
            const words = document.createRange()
            words.selectNodeContents(top.querySelector(text)!)
            return words.getBoundingClientRect()[ends] - top.querySelector(limit)!.getBoundingClientRect()[edge]
          },
          [text, ends, before] as const,
        ),
      )
      .toBeLessThan(before[1] === 'right' ? 0 : SLACK)
  })
