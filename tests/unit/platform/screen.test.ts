/*
 * Checks what the screen code asks of the phone on different platforms and engines. The Capacitor
 * calls are replaced by functions that write their name and options into told, in the order they
 * are made. screenOf loads the module afresh for one platform and user agent, and the tests then
 * call it and compare told.
 */
import { expect, test, vi } from 'vitest'

const told = vi.hoisted((): string[] => [])
/**
 * An option with the value DARK given to note('style') becomes 'style DARK'. The text is pushed
 * before the promise is returned, so a test can read it without waiting.
 */
const note = vi.hoisted(
  () =>
    (what: string) =>
    async (options = {}) =>
      void told.push([what, ...Object.values(options)].join(' ')),
)
vi.mock('@capacitor/core', async original => ({
  ...(await original<object>()),
  SystemBars: { setStyle: note('style'), hide: note('hide'), show: note('show') },
}))
vi.mock('@capacitor/screen-orientation', () => ({ ScreenOrientation: { lock: note('lock') } }))
vi.mock('@capacitor/splash-screen', () => ({ SplashScreen: { hide: note('launched') } }))

const android = (webView: number) =>
  `Mozilla/5.0 (Linux; Android 12; wv) Version/4.0 Chrome/${webView}.0.1.2 Mobile Safari/537.36`
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 16_4 like Mac OS X) Mobile/15E148'
/**
 * An iPad can send a Mac's user agent too, so the number of touch points has to tell them apart:
 * five against none.
 */
const MAC = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) Version/17.0 Safari/605.1.15'

function screenOf(platformName: string, userAgent: string, maxTouchPoints = 5) {
  told.length = 0
  // Reset, mock and stub come before the import, so that whatever the module reads while loading
  // belongs to this case.
  vi.resetModules()
  vi.doMock('@/platform/device', () => ({ platformName, isNative: platformName !== 'web' }))
  vi.stubGlobal('navigator', { userAgent, maxTouchPoints })
  return import('@/platform/screen')
}

// The line runs between 139 and 140: the older WebView gets DEFAULT for both backgrounds, the
// newer one DARK and LIGHT.
test.each([
  ['android', android(139), ['style DEFAULT', 'style DEFAULT']],
  ['android', android(140), ['style DARK', 'style LIGHT']],
  ['ios', IPHONE, ['style DARK', 'style LIGHT']],
  ['web', android(140), []],
])('the clock suits what is behind it: %s, %s', async (platform, userAgent, styles) => {
  const { styleSystemBars } = await screenOf(platform, userAgent)
  styleSystemBars(true)
  styleSystemBars(false)
  expect(told).toEqual(styles)
})

test.each([
  ['ios', IPHONE, 5, true, ['lock portrait']],
  ['web', IPHONE, 5, true, []],
  ['web', MAC, 5, true, []],
  ['web', MAC, 0, false, []],
  ['android', android(140), 5, false, []],
])(
  'only iOS is kept from zooming in on fields, and only its app from turning: %s, %s, %i fingers',
  async (platform, userAgent, fingers, limited, locks) => {
    // Set anew because setUpScreen changes it, and the limit of one case would carry over into the
    // next.
    document.head.innerHTML = '<meta name="viewport" content="initial-scale=1">'
    const { setUpScreen } = await screenOf(platform, userAgent, fingers)
    setUpScreen()
    expect(document.querySelector('meta')?.content).toBe(
      limited ? 'initial-scale=1, maximum-scale=1' : 'initial-scale=1',
    )
    expect(told).toEqual(locks)
  },
)

test('a phone ends its launch screen without a frame, and turns for the data wall', async () => {
  const { hideLaunchScreen, lockOrientation } = await screenOf('android', android(140))
  const { setFullScreen } = await import('@/platform/full-screen')
  // Never calls back, so a launch screen that waited for a frame would stay.
  vi.stubGlobal('requestAnimationFrame', () => 0)
  hideLaunchScreen()
  await setFullScreen(true)
  expect(await lockOrientation('landscape')).toBe(true)
  await setFullScreen(false)
  expect(told).toEqual(['launched', 'hide StatusBar', 'lock landscape', 'show StatusBar'])
})
