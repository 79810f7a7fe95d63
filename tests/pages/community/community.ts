/*
 * Gives the community tests their common ground: the people and the service's state, and gestures
 * made of raw touch events. The gestures take their starting point from `middleOf` or from fixed
 * coordinates.
 */
import type { Locator } from '@playwright/test'
import { communityOf } from '../../../service/community'
import { expect, type App } from '../app'

/** The service's community, the signed-in developer and one of the regulars. */
export function peopleOf(app: App) {
  const community = communityOf(app.service.world)
  return { community, me: app.service.world.accounts[0]!, tang: community.person(30_001) }
}

export const isAt = (app: App, route: string) => expect(app.top).toHaveAttribute('data-route', route)

export async function middleOf(element: Locator) {
  // Hovering scrolls the element into view and waits until it stands still; `boundingBox` does
  // neither.
  await element.hover()
  const { x, y, width, height } = (await element.boundingBox())!
  return { x: x + width / 2, y: y + height / 2 }
}

/** Moves a finger over the screen, as the browser itself would report it. */
export async function drag({ page }: App, from: { x: number; y: number }, dx: number, dy = 0) {
  const cdp = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', part: number) =>
    cdp.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x: from.x + dx * part, y: from.y + dy * part }],
    })
  // The events are sent in order without waiting for each reply, which keeps the swipe too quick
  // for a long press. With a `dx` of -80 the finger passes -20, -40, -60 and -80.
  await Promise.all([
    touch('touchStart', 0),
    ...[0.25, 0.5, 0.75, 1].map(part => touch('touchMove', part)),
    touch('touchEnd', 1),
  ])
}

/** Presses a message until its menu opens. */
export async function hold({ page }: App, element: Locator) {
  const cdp = await page.context().newCDPSession(page)
  await cdp.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [await middleOf(element)] })
  // The finger stays down until the menu is there, so no press time is fixed here.
  await expect(page.getByRole('dialog', { name: '消息操作' })).toBeVisible()
  await cdp.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
