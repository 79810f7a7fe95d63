import { beforeEach, expect, test, vi } from 'vitest'
import { openPages, relaunchPage, setUpPages } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { play } from '@/platform/transitions'
import { back, push, redirect, relaunch, swipeStep, swipeTab, TAB_PAGES } from '@/utils/page/navigation'
import { UI_PREFS_KEY, type UiPrefs } from '@/utils/look/ui-prefs'

vi.mock('@/platform/transitions', () => ({ play: vi.fn(async () => {}) }))

const [home = '', discover = '', assistant = '', , mine = ''] = TAB_PAGES
const keys = 'pages/kami/kami'
const login = 'pages/login/login'

setUpPages(
  [...TAB_PAGES, keys, login].map(path => ({ path, title: '', load: async () => ({ default: {} }) })),
  '',
)

/** Opens pages one above the other and forgets how they came. */
async function stand(...routes: string[]) {
  const [first = '', ...others] = routes
  await relaunchPage(`/${first}`, { animation: 'none', duration: 0 })
  for (const route of others) await push(`/${route}`)
  await settle()
  vi.mocked(play).mockClear()
}

const settle = () => new Promise(resolve => setTimeout(resolve))
const routes = () => openPages().map(page => page.route)

beforeEach(() => storage.clear())

test.each<[string, string[], () => unknown, string[], object | undefined, Partial<UiPrefs>?]>([
  [
    'a push to a tab',
    [home],
    () => push(`/${mine}?from=home`),
    [mine],
    { animation: 'slide-in-right', duration: 360, betweenTabs: true },
  ],
  [
    'a redirect to a tab on the left',
    [mine],
    () => redirect(`/${home}`),
    [home],
    { animation: 'slide-in-left', duration: 360, betweenTabs: true },
  ],
  ['a push to the open tab', [mine], () => push(`/${mine}`), [mine], undefined],
  [
    'a tab after the sign-in page',
    [login],
    () => push(`/${mine}`),
    [mine],
    { animation: 'slide-in-right', duration: 360, betweenTabs: false },
  ],
  [
    'a tab from above another tab',
    [home, keys],
    () => push(`/${mine}`),
    [mine],
    { animation: 'slide-in-right', duration: 360, betweenTabs: false },
  ],
  [
    'a relaunch of a tab',
    [mine, keys],
    () => relaunch(`/${home}`),
    [home],
    { animation: 'slide-in-bottom', duration: 380 },
  ],
  [
    'a switch without movement',
    [home],
    () => push(`/${mine}`),
    [mine],
    { animation: 'none', duration: 0, betweenTabs: true },
    { tabSwitch: 'none', animSpeed: 'slow' },
  ],
  [
    'a slow switch',
    [home],
    () => push(`/${mine}`),
    [mine],
    { animation: 'slide-in-bottom', duration: 720, betweenTabs: true },
    { tabSwitch: 'rise', animSpeed: 'slow' },
  ],
  [
    'a page above',
    [home],
    () => push(`/${keys}`),
    [home, keys],
    { animation: 'pop-in', duration: 1100 },
    { pageTransition: 'flip', animSpeed: 'slow' },
  ],
  [
    'the way back',
    [home, keys],
    () => back(),
    [home],
    { animation: 'pop-out', duration: 280 },
    { pageTransition: 'flip', animSpeed: 'snappy' },
  ],
  [
    'an unknown choice',
    [home],
    () => push(`/${keys}`),
    [home, keys],
    { animation: 'slide-in-bottom', duration: 380 },
    { pageTransition: 'spiral' as never },
  ],
])('%s', async (_what, before, move, after, motion, prefs = {}) => {
  await stand(...before)
  storage.set(UI_PREFS_KEY, prefs)
  await move()
  await settle()
  expect(routes()).toEqual(after)
  expect(vi.mocked(play).mock.calls.map(([motion]) => motion)).toEqual(motion ? [motion] : [])
})

test.each([
  [-72, 57, 1],
  [-72, 58, 0],
  [-71, 0, 0],
  [72, -57, -1],
  [300, 10, -1],
])('a finger that moves %i px sideways and %i px down', (dx, dy, step) => expect(swipeStep(dx, dy)).toBe(step))

test.each<[string, 1 | -1, 'simple' | 'classic', string]>([
  [home, 1, 'classic', discover],
  [home, -1, 'classic', home],
  [mine, 1, 'classic', mine],
  [home, 1, 'simple', assistant],
  [discover, 1, 'simple', discover],
  [keys, 1, 'classic', keys],
])('a swipe on %s by %i in the %s mode', async (from, step, mode, to) => {
  await stand(from)
  storage.set('home_display_mode', mode)
  swipeTab(step)
  await settle()
  expect(routes()).toEqual([to])
})
