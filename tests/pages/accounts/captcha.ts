import type { Locator, Page } from '@playwright/test'
import { captchas } from '../../../service/captcha'
import { expect, type App } from '../app'

/** The challenge that waits for an answer, and what the answer is. */
export function asked(app: App) {
  const newest = [...captchas(app.service.world).asked.values()].at(-1)
  if (!newest) throw new Error('Nothing was asked')
  return newest
}

/** Moves the thumb with a finger by a part of its way, and lets go. */
export async function slide(page: Page, slider: Locator, part: number) {
  await expect(slider).toHaveAttribute('aria-disabled', 'false')
  // The thumb may still be gliding back.
  await slider.evaluate(track =>
    Promise.all(
      track
        .getAnimations({ subtree: true })
        .flatMap(animation => (animation instanceof CSSTransition ? [animation.finished] : [])),
    ),
  )
  const track = await slider.boundingBox()
  const thumb = await slider.locator('.slide-thumb').boundingBox()
  if (!track || !thumb) throw new Error('There is no track')
  const way = (track.width - thumb.width - 2 * (thumb.x - track.x)) * part
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x = 0, y = 0) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x: thumb.x + thumb.width / 2 + x, y: thumb.y + thumb.height / 2 + y }],
    })
  await touch('touchStart')
  for (let step = 1; step <= 12; step++) await touch('touchMove', (way * step) / 12, step * 3)
  await touch('touchEnd')
}

export const home = (app: App) => Number(asked(app).solution) / 288
