/*
 * Checks when a user is asked before an operation is repeated whose first try got no clear reply.
 * `attempt` sends one operation through `attemptCarefully` with a chosen outcome and tells whether
 * the question came and whether the request went out. Earlier outcomes live in storage under the
 * signed-in account, so the tests depend on the order of their attempts, and all data is cleared
 * before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { on } from '@/platform/events'
import { TransportFailure } from '@/platform/http'
import { pause } from '@/platform/pause'
import { storage } from '@/platform/storage'
import { clearAllData, clearStorage } from '@/utils/app/clear-storage'
import { attemptCarefully } from '@/utils/request/attempt'
import type { DeedName } from '@/utils/request/deeds'

/**
 * Created through `vi.hoisted` because the factory of the mock below is lifted above ordinary
 * declarations and needs it.
 */
const confirm = vi.hoisted(() => vi.fn<() => Promise<boolean>>())
vi.mock('@/platform/database', () => import('../database'))
// Only `confirm` is replaced; the other dialogs stay real.
vi.mock('@/platform/dialogs', async original => ({ ...(await original<object>()), confirm }))

/**
 * A promise as the answer keeps the operation under way until the test settles it.
 */
type Answer = 'ok' | 'refused' | 'lost' | 'offline' | 'error page' | Promise<'ok' | 'lost'>

/**
 * An error page has no usable code. NaN equals neither success nor a refusal, so such an outcome
 * stays in doubt.
 */
const ANSWERS = {
  ok: { code: 0, msg: '' },
  refused: { code: 1, msg: '余额不足' },
  'error page': { code: Number.NaN, msg: '' },
}

/** Sends an operation, and tells whether that was asked about and whether it went out. */
async function attempt(act: DeedName, fields: object, answer: Answer = 'ok', { repeats = true } = {}) {
  // The reset also removes an implementation set by a test, so a custom one has to be set after
  // the last call of `attempt`.
  confirm.mockReset().mockResolvedValue(repeats)
  const send = vi.fn(async () => {
    const outcome = await answer
    if (outcome === 'lost') throw new TransportFailure('timeout')
    // The second argument marks a request that never went out, which leaves no doubt behind.
    if (outcome === 'offline') throw new TransportFailure('offline', true)
    return ANSWERS[outcome]
  })
  await attemptCarefully(send as never, act, fields as never)
  return `${confirm.mock.calls.length ? 'asked, ' : ''}${send.mock.calls.length ? 'sent' : 'held'}`
}

beforeEach(() => {
  clearAllData()
  storage.set('user_uid', 1)
})

// The second operation overlaps the first in what it touches, even where the action, the order of
// the ids or the amount differs. With `aid` 7 the keys in `ids` don't matter: 9 and 5 still meet,
// since that operation covers all of them.
test.each([
  ['the same in another order', 'jk_batch_xf', { ids: '[2,1]', xftime: 'month' }, 'jk_batch_xf', { ids: '[1,2]' }],
  ['one of several', 'jk_batch_xf', { ids: '[1,2]' }, 'jk_xf', { id: 2 }],
  [
    'another amount for the same key',
    'kami_batch_edit',
    { aid: 6, ids: '5', amount: 3 },
    'app_agent_kami_batch',
    { aid: 8, ids: '[4,5]' },
  ],
  ['one key after all', 'kami_batch_edit', { aid: 7, ids: '9' }, 'kami_batch_edit', { aid: 6, ids: '5' }],
  ['all keys after one', 'kami_batch_edit', { aid: 6, ids: '5' }, 'kami_batch_edit', { aid: 7, ids: '9' }],
  ['a ban among others', 'kami_device_addtime', { id: 3 }, 'kami_device_batch', { action: 'addtime', ids: '3,4' }],
  [
    'the same members in another order',
    'group_create',
    { name: '甲组', member_ids: '1,2' },
    'group_create',
    { name: '甲组', member_ids: '2,1' },
  ],
  [
    'more money for the same users',
    'appuser_batch',
    { action: 'rmb_add', uids: '[1,2]', amount: '10' },
    'appuser_batch',
    { action: 'rmb_add', uids: '[2,1]', amount: '10.0' },
  ],
  [
    'money for one of many users',
    'appuser_batch',
    { action: 'rmb_add', uids: '[1,2]', amount: '10' },
    'appuser_action',
    { action: 'rmb_sub', uid: 2, amount: '5' },
  ],
] as const)('asks about %s', async (_what, first, fields, then, others) => {
  expect(await attempt(first, fields, 'lost')).toBe('sent')
  // The user agrees and the repeat succeeds, which settles the doubt, so the third attempt goes
  // out without a question.
  expect(await attempt(then, others)).toBe('asked, sent')
  expect(await attempt(then, others)).toBe('sent')
})

// Ids are compared whole, so 5 doesn't match 55. A refusal is a clear answer, and banning the same
// user twice changes nothing more, so neither leads to a question.
test.each([
  ['another key', 'kami_batch_edit', { aid: 6, ids: '5' }, 'lost', { aid: 6, ids: '55' }],
  ["another reseller's keys", 'app_agent_kami_batch', { aid: 7, agent_uid: 1 }, 'lost', { aid: 7, agent_uid: 2 }],
  ["another application's interface", 'jk_add', { appid: 1, proid: 2 }, 'lost', { appid: 3, proid: 2 }],
  ['what was refused', 'uppower', {}, 'refused', {}],
  ['what never left the phone', 'uppower', {}, 'offline', {}],
  [
    'a second ban',
    'appuser_batch',
    { action: 'deactivate', uids: '[1]' },
    'lost',
    { action: 'deactivate', uids: '[1]' },
  ],
] as const)('asks nothing about %s', async (_what, act, fields, answer, then) => {
  await attempt(act, fields, answer)
  expect(await attempt(act, then)).toBe('sent')
})

test('the question comes until the user decides to repeat it, and only to its own account', async () => {
  const outdated = vi.fn()
  const stop = on('figures-outdated', outdated)
  await attempt('uppower', {}, 'error page')
  // The doubt belongs to account 1, so account 2 is not asked. Back on account 1, declining holds
  // the request and leaves the doubt in place, which is why the question comes twice before the
  // user agrees.
  storage.set('user_uid', 2)
  expect(await attempt('uppower', {})).toBe('sent')
  // The service may send it as a text.
  storage.set('user_uid', '1' as never)
  expect(await attempt('uppower', {}, 'ok', { repeats: false })).toBe('asked, held')
  expect(await attempt('uppower', {}, 'ok', { repeats: false })).toBe('asked, held')
  expect(outdated).toHaveBeenCalledTimes(2)
  expect(await attempt('uppower', {})).toBe('asked, sent')
  expect(await attempt('uppower', {})).toBe('sent')
  // Without this the listener would go on counting during the later tests.
  stop()
})

test('who repeats it for one of several has decided for that one alone', async () => {
  // The lost batch covers 1 and 2. Repeating it for 2 settles that one, while 1 is still open and
  // asked about.
  await attempt('jk_batch_xf', { ids: '[1,2]' }, 'lost')
  expect(await attempt('jk_xf', { id: 2 })).toBe('asked, sent')
  expect(await attempt('jk_xf', { id: 2 })).toBe('sent')
  expect(await attempt('jk_xf', { id: 1 })).toBe('asked, sent')
})

// Agreeing once for key 5 also silences the question for key 6, but the operation on all keys
// keeps its own doubt until it is repeated itself.
test('who repeats it for one key is still asked about all of them, and not again about single ones', async () => {
  const all = { aid: 7, export_appid: 1, amount: 3 }
  await attempt('kami_batch_edit', all, 'lost')
  expect(await attempt('kami_batch_edit', { aid: 6, ids: '5' })).toBe('asked, sent')
  expect(await attempt('kami_batch_edit', { aid: 6, ids: '6' })).toBe('sent')
  expect(await attempt('kami_batch_edit', all, 'ok', { repeats: false })).toBe('asked, held')
  expect(await attempt('kami_batch_edit', all)).toBe('asked, sent')
  expect(await attempt('kami_batch_edit', all)).toBe('sent')
})

test('no password is stored with what got no reply', async () => {
  await attempt('app_agent_add', { user: 'lin', pwd: 'hunter22' }, 'lost')
  // The first lookahead demands the account name, which proves that the request was stored at all;
  // the second rules out the password.
  expect(JSON.stringify(storage.get('unanswered_requests'))).toMatch(/^(?=.*lin)(?!.*hunter22)/)
})

test.each([
  ['the very same is not repeated', '2', 0],
  ['another amount is meant', '5', 1],
])('what is under way counts as unanswered; once it has succeeded, %s', async (_what, rmb, sent) => {
  let answer = (_outcome: 'ok' | 'lost') => {}
  // A promise runs its executor at once, so `answer` is the real resolver before the operation
  // starts.
  const first = attempt('farm_buy_coin', { rmb: '2' }, new Promise(resolve => (answer = resolve)))
  // Lets the first operation get under way before the second one is compared with it.
  await pause(0)
  const send = vi.fn(async () => ANSWERS.ok)
  // The first operation succeeds while the question is still open. With the same amount of 2 the
  // repeat is then dropped although the user agreed; with 5 it is a purchase of its own and goes
  // out.
  confirm.mockImplementation(async () => {
    answer('ok')
    await first
    return true
  })
  await attemptCarefully(send as never, 'farm_buy_coin', { rmb } as never)
  expect([confirm.mock.calls.length, send.mock.calls.length]).toEqual([1, sent])
})

test('the doubt outlives a cleared cache, and ends with all data or after a day', async () => {
  await attempt('uppower', {}, 'lost')
  await clearStorage(['user_uid'])
  // This attempt is lost as well and leaves a new doubt, so the missing question further down is
  // due to the clearing alone.
  expect(await attempt('uppower', {}, 'lost')).toBe('asked, sent')
  await clearAllData()
  storage.set('user_uid', 1)
  expect(await attempt('uppower', {}, 'lost')).toBe('sent')
  // 25 hours is just past the day for which a doubt is kept.
  vi.useFakeTimers({ now: Date.now() + 25 * 60 * 60 * 1000 })
  expect(await attempt('uppower', {})).toBe('sent')
  vi.useRealTimers()
})
