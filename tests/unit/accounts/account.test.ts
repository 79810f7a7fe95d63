/*
 * Checks how replies about the signed-in user become the shown record, its cached copy and the
 * sign-in state. Requests are held back in `waiting` until a test answers them, which lets it
 * choose the order of replies and act in between. Each test starts the account modules anew on the
 * same `localStorage`, so a second start within a test stands for a restart of the app.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { readShownUserInfo, readUserInfo } from '@/api/account/accounts'

/**
 * `vi.mock` calls are moved above the imports, so what their factories use must be hoisted as
 * well.
 */
const { waiting, showToast } = vi.hoisted(() => ({ waiting: [] as ((reply: object) => void)[], showToast: vi.fn() }))
vi.mock('@/platform/http', async original => ({
  ...(await original<object>()),
  // The place in `waiting` is the order of sending: `waiting[0]` answers the oldest request,
  // whenever the test calls it.
  send: () => new Promise(resolve => waiting.push(reply => resolve({ status: 200, body: JSON.stringify(reply) }))),
}))
vi.mock('@/platform/dialogs', async original => ({ ...(await original<object>()), showToast }))
vi.mock('@/utils/app/stats', () => ({ reportStats: () => {} }))

const record = (data: object = {}) => ({ code: 0, data: { uid: 7, name: '新名', ...data } })

/**
 * After the reset the modules are evaluated again and read storage as at a launch. The three
 * imports belong to one start and share their state; the static imports above keep their own
 * copies.
 */
async function startApp() {
  vi.resetModules()
  return {
    ...(await import('@/utils/account/account')),
    ...(await import('@/utils/account/session')),
    ...(await import('@/utils/account/forced-logout')),
  }
}
type App = Awaited<ReturnType<typeof startApp>>

// A signed-in user 7 with a cached record. The name is stored as a number on purpose: it has to
// come back as the text "2026".
beforeEach(() => {
  localStorage.clear()
  waiting.length = 0
  showToast.mockClear()
  localStorage.setItem('user_token', '"T"')
  localStorage.setItem('user_uid', '7')
  localStorage.setItem('mine_user_cache', JSON.stringify({ userInfo: { uid: 7, name: 2026 }, stats: null }))
})

// Numbers become money with two decimals, so 0 gives "0.00", while the string "0" is kept and "x"
// falls back to "0.00". For flags 1 and "1" count as true but 2 doesn't, and a maximum length of 0
// gives the default of 20.
test.each([
  [
    { uid: '7', name: 8, qq: 0, email: {} },
    { uid: 7, display_uid: 7, name: '8', qq: '', email: '' },
  ],
  [
    { rmb: 0, rmb_tc: '0', ai_currency: 1.5, name_rmb: 'x' },
    { rmb: '0.00', rmb_tc: '0', ai_currency: '1.50', name_rmb: '0.00' },
  ],
  [
    { isqiandao: 2, display_name_max_len: 0, avatar_exts: [null, 'png'] },
    { isqiandao: false, display_name_max_len: 20, avatar_exts: ['png'] },
  ],
  [
    { isqiandao: '1', avatar_editable: '0' },
    { isqiandao: true, avatar_editable: 0, display_name_editable: 1, power_name: '普通用户' },
  ],
])('%j reads as %j', (given, read) => expect(readUserInfo(given)).toMatchObject(read))

// Three outcomes: a usable record replaces the name; a blocked account, a refused session or a
// forced logout empties it and signs out; any other failure keeps the cached name and the session.
// Code 0 without data belongs to the last group.
test.each([
  { reply: record(), good: true, name: '新名', signedIn: true },
  { reply: record({ name: '', display_name: '别名', user: 'demo' }), good: true, name: '别名', signedIn: true },
  { reply: record({ status: '0' }), good: false, name: '', signedIn: false },
  { reply: record({ status: 0 }), good: false, name: '', signedIn: false },
  { reply: record({ active: 1 }), good: false, name: '', signedIn: false },
  { reply: { code: -1 }, good: false, name: '', signedIn: false },
  { reply: { code: -401 }, good: false, name: '', signedIn: false },
  { reply: { code: 1, force_logout: 1 }, good: false, name: '', signedIn: false },
  { reply: { code: 1 }, good: false, name: '2026', signedIn: true },
  { reply: { code: 0 }, good: false, name: '2026', signedIn: true },
  { reply: {}, good: false, name: '2026', signedIn: true },
])('after $reply the name is $name', async ({ reply, good, name, signedIn }) => {
  const { account, loadUserInfo } = await startApp()
  const load = loadUserInfo({ quiet: true })
  waiting[0]?.(reply)
  expect([await load, account.userInfo.name, account.isLogin]).toEqual([good, name, signedIn])
  expect(showToast).not.toHaveBeenCalled()
})

test("a late answer doesn't replace a newer one, in this run or the next", async () => {
  const { account, loadUserInfo } = await startApp()
  const [older, newer] = [loadUserInfo(), loadUserInfo()]
  // The newer request is answered first. The older one still reports success, but its name must
  // reach neither the screen nor the cache that the next start reads.
  waiting[1]?.(record())
  await newer
  waiting[0]?.(record({ name: '旧名' }))
  expect([await older, account.userInfo.name, (await startApp()).account.userInfo.name]).toEqual([true, '新名', '新名'])
})

test.each([
  ['a sign-out', '', (app: App) => app.signOut()],
  ['a forced sign-out', '', (app: App) => app.handleForcedLogout()],
  [
    'another sign-in',
    '别人',
    (app: App) =>
      app.saveLoginResult({ token: 'U', uid: 8, name: '别人', user: '', email: '', qq: '', avatar: '' }, 'other'),
  ],
])('%s empties the record, and an answer on its way counts for nobody', async (_what, name, change) => {
  const app = await startApp()
  const load = app.loadUserInfo()
  // The account changes while the request is under way, so the reply for user 7 must be dropped.
  // Otherwise it would fill the emptied record again, or overwrite that of user 8.
  change(app)
  waiting[0]?.(record())
  expect([await load, app.account.userInfo, localStorage.getItem('mine_user_cache')]).toEqual([
    false,
    { ...readShownUserInfo({}), name },
    null,
  ])
})

test('a sign-out outlasts a restart even when storage is full', async () => {
  const app = await startApp()
  // Every write fails during the sign-out, so it can't depend on storing a flag in `localStorage`.
  // Writing works again before the restart, which then sees just what the sign-out left.
  const full = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  app.signOut()
  full.mockRestore()
  expect((await startApp()).isLogin()).toBe(false)
})

// Each row spoils one entry of the valid set from `beforeEach`: an empty token, a manual sign-out,
// a user other than the cached 7, or broken JSON. Any one of them is enough to ignore the cache.
test.each([
  ['user_token', '""'],
  ['manual_logout', '"1"'],
  ['user_uid', '8'],
  ['mine_user_cache', '{"broken'],
])('with %s %s nothing of the cache shows', async (key, value) => {
  localStorage.setItem(key, value)
  expect((await startApp()).account.userInfo.uid).toBe(0)
})
