import { diskOf } from '../../../service/netdisk/store'
import { expect, type App } from '../app'

export const diskIn = ({ service: { world } }: App) => diskOf(world, world.accounts[0]!)
export const entry = (app: App, name: string) => diskIn(app).entries.find(({ filename }) => filename === name)
export const row = (app: App, name: string) => app.cards.filter({ hasText: name }).locator('.disk-row-main')

export async function openDisk(app: App) {
  await app.openSignedIn('/pages/netdisk/netdisk')
  await expect(row(app, 'config.json')).toBeVisible()
}

/** Chooses from the options of a file or a folder. */
export async function act(app: App, name: string, option: RegExp) {
  await app.tap(`操作选项：${name}`)
  await app.choose(option)
}

/** A real finger on a row: it moves so far, or rests until `held` is over. */
export async function touch(app: App, name: string, [dx, dy]: [number, number], held?: () => Promise<unknown>) {
  await row(app, name).hover()
  const { y } = (await row(app, name).boundingBox())!
  const finger = await app.page.context().newCDPSession(app.page)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 250, y: y + 20 }] })
  if (dx || dy)
    await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 250 + dx, y: y + 20 + dy }] })
  await held?.()
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

/** Holds back the next request of an operation until the returned function is called. */
export async function hold(app: App, operation: string) {
  let release = () => {}
  let waiting: Promise<void> | undefined = new Promise<void>(resolve => (release = resolve))
  await app.page.route('**/app/api/**', async route => {
    if (`${route.request().url()}${route.request().postData()}`.includes(operation)) {
      const held = waiting
      waiting = undefined
      await held
    }
    await route.fallback()
  })
  return release
}
