// Shows what a page looks like: one picture for each address, the light look beside the dark one.
import { mkdirSync } from 'node:fs'
import { resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { chromium } from '@playwright/test'
import sharp from 'sharp'
import { createServer, runnerImport } from 'vite'
import { findBrowser, freePort } from './browser.mjs'

const USAGE = `npm run shot -- /pages/kami/kami '/pages/kami/kami?appid=1' [options]
  --as second        another demo account, the reseller "agent", or "nobody"
  --width 320        another phone (390 x 844 otherwise)
  --full             the whole height of what scrolls
  --tap 批量         taps a button by its name, or anything by its text
  --type 备注=文字   fills a field by its label or placeholder
  --scroll 600       scrolls the page or the open sheet so many pixels, or to its "end"
  --press Tab        presses a key (these four repeat, and happen in their order)
  --fail             the service can't be reached
  --set key=json     a stored value (repeats)`

/**
 * The empty default lets the code map over an option that wasn't given.
 */
const many = { type: 'string', multiple: true, default: [] }
const {
  values: options,
  positionals: addresses,
  tokens,
} = parseArgs({
  allowPositionals: true,
  tokens: true,
  options: {
    as: { type: 'string', default: 'demo' },
    width: { type: 'string', default: '390' },
    full: { type: 'boolean' },
    fail: { type: 'boolean' },
    help: { type: 'boolean' },
    set: many,
    tap: many,
    type: many,
    scroll: many,
    press: many,
  },
})
if (options.help || !addresses.length) {
  console.log(USAGE)
  process.exit(options.help ? 0 : 1)
}

const FOLDER = '.cache/shots'
const GAP = 12
const width = Number(options.width)
const height = width < 360 ? 640 : 844
/**
 * Splits at the first "=" only: "a=b=c" gives "a", "b=c" and an empty rest that callers ignore, so
 * a value may contain "=" itself.
 */
const pair = text => text.split(/=(.*)/s)

/** What a finger can reach: the uppermost dialog, or else the page on top. */
async function front(page) {
  const dialogs = page.locator('[role=dialog]:visible')
  return (await dialogs.count()) ? dialogs.last() : page.locator('.page-frame:not(.is-covered)').last()
}
/**
 * Looks within the front layer, so with a sheet open it is the sheet that scrolls and not the page
 * beneath.
 */
const scroller = async page =>
  (await front(page)).locator('.page-scroll, .sheet-body, .dialog-body, .choices-list').first()

const STEPS = {
  async tap(page, name) {
    const within = await front(page)
    // From strict to loose: a button of exactly this name, exactly this text, then a button and a
    // text that merely contain it. Hidden matches are left out.
    const guesses = [true, false]
      .flatMap(exact => [within.getByRole('button', { name, exact }), within.getByText(name, { exact })])
      .map(guess => guess.filter({ visible: true }))
    // Waits for any of the guesses at once, since it isn't known which will appear. Only then does
    // the loop count them in order, so a strict match wins over a loose one.
    await guesses
      .reduce((all, guess) => all.or(guess))
      .first()
      .waitFor()
    for (const guess of guesses) if (await guess.count()) return guess.first().tap()
  },
  async type(page, given) {
    const [name, text] = pair(given)
    const within = await front(page)
    await within.getByRole('textbox', { name }).or(within.getByPlaceholder(name)).first().fill(text)
  },
  // For "end" it asks for the whole scrollHeight, which is more than there is to scroll; the
  // browser stops at the bottom.
  scroll: async (page, by) =>
    (await scroller(page)).evaluate((area, by) => area.scrollBy(0, by === 'end' ? area.scrollHeight : Number(by)), by),
  press: (page, key) => page.keyboard.press(key),
}
/**
 * The tokens keep the order of the command line, which the grouped values lose between different
 * options. Each key of STEPS must therefore also be the name of an option.
 */
const steps = tokens.filter(({ name }) => name in STEPS)

async function resellerValues(service) {
  const reply = await service.fetch(
    new Request('http://service/app/api/index.php?act=agent_login&user=agent&pass=agent1234'),
  )
  const { token, ...agent_profile } = await reply.json()
  // The token is stored under its own key, and the profile holds what remains of the reply.
  return { norv_app_mode: 'agent', agent_token: token, agent_profile }
}

/**
 * The later spreads win, so --set can replace any value above it. Its values are parsed as JSON: a
 * text needs its own quotes, as in --set 'user_name="Lin"', and malformed JSON throws. An unknown
 * name is refused, except for "nobody" and a signed-in reseller.
 */
function storedValues({ world }, reseller) {
  const account = world.accounts.find(({ user }) => user === options.as)
  if (!account && !reseller && options.as !== 'nobody') throw new Error(`No demo account is called ${options.as}`)
  return {
    norv_ui_prefs: { animSpeed: 'instant', pageTransition: 'none', enterAnim: 'none', soundOn: false },
    music_manual_off: '1',
    ...(account && {
      user_token: world.signIn(account),
      user_uid: account.uid,
      user_name: account.name,
      last_login_email: account.email,
    }),
    ...reseller,
    ...Object.fromEntries(options.set.map(pair).map(([key, json]) => [key, JSON.parse(json)])),
  }
}

/** A phone with a service of its own, and a way to wait until nothing has been loading for a moment. */
async function openPhone(problems) {
  // A new service for each address keeps what the steps change in one picture out of the next.
  const service = createService()
  service.world.config.notice_show = false
  const reseller = options.as === 'agent' && (await resellerValues(service))
  // Set after the reseller has signed in, because that call needs an answer.
  if (options.fail) service.faults.set('*', { answer: 'nothing' })

  const page = await browser.newPage({
    viewport: { width, height },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    reducedMotion: 'reduce',
  })
  page.setDefaultTimeout(10_000)
  page.on('pageerror', error => problems.add(error.message))
  page.on('console', message => {
    const expected = options.fail && message.text().includes('ERR_CONNECTION_REFUSED')
    if (!expected && (message.type() === 'error' || message.text().startsWith('[Vue warn]')))
      problems.add(`${message.text()} ${message.location().url}`)
  })
  await page.addInitScript(
    values => Object.entries(values).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
    storedValues(service, reseller),
  )
  // Hands matching requests to the service object within this process, whatever their host, and
  // copies its answer back to the page.
  await page.route(/^https?:\/\/[^/]+\/((app\/api|user|agent|other|files)\/|[^?]*\.php)/, async route => {
    const request = route.request()
    const response = await service.fetch(
      new Request(request.url(), {
        method: request.method(),
        headers: request.headers(),
        body: request.postDataBuffer(),
      }),
    )
    // An error response becomes a refused connection, the very message that the console listener
    // lets pass under --fail.
    if (response.type === 'error') return route.abort('connectionrefused')
    await route.fulfill({
      status: response.status,
      headers: Object.fromEntries(response.headers),
      body: Buffer.from(await response.arrayBuffer()),
    })
  })

  const loading = new Set()
  page.on('request', request => loading.add(request))
  for (const end of ['requestfinished', 'requestfailed']) page.on(end, request => loading.delete(request))
  // Needs eight quiet looks in a row, about 400 ms, and any open request starts the count again.
  // After 200 rounds, about ten seconds, it gives up, so a page that keeps loading can't hold it
  // forever.
  async function rest() {
    for (let round = 0, quiet = 0; quiet < 8 && round < 200; round++) {
      await page.waitForTimeout(50)
      quiet = loading.size ? 0 : quiet + 1
    }
  }
  return { page, rest }
}

async function shoot(address) {
  const problems = new Set()
  const { page, rest } = await openPhone(problems)
  // What got stuck is shown as far as it came.
  try {
    // The dev server transforms modules when they are asked for, so loading gets far more time
    // than the ten seconds set for other actions.
    await page.goto(`${server.resolvedUrls.local[0]}#${address}`, { timeout: 90_000 })
    await page.locator('.page-scroll > *').first().waitFor({ timeout: 60_000 })
    await rest()
    for (const { name, value } of steps) {
      await STEPS[name](page, value)
      await rest()
    }
    if (options.full) {
      // Makes the window taller by what is hidden, so no scrolling is needed. With 1000 px hidden
      // in a sheet, 844 grows by 1150 to 1994; the growth ends at 4000.
      const hidden = await (await scroller(page)).evaluate(area => area.scrollHeight - area.clientHeight)
      // A sheet gets only its share of a taller screen.
      await page.setViewportSize({
        width,
        height: height + Math.min(4000, Math.ceil(hidden * ((await page.locator('.sheet').count()) ? 1.15 : 1))),
      })
      await rest()
    }
  } catch (error) {
    // The failure is printed with the picture and sets the exit code, but the remaining addresses
    // still get their turn.
    problems.add(error.message)
    process.exitCode = 1
  }

  const light = await page.screenshot({ timeout: 60_000 })
  await page.emulateMedia({ colorScheme: 'dark' })
  await rest()
  const dark = await page.screenshot({ timeout: 60_000 })
  await page.close()

  // Names the file after the address and the options: /pages/kami/kami --full --width 320 becomes
  // kami-kami-full-320.png. Letters of any script are kept, so Chinese button names stay readable.
  const words = [
    address.replace('/pages/', ''),
    ...tokens.filter(({ kind }) => kind === 'option').map(({ name, value }) => value ?? name),
  ]
  const file = resolve(
    FOLDER,
    `${words
      .join('-')
      .replace(/[^\p{L}\p{N}]+/gu, '-')
      .slice(0, 70)}.png`,
  )
  // At a width of 390 the canvas grows to 390 + 12 + 390 = 792, and the dark picture begins at
  // 402.
  await sharp(light)
    .extend({ right: GAP + width, background: '#888' })
    .composite([{ input: dark, left: width + GAP, top: 0 }])
    .png({ compressionLevel: 9 })
    .toFile(file)
  console.log([file, ...problems].join('\n  ! '))
}

mkdirSync(FOLDER, { recursive: true })
/**
 * The functions above use server, browser and createService, so none of them may be called before
 * this has finished.
 */
const [
  server,
  browser,
  {
    module: { createService },
  },
] = await Promise.all([
  createServer({ logLevel: 'error', server: { host: '127.0.0.1', port: Number(freePort()), watch: null } }).then(
    server => server.listen(),
  ),
  chromium.launch({ executablePath: findBrowser() }),
  runnerImport('./service/index.ts'),
])
try {
  for (const address of addresses) await shoot(address)
} finally {
  await Promise.all([browser.close(), server.close()])
}
// Called without a number, it keeps the exit code that a failed shot has set.
process.exit()
