/*
 * Checks the small rules behind the home page and the personal page: texts, tag colours,
 * shortcuts, the membership offer, scanned sign-in codes and the order of the function cards. Most
 * are plain functions that get the time or level passed in. The card layout is read from storage,
 * which is therefore cleared before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { getTagStyle, greetingAt, stripHtml } from '@/pages/index/texts'
import { listShortcuts } from '@/pages/index/use-shortcuts'
import { memberBanner } from '@/pages/mine/membership'
import { extractQrLoginToken } from '@/pages/mine/scanned'
import { storage } from '@/platform/storage'
import { loadFunctionKeys, loadFunctionStyles, saveFunctionKeys, saveFunctionStyle } from '@/utils/look/mine-layout'

beforeEach(() => storage.clear())

test('the greeting changes at the full hour', () => {
  expect([4, 5, 9, 12, 14, 21, 22].map(greetingAt)).toEqual([
    '夜深了',
    '早上好',
    '上午好',
    '中午好',
    '下午好',
    '晚上好',
    '夜深了',
  ])
})

test('a notice is cleaned once, not twice', () => {
  // Tags are removed before entities are decoded, so the `<i>` written as entities survives as
  // text. Decoding once turns `&amp;lt;` into `&lt;`; a second pass would make it `<`. Runs of
  // spaces shrink to one.
  expect(stripHtml(' <b>&amp;lt;</b> a&nbsp;&nbsp; b &lt;i&gt;')).toBe('&lt; a b <i>')
})

// Two colours make a gradient, and an empty second one is replaced by the first. In image mode the
// colour lies plainly behind the picture, or nothing does if none is given.
test.each([
  [{ tag_color: 'red, blue' }, { backgroundImage: 'linear-gradient(135deg, red, blue)' }],
  [{ tag_color: 'red,' }, { backgroundImage: 'linear-gradient(135deg, red, red)' }],
  [{ tag_color: 'red', tag_mode: 'image' }, { backgroundColor: 'red' }],
  [{ tag_mode: 'image', tag_bg_image: 'a.png' }, { backgroundColor: 'transparent' }],
])('the tag %j stands on %j', (tag, style) =>
  expect(getTagStyle({ tag_mode: '', tag_bg_image: '', tag_color: '', ...tag })).toEqual(style),
)

// Smart sorting puts the highest count first, so `shop` with 5 leads, and the tie of `app` and
// `kami` keeps the stored order. At level 2 `cloud` is left out.
test.each([
  { smartSort: true, power: 2, keys: 'shop app kami' },
  { smartSort: false, power: 3, keys: 'cloud app kami shop' },
])('shortcuts at level $power are $keys', ({ smartSort, power, keys }) => {
  const listed = listShortcuts(
    { shortcuts: ['cloud', 'app', 'kami', 'shop'], smartSort },
    { app: 3, kami: 3, shop: 5 },
    power,
  )
  expect(listed.map(({ key }) => key).join(' ')).toBe(keys)
})

// Seen from midnight on 1 January in China, the first end lies exactly 29 days ahead and is still
// offered a renewal. One second more, a past end or no end gives an upgrade instead.
test.each([
  [0, '', '立即开通'],
  [2, '2026-01-30 00:00:00', '立即续费'],
  [2, '2026-01-30 00:00:01', '立即升级'],
  [2, '2025-12-01', '立即升级'],
  [2, '', '立即升级'],
  [5, '', undefined],
])('level %i until %j is offered %s', (power, vipendtime, button) => {
  expect(memberBanner({ power, vipendtime, power_name: '' }, Date.parse('2026-01-01T00:00+08:00'))?.button).toBe(button)
})

const [A, B] = ['a'.repeat(32), 'b'.repeat(32)]
// The `token` field wins over an `id` that comes earlier and looks just the same. From a longer
// run of hex digits the first 32 are taken, and 31 are too few.
test.each([
  [`NorvWebQrLogin://${A.toUpperCase()}`, A],
  [`{"id":"${B}","token": "${A}"}`, A],
  [`x${A}bbbbbbbb`, A],
  [`{"token":"${A.slice(1)}"}`, ''],
  ['norvuser://12a', ''],
])('%s holds the sign-in %j', (text, token) => expect(extractQrLoginToken(text)).toBe(token))

const BUILT_IN = 'wallet invite sponsor admin-gifts transfer setting recharge record'
// The same older order is replaced by the built-in one unless a card style was saved too. Then it
// is kept, and `admin-gifts` is added at its end. Unknown and repeated keys are dropped.
test.each([
  { stored: '["recharge","kami","app","record"]', order: BUILT_IN },
  { stored: '["recharge","kami","app","record"]', styled: true, order: 'recharge kami app record admin-gifts' },
  { stored: '["qr-login","wallet","x","wallet"]', order: 'wallet admin-gifts' },
  { stored: '[broken', order: BUILT_IN },
])('the older order $stored becomes $order', ({ stored, styled, order }) => {
  localStorage.setItem('mine_function_keys', stored)
  if (styled) saveFunctionStyle('app', { cardSize: 'wide' })
  // Read twice, because the first read must not change what the second one returns.
  expect([loadFunctionKeys().join(' '), loadFunctionKeys().join(' ')]).toEqual([order, order])
})

test('an order of today stays as it was chosen, and a style that no card can have is ignored', () => {
  saveFunctionKeys(['recharge', 'kami', 'app', 'record'])
  // Unlike an older order, this one gets no `admin-gifts` added.
  expect(loadFunctionKeys()).toEqual(['recharge', 'kami', 'app', 'record'])
  saveFunctionStyle('invite', { cardSize: 'huge', cardShape: 'pill' })
  expect(loadFunctionStyles().invite).toEqual({ cardSize: 'wide', cardShape: 'pill' })
})
