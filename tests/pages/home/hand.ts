/*
 * Gives the tests of the home pages a finger, a look at the browser's storage and a way to pick a
 * file. touch() puts the finger down and returns the means to move and lift it, so a test can hold
 * it still for a long press or drag it. The finger stays down until lift() is called.
 */
import type { Locator } from '@playwright/test'
import { expect, type App } from '../app'

export const isAt = (app: App, route: string) => expect(app.top).toHaveAttribute('data-route', route)
/**
 * The function runs in the browser, so the key must be passed in as an argument. A missing entry
 * gives null.
 */
export const stored = (app: App, key: string) =>
  app.page.evaluate(key => JSON.parse(localStorage.getItem(key) ?? 'null'), key)

export async function middleOf(element: Locator) {
  const box = await element.boundingBox()
  if (!box) throw new Error('It is not on the screen')
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
}

/** Puts a real finger down, which would scroll the page if nothing held it. */
export async function touch(element: Locator) {
  await element.evaluate(target => target.scrollIntoView({ block: 'center' }))
  const session = await element.page().context().newCDPSession(element.page())
  // Measured after the scrolling, since the touch needs coordinates within the visible part.
  let at = await middleOf(element)
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [at] })
  return {
    async moveTo(to: typeof at) {
      // Eight even steps: from x 100 to 20 the finger moves 10 at a time, which the page sees as a
      // drag and not a jump.
      for (let step = 1; step <= 8; step++)
        await session.send('Input.dispatchTouchEvent', {
          type: 'touchMove',
          touchPoints: [{ x: at.x + ((to.x - at.x) * step) / 8, y: at.y + ((to.y - at.y) * step) / 8 }],
        })
      // The next move starts where this one ended.
      at = to
    },
    lift: () => session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
  }
}

export async function pickFile(app: App, open: () => Promise<unknown>, buffer: Buffer) {
  // Starts listening before open() runs, so that a chooser that appears at once isn't missed.
  const [chooser] = await Promise.all([app.page.waitForEvent('filechooser'), open()])
  await chooser.setFiles({ name: 'picture.png', mimeType: 'image/png', buffer })
}
