import { expect, test, vi } from 'vitest'
import { readAppConfig } from '@/api/system/app-config'
import { readTemplate } from '@/api/keys/card-keys'
import { readDangerStatus } from '@/api/account/danger'
import { send } from '@/platform/http'
import { storage } from '@/platform/storage'
import { assistantName, meetAssistant } from '@/utils/app/assistant'
import { getPlayableItems, musicConfig } from '@/utils/sound/music'

vi.mock('@/platform/http', async original => ({ ...(await original<object>()), send: vi.fn() }))

test.each([
  [[], undefined],
  ['broken', undefined],
  [
    { update: { wgt_url: false, version: 2, version_code: '105' } },
    { update: { wgt_url: '', version: '2', version_code: 105 } },
  ],
  [
    { update: { force: 1, min_version_enabled: '1', wgt_autorestart: 0 } },
    { update: { force: false, min_version_enabled: false, wgt_autorestart: true } },
  ],
  [
    { music: { volume: 'loud', items: [null, 3, { url: 'a.mp3', name: 1 }] } },
    { music: { items: [{ url: 'a.mp3', name: '1' }] } },
  ],
  [
    { music: { items: {} }, splash: 'x', notice: 404, logo: {} },
    { music: { items: [] }, notice: '404', logo: '' },
  ],
  [
    { ad: { items: [1] }, ai: { enabled: 1, more: 'x' } },
    { ad: { items: [1] }, ai: { enabled: 1, more: 'x' } },
  ],
])('the configuration %j reads as %j', (given, read) => expect(readAppConfig(given)).toEqual(read))

test.each([
  [{ danger_verify_enabled: '0' }, { danger_verify_enabled: false, is_set: false }],
  [{ danger_verify_enabled: 2 }, { danger_verify_enabled: true }],
  [
    { danger_verify_enabled: 1, danger_verify_mode: 7, masked_email: null },
    { danger_verify_enabled: true, danger_verify_mode: 'secondary', masked_email: '' },
  ],
])('the protection %j reads as %j', (given, read) => expect(readDangerStatus(given)).toMatchObject(read))

test.each([
  [
    { id: '3', title: 2026, private_data: ['a'] },
    { id: 3, title: '2026', data_count: 0, private_data: '["a"]' },
  ],
  [{ title: '没有编号' }, undefined],
])('the template %j reads as %j', (given, read) => expect(readTemplate(given)).toEqual(read))

test.each(['7', '{}', '[null]'])('music plays although its failed addresses are stored as %s', stored => {
  localStorage.setItem('music_failed_urls', stored)
  musicConfig.value = { items: [{ url: 'a.mp3' }] }
  expect(getPlayableItems()).toHaveLength(1)
})

test.each([
  [9527, '9527'],
  [{}, 'AI 助手'],
])('an assistant called %j is shown as %s', async (assistant_name, shown) => {
  storage.set('user_token', shown)
  vi.mocked(send).mockResolvedValue({
    status: 200,
    body: JSON.stringify({ code: 0, data: { assistant_name } }),
  } as never)
  await meetAssistant()
  expect(assistantName.value).toBe(shown)
})
