// Measures the built app in the browser, with the processor slowed four times: a cheap phone beside this machine.
import { rmSync } from 'node:fs'
import { gzipSync } from 'node:zlib'
import { chromium } from '@playwright/test'
import { build, preview } from 'vite'
import { findBrowser } from './browser.mjs'

const outDir = 'node_modules/.cache/bench'
const report = (what, value, aim) => console.log(`${what.padEnd(46)} ${value.padStart(12)}   ${aim}`)

await build({ mode: 'test', logLevel: 'error', build: { outDir, emptyOutDir: true } })
const server = await preview({ mode: 'test', build: { outDir }, preview: { port: 0 }, logLevel: 'error' })
const address = server.resolvedUrls.local[0]
const browser = await chromium.launch({ executablePath: findBrowser() })

async function openApp(hash = '', signedIn = false) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2, hasTouch: true, isMobile: true })
  const page = await context.newPage()
  const cdp = await context.newCDPSession(page)
  if (signedIn) {
    const { token, uid } = await (await context.request.post(`${address}app/api/index.php?act=login`, { form: { user: 'demo', pass: 'demo1234' } })).json()
    await page.addInitScript(values => Object.entries(values).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))), { user_token: token, user_uid: uid, setting_notification: 'false' })
  }
  // No real service answers before the page is drawn.
  await page.route('**/app/api/**', route => setTimeout(() => route.continue().catch(() => {}), 150))
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const scripts = []
  page.on('response', response => response.request().resourceType() === 'script' && scripts.push(response))
  await page.goto(address + hash)
  return { context, page, cdp, scripts }
}

/** Milliseconds from the tap on something to the first frame that shows the page it leads to. */
const tapToPage = (page, selector, route) => page.evaluate(([selector, route]) => new Promise(resolve => {
  const tapped = performance.now()
  const look = () => document.querySelector(`.page-frame:not(.is-covered)[data-route="${route}"] .nav`)
    ? requestAnimationFrame(() => resolve(performance.now() - tapped))
    : requestAnimationFrame(look)
  document.querySelector(selector).click()
  look()
}), [selector, route])

{
  const { context, page, scripts } = await openApp()
  const start = await page.evaluate(() => new Promise(resolve => {
    const look = () => document.querySelector('.page-scroll > *') ? requestAnimationFrame(() => resolve(performance.now())) : requestAnimationFrame(look)
    look()
  }))
  const bytes = (await Promise.all(scripts.map(script => script.body()))).reduce((sum, script) => sum + gzipSync(script).length, 0)
  report('Script of the first screen (gzip)', `${(bytes / 1024).toFixed(1)} KB`, 'at most 120 KB')
  report('Start to first usable screen', `${start.toFixed(0)} ms`, '')
  await context.close()
}
{
  const { context, page, cdp } = await openApp('#/pages/workshop/workshop', true)
  await page.waitForSelector('.row')
  // The phone has had a moment to rest.
  await page.waitForTimeout(5000)
  const times = []
  for (let round = 0; round < 5; round++) {
    times.push(await tapToPage(page, '[data-bench=keys]', 'pages/kami/kami'))
    await page.waitForTimeout(900)
    await page.goBack()
    await page.waitForTimeout(900)
  }
  report('Tap to opened page, first time', `${times[0].toFixed(0)} ms`, 'at most 100 ms')
  report('Tap to opened page, later', `${times.slice(1).sort((a, b) => a - b)[2].toFixed(0)} ms`, 'at most 100 ms')

  const memory = async () => {
    await cdp.send('HeapProfiler.collectGarbage')
    const { usedSize } = await cdp.send('Runtime.getHeapUsage')
    const { nodes, jsEventListeners } = await cdp.send('Memory.getDOMCounters')
    return { usedSize, nodes, jsEventListeners }
  }
  const openAndClose = async times => {
    for (let round = 0; round < times; round++) {
      await tapToPage(page, '[data-bench=keys]', 'pages/kami/kami')
      await page.waitForTimeout(120)
      await page.goBack()
      await page.waitForFunction(() => document.querySelectorAll('.page-frame').length === 1)
    }
    await page.waitForTimeout(1000)
  }
  // What the first visits leave is code and caches.
  await openAndClose(25)
  const before = await memory()
  await openAndClose(50)
  const after = await memory()
  report('Memory after fifty pages', `${((after.usedSize - before.usedSize) / 1024).toFixed(0)} KB`, `no growth (${after.nodes - before.nodes} nodes, ${after.jsEventListeners - before.jsEventListeners} listeners)`)
  await context.close()
}
{
  const { context, page, cdp } = await openApp('#/pages/workshop/thousand-keys')
  await page.waitForSelector('.record')
  await page.waitForTimeout(1500)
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
  await cdp.send('Input.synthesizeScrollGesture', { x: 195, y: 500, yDistance: -12000, speed: 4000, gestureSourceType: 'touch' })
  const frames = await page.evaluate(() => window.frames_.slice(2))
  const total = frames.reduce((sum, length) => sum + length, 0)
  report('Scrolling a thousand rows', `${(frames.length / total * 1000).toFixed(0)} fps`, `60 fps; longest frame ${Math.max(...frames).toFixed(0)} ms`)
  await context.close()
}

await browser.close()
await server.close()
rmSync(outDir, { recursive: true, force: true })
process.exit(0)
