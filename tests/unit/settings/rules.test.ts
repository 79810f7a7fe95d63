/*
 * Checks three small sets of rules of the settings and bot pages: which update is offered, which
 * auth code is found in a text, and how a cache size is written. They share no state, and each
 * test compares input with output.
 */
import { expect, test } from 'vitest'
import type { AppConfigUpdate } from '@/api/system/app-config'
import { extractAuthCode } from '@/pages/mine/qq-bot/auth-code'
import { formatCacheSize } from '@/pages/settings/general/use-clearing'
import { findOffer, hasNewer } from '@/pages/settings/update/offers'

const wgt_url = 'https://cdn.test/hot.zip'

// The installed code is 100. A minimum of 105 offers the package even at version_code 100, but a
// dot needs a newer code, so that case has none. A hot minimum of 103 goes before the package at
// 109.
test.each<[string, AppConfigUpdate | undefined, offer: string, dot: boolean]>([
  ['no update at all', undefined, 'none', false],
  ['a forced package', { version_code: 105, force: true }, 'package forced', true],
  ['a minimum forces nothing', { min_version_enabled: true, min_version: 105, version_code: 105 }, 'package', true],
  ['a minimum earns no dot', { min_version_enabled: true, min_version: 105, version_code: 100 }, 'package', false],
  [
    'a hot minimum chooses the package, and the other one’s force does not count',
    {
      wgt_min_version_enabled: true,
      wgt_min_version_code: 103,
      wgt_url,
      wgt_version_code: 103,
      version_code: 109,
      force: true,
    },
    'hot',
    true,
  ],
  ['nothing is silent', { wgt_url, wgt_version_code: 101, wgt_silent: true, wgt_force: true }, 'hot forced', true],
])('the about page: %s', (_, update, expected, dot) => {
  const offer = findOffer({ update }, 100)
  expect([offer?.kind ?? 'none', ...(['forced', 'silent'] as const).filter(mark => offer?.[mark])].join(' ')).toBe(
    expected,
  )
  expect(hasNewer({ update }, 100)).toBe(dot)
})

// AUTH_CODE goes before code, whatever its case. Five characters are enough and four are not. A
// bare text of 65 is refused, while 70 after a label are cut to 64.
test.each([
  ['{"code":"other1", "AUTH_CODE": "Ab3_x-7"}', 'Ab3_x-7'],
  ['您的认证码：12345678，请勿泄露', '12345678'],
  ['https://bot.test/?QRCODE=abcde&x=1', 'abcde'],
  [` ${'a'.repeat(64)}\n`, 'a'.repeat(64)],
  ['a'.repeat(65), undefined],
  [`code ${'b'.repeat(70)}`, 'b'.repeat(64)],
  ['abcd', undefined],
])('the auth code in %j', (text, code) => expect(extractAuthCode(text)).toBe(code))

// 1023.6 KB would round to 1024KB, so it already reads 1.0MB.
test('the size of the cache changes its unit at 1024 KB', () => {
  expect([0, 1023, 1023.6, 1536].map(kb => formatCacheSize(kb * 1024))).toEqual(['0KB', '1023KB', '1.0MB', '1.5MB'])
})
