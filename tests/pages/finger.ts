import type { Page } from '@playwright/test'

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
