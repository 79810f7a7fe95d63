/*
 * Covers how a reseller's amounts, settings and sign-in are read, and what clearing the stored
 * data leaves behind. The reading tests compare input with output. The session and clearing tests
 * work on storage, which is emptied before each test, and on the map kept, which takes the place
 * of the database.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { readAgentGlobalConfig, readPermission } from '@/api/resellers/resellers'
import { configTrouble, trimConfig } from '@/pages/agent-list/config-rules'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { account } from '@/utils/account/account'
import { clearAgentSession, getAgentProfile, hasAgentToken, saveAgentSession } from '@/utils/agent/session'
import { clearAllData, clearStorage } from '@/utils/app/clear-storage'
import { darkMode, setThemeChoice } from '@/utils/look/theme'
import { typedAmount, typedCount } from '@/utils/text/typed-number'
import { kept } from '../database'

vi.mock('@/platform/database', () => import('../database'))

beforeEach(() => storage.clear())

// One yuan is 100 fen, so '10.50' gives 1050 but no count, as it isn't whole. The unit 元 is
// dropped, while separators, exponents, a minus sign and parts of a fen are refused rather than
// rounded.
test.each([
  ['10.50', 1050, undefined],
  [' 12元', 1200, 12],
  ['0', 0, 0],
  ['1,000', undefined, undefined],
  ['1 000', undefined, undefined],
  ['1e3', undefined, undefined],
  ['1.2.3', undefined, undefined],
  ['0.001', undefined, undefined],
  ['-2', undefined, undefined],
  ['', undefined, undefined],
])('"%s" is %s fen and the count %s', (text, fen, count) => {
  expect([typedAmount(text), typedCount(text)]).toEqual([fen, count])
})

test('a limit to applications is read piece by piece', () => {
  // 'x' and the empty piece are dropped, and the second 3 is left out.
  expect(readPermission('3, 5,x,,3')).toEqual([3, 5])
})

// A missing agent_recharge_open means 1, but one sent as null or '' means 0. A price of 0 becomes
// '0', which stays different from '' for none.
test.each([
  [{}, { mi_state: 0, agent_recharge_open: 1, byprice: '' }],
  [
    { mi_state: true, agent_recharge_open: null, byprice: 0 },
    { mi_state: 1, agent_recharge_open: 0, byprice: '0' },
  ],
  [
    { mi_state: 2, agent_recharge_open: '', byprice: 10.5 },
    { mi_state: 0, agent_recharge_open: 0, byprice: '10.5' },
  ],
])('the settings %j', (given, read) => {
  expect(readAgentGlobalConfig(given)).toMatchObject(read)
})

// With mi_state 1, the blank zsprice is reported before the 'x'. Without it prices may stay blank,
// but '10.' is still refused.
test.each([
  [
    { mi_state: 1, byprice: '007', hjprice: ' 10.5 ', zsprice: '0', qqurl: 'HTTPS://a', communication: '  ' },
    undefined,
  ],
  [{ mi_state: 1, byprice: '1', hjprice: 'x', zsprice: ' ' }, '开启自助升级时，请填写全部价格'],
  [{ byprice: '10.' }, '价格必须是合法非负数字'],
  [{ qqurl: 'a.test', communication: 'b.test' }, '客服QQ链接需以 http 或 https 开头'],
])('saving %j: %s', (given, trouble) => {
  expect(configTrouble(trimConfig(readAgentGlobalConfig(given)))).toBe(trouble)
})

test('an empty reply replaces the profile and leaves the sign-in as it was', () => {
  expect(getAgentProfile()).toBeNull()
  clearAgentSession()
  saveAgentSession({ token: 't', uid: 7, user: 'agent', kmrmb: '5.00' })
  expect([storage.get('agent_name'), storage.get('agent_manual_logout')]).toEqual(['agent', undefined])
  // This reply has no token and a uid of 0, so the stored token, uid 7 and user stay, while the
  // profile falls back to its empty values.
  saveAgentSession({ uid: 0 })
  expect([hasAgentToken(), storage.get('agent_uid'), storage.get('agent_user')]).toEqual([true, 7, 'agent'])
  expect(getAgentProfile()).toMatchObject({ uid: '', name: '', kmrmb: '0' })
})

test('clearing the storage also clears what the running app has made of it', async () => {
  let heard = 0
  on('storage-cleared', () => heard++)
  storage.set('user_token', 't')
  account.isLogin = true
  setThemeChoice('dark')
  // The first conversation list has something unsaved and survives clearStorage; the second has
  // nothing and goes. clearAllData takes both.
  kept.set('ai_conversations_uid_7', [{ unsaved: ['a'] }]).set('ai_conversations_uid_8', [{ unsaved: [] }])

  await clearStorage(['user_token', 'theme_manual'])
  expect([account.isLogin, darkMode.value, [...kept.keys()]]).toEqual([true, true, ['ai_conversations_uid_7']])
  await clearAllData()
  expect([account.isLogin, darkMode.value, storage.keys(), kept.size]).toEqual([false, false, [], 0])
  expect(heard).toBe(2)
})

test("the reseller's clearing signs the developer out, but his gifts and unanswered transfers wait for him", async () => {
  storage.set('user_token', 't')
  storage.set('user_uid', 7)
  storage.set('admin_gift_receipts_7', { queue: [], records: [] })
  storage.set('transfer_request_ids', {})
  // The gift and transfer records aren't named here, yet they stay, even with nothing in them.
  await clearStorage(['agent_token'])
  expect(storage.keys().sort()).toEqual(['admin_gift_receipts_7', 'transfer_request_ids'])
})
