// Measures the built app in the browser, with the processor slowed four times: a cheap phone beside this machine.
import { rmSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { chromium } from '@playwright/test'
import { build, preview } from 'vite'
import { findBrowser } from './browser.mjs'

const outDir = 'node_modules/.cache/bench'
/**
 * Takes the value as text, since padStart belongs to strings; callers format their numbers first.
 */
const report = (what, value, aim) => console.log(`${what.padEnd(46)} ${value.padStart(12)}   ${aim}`)

await build({ mode: 'test', logLevel: 'error', build: { outDir, emptyOutDir: true } })
/**
 * Port 0 lets the system choose a free one, so the address can only be read once the server
 * listens.
 */
const server = await preview({ mode: 'test', build: { outDir }, preview: { port: 0 }, logLevel: 'error' })
const address = server.resolvedUrls.local[0]
// The first page waits until the local service has loaded.
await fetch(address)
const browser = await chromium.launch({ executablePath: findBrowser() })

/**
 * Each call gets a context of its own, so storage and cache begin empty and no measurement warms
 * up the next. The init script, the delay and the slowdown are set before the first navigation,
 * because they have to be in force when the app's code starts.
 */
async function openApp(hash = '', signedIn = false) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
  })
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  if (signedIn) {
    const { token, uid } = await (
      await context.request.post(`${address}app/api/index.php?act=login`, { form: { user: 'demo', pass: 'demo1234' } })
    ).json()
    // Runs before the page's own scripts on each navigation, so a second goto in this context is
    // signed in as well. Values are stored as JSON: the text 'false' lands with its quotes.
    await page.addInitScript(
      values => Object.entries(values).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
      { user_token: token, user_uid: uid, setting_notification: 'false' },
    )
  }
  // No real service answers before the page is drawn.
  await page.route('**/app/api/**', route => setTimeout(() => route.continue().catch(() => {}), 150))
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const scripts = []
  // Keeps the responses only; their bodies are read after the measurement, so reading doesn't
  // disturb it.
  page.on('response', response => response.request().resourceType() === 'script' && scripts.push(response))
  await page.goto(address + hash)
  return { context, page, cdp, scripts }
}

/** Taps as a finger does. Gives the milliseconds to the first frame of the page that opens: from the click, and from the touch. */
async function tapToPage(page, selector, route) {
  const { x, y, width, height } = await page.locator(selector).boundingBox()
  // The listeners must be in place before the tap. The promise is parked on window instead of
  // being returned, because evaluate would wait for it and the tap would never come.
  await page.evaluate(route => {
    window.opened = new Promise(resolve => {
      let touched
      // An event's timeStamp and performance.now() share one clock, so they can be subtracted.
      // Capturing on window sees the event before a handler of the page can stop it, and once
      // keeps repeated taps from piling up listeners.
      addEventListener('pointerdown', ({ timeStamp }) => (touched = timeStamp), { capture: true, once: true })
      addEventListener(
        'click',
        () => {
          const clicked = performance.now()
          const done = () => resolve({ click: performance.now() - clicked, finger: performance.now() - touched })
          // A message sent within a frame arrives when that frame has been painted.
          const look = () => {
            // Asks again each frame until the wanted page lies uncovered and has its navigation
            // bar; a frame that is still covered doesn't count as opened.
            if (!document.querySelector(`.page-frame:not(.is-covered)[data-route="${route}"] .nav`))
              return requestAnimationFrame(look)
            const { port1, port2 } = new MessageChannel()
            port1.addEventListener('message', done)
            port1.start()
            port2.postMessage(0)
          }
          requestAnimationFrame(look)
        },
        { capture: true, once: true },
      )
    })
  }, route)
  await page.touchscreen.tap(x + width / 2, y + height / 2)
  return page.evaluate(() => window.opened)
}

{
  const { context, page, scripts } = await openApp()
  // performance.now() counts from the start of the navigation, so the result includes loading. The
  // extra frame after the content is found lets that content be drawn first.
  const start = await page.evaluate(
    () =>
      new Promise(resolve => {
        const look = () =>
          document.querySelector('.page-scroll > *')
            ? requestAnimationFrame(() => resolve(performance.now()))
            : requestAnimationFrame(look)
        look()
      }),
  )
  // Each script is compressed by itself and the sizes added, so the figure doesn't depend on how
  // the preview server sends them.
  const bytes = (await Promise.all(scripts.map(script => script.body()))).reduce(
    (sum, script) => sum + gzipSync(script).length,
    0,
  )
  report('Script of the first screen (gzip)', `${(bytes / 1024).toFixed(1)} KB`, 'at most 120 KB')
  report('Start to first usable screen', `${start.toFixed(0)} ms`, '')
  await context.close()
}
{
  const { context, page, cdp } = await openApp('#/pages/workshop/workshop', true)
  await page.waitForSelector('.row')
  await page.locator('[data-bench=keys]').scrollIntoViewIfNeeded()
  // The phone has had a moment to rest.
  await page.waitForTimeout(5000)
  const times = []
  for (let round = 0; round < 8; round++) {
    times.push(await tapToPage(page, '[data-bench=keys]', 'pages/kami/kami'))
    await page.waitForTimeout(900)
    await page.goBack()
    await page.waitForTimeout(900)
  }
  // The first visit is reported apart from the rest. Of the seven later ones, 7 >> 1 = 3 picks the
  // fourth in order, so one slow round can't shift the result much.
  const [first, ...later] = times
  const median = name => later.map(time => time[name]).sort((a, b) => a - b)[later.length >> 1]
  report(
    'Click to first frame, first visit',
    `${first.click.toFixed(0)} ms`,
    `at most 150 ms; ${first.finger.toFixed(0)} ms from the finger`,
  )
  report(
    'Click to first frame, later',
    `${median('click').toFixed(0)} ms`,
    `at most 60 ms; ${median('finger').toFixed(0)} ms from the finger`,
  )

  // Garbage is collected first; otherwise nodes that are merely waiting for collection would count
  // as left behind.
  const memory = async () => {
    await cdp.send('HeapProfiler.collectGarbage')
    return cdp.send('Memory.getDOMCounters')
  }
  // Returns only when a single page frame is left in the document, so a closing page is counted
  // neither in the next round nor in the memory reading.
  const openAndClose = async times => {
    for (let round = 0; round < times; round++) {
      await tapToPage(page, '[data-bench=keys]', 'pages/kami/kami')
      await page.waitForTimeout(120)
      await page.goBack()
      await page.waitForFunction(() => document.querySelectorAll('.page-frame').length === 1)
      // Sooner, it would be the second tap of a double tap.
      await page.waitForTimeout(300)
    }
    await page.waitForTimeout(1000)
  }
  // What the first visits leave is code and caches.
  await openAndClose(3)
  const before = await memory()
  await openAndClose(20)
  const after = await memory()
  report(
    'Left behind by twenty pages',
    `${after.nodes - before.nodes} nodes`,
    `none; ${after.jsEventListeners - before.jsEventListeners} listeners`,
  )
  await context.close()
}
{
  const { context, page, cdp } = await openApp('#/pages/workshop/thousand-keys')
  await page.waitForSelector('.record')
  await page.waitForTimeout(5000)
  // Notes the time between successive frames from here until the list is read. 300 frames over
  // 5000 ms would give 300 / 5000 * 1000 = 60 fps.
  await page.evaluate(() => {
    window.frames_ = []
    let last = performance.now()
    const frame = now => {
      window.frames_.push(now - last)
      last = now
      requestAnimationFrame(frame)
    }
    requestAnimationFrame(frame)
  })
  // Without a y the list of touch points is empty, which is what lifting the finger requires.
  const touch = (type, y) => cdp.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 195, y }] : [] })
  // Each swipe goes from 780 up to 120 in eleven moves of 60, each awaited before the next is
  // sent.
  for (let swipe = 0; swipe < 12; swipe++) {
    await touch('touchStart', 780)
    for (let y = 720; y >= 120; y -= 60) await touch('touchMove', y)
    await touch('touchEnd')
  }
  const scrolled = await page.evaluate(() => document.querySelector('.page-scroll').scrollTop)
  // A list that stands still draws its frames easily, so without this check a broken swipe would
  // pass for a perfect result.
  if (!scrolled) throw new Error('The list did not move')
  // The first two intervals belong to the start of the recording and are dropped.
  const frames = await page.evaluate(() => window.frames_.slice(2))
  const total = frames.reduce((sum, length) => sum + length, 0)
  report(
    'Scrolling a thousand rows',
    `${((frames.length / total) * 1000).toFixed(0)} fps`,
    `60 fps; longest frame ${Math.max(...frames).toFixed(0)} ms, over ${scrolled.toFixed(0)} px`,
  )
  await context.close()
}
{
  /** The processor time of one typed and one composed letter at the end of a text. */
  async function typingCosts(lines) {
    const { context, page, cdp } = await openApp('#/pages/workshop/workshop', true)
    const function_content = Array.from(
      { length: lines },
      (_, line) => `const price${line} = round(input.n * ${line}) // 单价`,
    ).join('\n')
    // Registered after the delaying route of openApp, so it is asked first and answers this
    // request itself. It has to exist before the goto below, which loads the generated text.
    await page.route(/act=app_cloud_function_get/, route =>
      route.fulfill({ json: { code: 0, data: { id: 40, function_content } } }),
    )
    // The added query makes this a real page load; a change of the hash alone would keep the old
    // document.
    await page.goto(`${address}?typing#/pages/cloud-function/cloud-function-edit?id=40`)
    await page.getByRole('textbox', { name: '函数代码' }).focus()
    await page.keyboard.press('Control+End')
    await page.waitForTimeout(5000)
    // Only the ratio counts, and the slowdown would add its own time to both sides.
    await cdp.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await cdp.send('Performance.enable', { timeDomain: 'threadTicks' })
    // TaskDuration is a running total in seconds; the difference of two readings, times 1000,
    // gives the milliseconds spent in between.
    const busy = async () =>
      (await cdp.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration').value * 1000
    async function medianCost(type) {
      const costs = []
      for (let letters = 1; letters <= 21; letters++) {
        const before = await busy()
        await type(letters)
        // Waits for the next frame and then for a task after it, so that layout and painting
        // caused by the letter fall within the measured span.
        await page.evaluate(() => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve))))
        costs.push((await busy()) - before)
      }
      return costs.sort((a, b) => a - b)[costs.length >> 1]
    }
    const typed = await medianCost(() => page.keyboard.press('k'))
    // A composition is replaced as a whole: round three sends "nnn" over "nn", which amounts to
    // one more letter each time.
    const composed = await medianCost(letters =>
      cdp.send('Input.imeSetComposition', {
        text: 'n'.repeat(letters),
        selectionStart: letters,
        selectionEnd: letters,
      }),
    )
    await context.close()
    return { lines, typed, composed }
  }
  const costs = []
  // The 40 lines must stay first, because costs[0] is what the others are measured against. If
  // they took 2 ms and the slowest 5 ms, the report would say 2.5 times.
  for (const lines of [40, 120, 790, 10_000]) costs.push(await typingCosts(lines))
  for (const kind of ['typed', 'composed']) {
    const [worst] = [...costs].sort((a, b) => b[kind] - a[kind])
    report(
      `A ${kind} letter in long code, against 40 lines`,
      `${(worst[kind] / costs[0][kind]).toFixed(1)} times`,
      `at most 3; ${worst[kind].toFixed(0)} ms at ${worst.lines} lines, not slowed`,
    )
  }
}

await browser.close()
await server.close()
rmSync(outDir, { recursive: true, force: true })
process.exit(0)
