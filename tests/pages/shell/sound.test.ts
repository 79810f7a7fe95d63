/*
 * Measures sound inside the browser without a loudspeaker. `listen` wraps the audio constructors
 * before the app starts and returns a function that reads the state whenever a test asks: the
 * volume of the music and the number of tap sounds so far. The tests compare two readings, so
 * `listen` has to be called before the app is opened.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { peopleOf } from '../community/community'

/**
 * Lives on the page's `window`, filled by the wrapped constructors and read from outside by
 * `page.evaluate`.
 */
interface Heard {
  tracks: HTMLAudioElement[]
  taps: number
}

/** Listens from the page's start on, and tells what can be heard. */
async function listen(page: Page) {
  await page.addInitScript(() => {
    const heard: Heard = Object.assign(window, { heard: { tracks: [], taps: 0 } }).heard
    // Players are kept because an `Audio` object need not be in the document, where a locator
    // could find it.
    window.Audio = new Proxy(Audio, {
      construct(Player, source) {
        const player = Reflect.construct(Player, source) as HTMLAudioElement
        heard.tracks.push(player)
        return player
      },
    })
    const { start } = AudioBufferSourceNode.prototype
    AudioBufferSourceNode.prototype.start = function () {
      // Counts a start if the context is running and the first channel has a sample above 0.1. A
      // silent buffer, or one started while the context is suspended, is not heard and adds
      // nothing.
      if (this.context.state === 'running' && this.buffer?.getChannelData(0).some(sample => sample > 0.1)) heard.taps++
      start.call(this)
    }
  })
  return () =>
    page.evaluate(() => {
      // The first player made stands for the music. A missing, paused or not yet advanced one
      // counts as volume 0.
      const {
        tracks: [track],
        taps,
      } = (window as unknown as { heard: Heard }).heard
      return { music: track && !track.paused && track.currentTime > 0 ? track.volume : 0, taps }
    })
}

test('music begins with the first touch and goes on across pages', async ({ app, page }) => {
  const heard = await listen(page)
  await app.open('', { music_manual_off: '' })
  await app.top.getByRole('button', { name: '查看完毕' }).click()
  await expect.poll(heard).toEqual({ music: 0.3, taps: 0 })
  await expect(app.top).not.toHaveAttribute('data-route', 'pages/splash/splash')
  // The splash is gone by now, and the same player must still be running at the same volume.
  expect(await heard()).toEqual({ music: 0.3, taps: 0 })
})

test('a tap on a tab is heard', async ({ app, page }) => {
  const heard = await listen(page)
  await app.openSignedIn('/pages/index/index', { norv_ui_prefs: {} })
  // A sound that loads too late is dropped, as the first one may be on a busy machine.
  let turn = 0
  await expect(async () => {
    // Read anew in each try, so sounds from an earlier try don't spoil the expected difference of
    // exactly one.
    const { taps } = await heard()
    // `turn` alternates the tabs: 0 taps 发现, 1 taps 首页, 2 taps 发现 again. A retry thus presses a
    // tab other than the one just opened.
    await app.top.getByRole('button', { name: turn++ % 2 ? '首页' : '发现' }).click()
    await expect.poll(heard, { timeout: 2000 }).toEqual({ music: 0, taps: taps + 1 })
  }).toPass()
})

test('a new message is heard on every page, and counted only in the foreground', async ({ app, page }) => {
  await page.clock.install()
  const heard = await listen(page)
  const { community, me, tang } = peopleOf(app)
  await app.openSignedIn('/pages/index/index')
  await expect(app.top.getByLabel('6 条未读')).toBeVisible()
  await app.tap(/^卡密管理/)
  await expect(app.top).toHaveAttribute('data-route', 'pages/kami/kami')
  // A sound that loads too late is dropped, as the first one may be on a busy machine.
  await expect(async () => {
    const { taps } = await heard()
    community.say(community.direct(me, tang), tang, '在吗')
    await expect.poll(heard, { timeout: 4000 }).toEqual({ music: 0, taps: taps + 1 })
  }).toPass()

  await page.evaluate(() => {
    // Headless pages stay visible, so the property is overridden and the event sent by hand.
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
  const counts = app.sent('chat_conversation_list').length
  // Ten seconds pass on the page's clock in steps of one. A poll still running in the background
  // would add a request to the count taken before.
  for (let second = 0; second < 10; second++) await page.clock.runFor(1000)
  expect(app.sent('chat_conversation_list')).toHaveLength(counts)
})
