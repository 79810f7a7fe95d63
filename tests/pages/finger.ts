import type { Locator, Page } from '@playwright/test'

/** Draws a line with a real finger: the browser may take it for scrolling, as it never does with a mouse. */
export async function stroke(page: Page, ...corners: [x: number, y: number][]) {
  const STEPS = 8
  const finger = await page.context().newCDPSession(page)
  const points = corners.flatMap(([x, y], place) => {
    const [fromX, fromY] = corners[place - 1] ?? [x, y]
    return Array.from({ length: place ? STEPS : 1 }, (_, step) => ({
      x: fromX + ((x - fromX) * (step + 1)) / STEPS,
      y: fromY + ((y - fromY) * (step + 1)) / STEPS,
    }))
  })
  for (const [place, point] of points.entries())
    await finger.send('Input.dispatchTouchEvent', { type: place ? 'touchMove' : 'touchStart', touchPoints: [point] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/**
 * Taps the same spot again and again, `gap` milliseconds apart by the touches' own clock. The machine gets longer, so
 * that each tap meets what the one before it has opened.
 */
export async function drum(page: Page, target: Locator, times = 3, gap = 150, pause = 400) {
  await target.scrollIntoViewIfNeeded()
  const box = await target.boundingBox()
  if (!box) throw new Error('There is nothing to tap')
  const point = { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  const finger = await page.context().newCDPSession(page)
  const start = Date.now() / 1000
  for (let tap = 0; tap < times; tap++) {
    const timestamp = start + (tap * gap) / 1000
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point], timestamp })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: timestamp + 0.03 })
    await page.waitForTimeout(pause)
  }
}
