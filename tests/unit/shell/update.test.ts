/*
 * Covers the way of an update from the choice to the installation. findUpdate picks between a full
 * package and a hot update for a given installed version, describeProgress words the download, and
 * isSigned accepts or refuses the downloaded file. The signature cases use real keys made for the
 * test.
 */
import { expect, test } from 'vitest'
import type { AppConfigUpdate } from '@/api/system/app-config'
import { isSigned } from '@/platform/signature'
import { describe as describeProgress } from '@/utils/app/install-update'
import { findUpdate } from '@/utils/app/update'

/**
 * The spaces around the address are deliberate: the hot update found must carry it trimmed.
 */
const hotUrl = ' https://cdn.test/hot.zip '

// Version 100 is installed in every row. A hot update wins at equal codes (105 and 105) but loses
// to a newer package (101 against 105). A minimum turns this round: at 103 the hot update reaches
// it and is forced, although package 109 is newer, while a minimum of 104 is missed by one and the
// package is taken. Below `min_version` the package is forced even with hot update 120 on offer.
// Switches need a real `true`; 1 does not count.
test.each<[string, AppConfigUpdate, string]>([
  ['nothing newer', { version_code: 100, wgt_url: hotUrl, wgt_version_code: 100 }, 'none'],
  ['a newer package, its code as text', { version_code: '105' }, 'package'],
  ['a newer package that is forced', { version_code: 105, force: true }, 'package forced'],
  ['a switch counts only when it is true', { version_code: 105, force: 1 as never }, 'package'],
  [
    'a version that is too old to run',
    { min_version_enabled: true, min_version: 101, wgt_url: hotUrl, wgt_version_code: 120 },
    'package forced',
  ],
  ['a minimum that is not switched on', { min_version_enabled: 1 as never, min_version: 101 }, 'none'],
  [
    'a minimum that a hot update reaches',
    {
      wgt_min_version_enabled: true,
      wgt_min_version_code: 103,
      wgt_url: hotUrl,
      wgt_version_code: 103,
      wgt_silent: true,
      version_code: 109,
    },
    'hot forced restart',
  ],
  [
    'a minimum that the hot update misses',
    {
      wgt_min_version_enabled: true,
      wgt_min_version_code: 104,
      wgt_url: hotUrl,
      wgt_version_code: 103,
      version_code: 109,
    },
    'package',
  ],
  ['a hot update as new as the package', { wgt_url: hotUrl, wgt_version_code: 105, version_code: 105 }, 'hot restart'],
  ['a package newer than the hot update', { wgt_url: hotUrl, wgt_version_code: 101, version_code: 105 }, 'package'],
  [
    'a silent hot update without a restart',
    { wgt_url: hotUrl, wgt_version_code: 101, wgt_silent: true, wgt_force: true, wgt_autorestart: false },
    'hot forced silent',
  ],
  ['a hot update without an address', { wgt_url: '  ', wgt_version_code: 150 }, 'none'],
])('%s', (_, update, expected) => {
  const found = findUpdate({ update }, 100)
  // Collects the flags in a fixed order, so one text compares kind and flags together and an
  // unexpected flag fails the row too.
  const marks = (['forced', 'silent', 'restart'] as const).filter(mark => found?.[mark])
  expect([found?.kind ?? 'none', ...marks].join(' ')).toBe(expected)
  if (found?.kind === 'hot') expect(found.url).toBe('https://cdn.test/hot.zip')
})

test('an update is described by its own words first', () => {
  const update = { version: '2.0', log: '大版本', wgt_url: hotUrl, wgt_version_code: 101 }
  // The update has no title of its own here, so the one beside it in the config is used; below,
  // the `wgt_` fields replace the general title, version and notes.
  expect(findUpdate({ update, update_title: '新版本' }, 100)).toMatchObject({
    title: '新版本',
    version: '2.0',
    notes: '大版本',
  })
  expect(
    findUpdate({ update: { ...update, wgt_title: '小更新', wgt_version: '1.1', wgt_log: '修复' } }, 100),
  ).toMatchObject({ title: '小更新', version: '1.1', notes: '修复' })
})

test('a download of unknown size has no share to tell', () => {
  // 3.2 of 12.8 is a quarter, hence 25. A total of 0 would make the division useless, so the share
  // stays 0 whatever has been loaded.
  expect(describeProgress({ loaded: 3.2 * 1024 ** 2, total: 12.8 * 1024 ** 2 })).toEqual([
    '下载中 3.2M/12.8M (25%)',
    25,
  ])
  expect(describeProgress({ loaded: 5000, total: 0 })).toEqual(['正在下载... 0%', 0])
})

test('only what the owner of the key signed counts as signed', async () => {
  const { createSign, generateKeyPairSync } = await import('node:crypto')
  const owner = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  const stranger = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  const key = owner.publicKey.export({ type: 'spki', format: 'pem' }).toString()
  // Signs with the owner's key unless another pair is passed. Node encodes such a signature as DER
  // by default, which is why its length varies.
  const sign = (text: string, { privateKey } = owner) =>
    new Blob([new Uint8Array(createSign('sha256').update(text).sign(privateKey))])

  // The numbers in a signature differ in length from one to the next.
  for (let i = 0; i < 40; i++) expect(await isSigned(new Blob([`package ${i}`]), sign(`package ${i}`), key)).toBe(true)
  expect(await isSigned(new Blob(['changed']), sign('package'), key)).toBe(false)
  expect(await isSigned(new Blob(['package']), sign('package', stranger), key)).toBe(false)
  // An error page in place of a signature must give a plain false; a rejected promise would fail
  // the test here.
  expect(await isSigned(new Blob(['package']), new Blob(['<h1>404</h1>']), key)).toBe(false)
  expect(await isSigned(new Blob(['package']), new Blob([]), key)).toBe(false)
  expect(await isSigned(new Blob(['package']), sign('package'), '')).toBe(false)
})
