import { beforeEach, expect, test, vi } from 'vitest'
import type { AdminGiftReceipt, TransferReceipt } from '@/api/system/notices'
import { storage } from '@/platform/storage'

/** What the service answers, and what it was asked. */
const service = vi.hoisted(() => ({
  answers: {} as Record<string, unknown>,
  asked: [] as { act: string; fields: Record<string, unknown> }[],
}))
vi.mock('@/api/request', async original => ({
  ...(await original()),
  async callApiOrNull(act: string, fields: Record<string, unknown>) {
    service.asked.push({ act, fields })
    const data = await service.answers[act]
    return data ? { code: 0, msg: '', data } : null
  },
}))
vi.mock('@/platform/haptics', () => ({ vibrate: () => {} }))
vi.mock('@/platform/pages', async original => ({
  ...(await original<object>()),
  topPage: () => ({ route: 'pages/mine/mine' }),
}))

const asked = (act: string) => service.asked.filter(request => request.act === act).map(({ fields }) => fields)

function signIn(uid: number) {
  storage.set('user_token', `token of ${uid}`)
  storage.set('user_uid', uid)
  storage.remove('manual_logout')
}

const receipts = (...ids: number[]): TransferReceipt[] => ids.map(id => ({ id, amount: '8.00' }))
const answerTransfers = (uid: number, latest_id: number, ...ids: number[]) =>
  (service.answers.app_transfer_receipts = { uid, latest_id, list: receipts(...ids) })

/** Starts the app anew with what the phone has stored. `screen` tells what shows now: the receipt's id, and how many wait behind it. */
async function startApp() {
  vi.clearAllTimers()
  vi.resetModules()
  const { emit, on } = await import('@/platform/events')
  const notices = await import('@/utils/notices')
  const { handleForcedLogout } = await import('@/utils/account/forced-logout')
  const screen = { transfer: '', gift: '' }
  let transfer: TransferReceipt | undefined
  let gift: AdminGiftReceipt | undefined
  const place = (id: unknown, waiting: number) => (waiting ? `${id} +${waiting}` : `${id}`)
  on(
    'transfer-receipt-show',
    ({ item, pendingCount }) => ([transfer, screen.transfer] = [item, place(item.id, pendingCount)]),
  )
  on('transfer-receipt-hide', () => (screen.transfer = ''))
  on(
    'admin-gift-receipt-show',
    ({ item, pendingCount }) => ([gift, screen.gift] = [item, place(item.receive_id, pendingCount)]),
  )
  on('admin-gift-receipt-hide', () => (screen.gift = ''))
  notices.startNotices()
  await pass(0)
  return {
    ...notices,
    handleForcedLogout,
    emit,
    screen,
    async closeTransfer() {
      screen.transfer = ''
      if (transfer) emit('transfer-receipt-closed', { action: 'dismiss', item: transfer })
    },
    async closeGift(changes: Partial<AdminGiftReceipt> = {}) {
      screen.gift = ''
      if (gift) emit('admin-gift-receipt-closed', { action: 'later', item: { ...gift, ...changes } })
    },
    async allow(value: boolean) {
      storage.set('setting_notification', `${value}`)
      emit('app-setting-changed', { source: 'settings', setting: 'notification', value })
      await pass(0)
    },
  }
}

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)

const realStorage = localStorage

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  service.answers = {}
  service.asked.length = 0
  signIn(1)
})

test('receipts show one after another, and none twice', async () => {
  answerTransfers(1, 3, 1, 2, 3)
  const app = await startApp()
  expect(app.screen.transfer).toBe('1 +2')
  answerTransfers(1, 4, 1, 3, 4)
  await pass(5000)
  expect(app.screen.transfer).toBe('1 +3')
  for (const next of ['2 +2', '3 +1', '4', '']) {
    await app.closeTransfer()
    expect(app.screen.transfer).toBe('')
    await pass(600)
    expect(app.screen.transfer).toBe(next)
  }
  await pass(20_000)
  expect(app.screen.transfer).toBe('')
  expect(asked('app_transfer_receipts').at(-1)).toEqual({ known_uid: 1, after_id: 4 })
})

test('an account is known from its first reply on, also before its first receipt', async () => {
  answerTransfers(1, 0)
  await startApp()
  await pass(5000)
  await startApp()
  expect(asked('app_transfer_receipts')).toEqual([0, 1, 1].map(known_uid => ({ known_uid, after_id: 0 })))
})

test("what waits survives the end of the app at any moment; what was closed doesn't come back", async () => {
  answerTransfers(1, 3, 1, 2, 3)
  const first = await startApp()
  await first.closeTransfer()
  service.answers = {}
  const second = await startApp()
  expect(second.screen.transfer).toBe('2 +1')
  expect((await startApp()).screen.transfer).toBe('2 +1')
})

test("a receipt that can't be stored is asked for again", async () => {
  answerTransfers(1, 1, 1)
  vi.stubGlobal('localStorage', { getItem: (key: string) => realStorage.getItem(key) })
  const app = await startApp()
  expect(app.screen.transfer).toBe('1')
  vi.unstubAllGlobals()
  await pass(5000)
  await pass(5000)
  expect(asked('app_transfer_receipts').map(({ after_id }) => after_id)).toEqual([0, 0, 1])
})

test("two accounts on one phone never see each other's receipts", async () => {
  answerTransfers(1, 2, 1, 2)
  service.answers.app_admin_gift_receipts = [{ receive_id: 'a' }]
  const app = await startApp()
  expect(app.screen).toEqual({ transfer: '1 +1', gift: 'a' })

  // An answer for the first account that comes after the change counts for nobody.
  let answer: (data: unknown) => void = () => {}
  service.answers = { app_transfer_receipts: new Promise(resolve => (answer = resolve)) }
  await pass(5000)
  signIn(2)
  service.answers = {}
  answer({ uid: 1, latest_id: 9, list: receipts(9) })
  await pass(5000)
  expect(app.screen).toEqual({ transfer: '', gift: '' })

  answerTransfers(2, 5, 5)
  await pass(5000)
  expect(app.screen.transfer).toBe('5')
  service.answers = {}
  signIn(1)
  await pass(5000)
  expect(app.screen).toEqual({ transfer: '1 +1', gift: 'a' })
  // He hears of what came while the other one was here.
  expect(asked('app_transfer_receipts').at(-1)).toEqual({ known_uid: 1, after_id: 2 })
})

test('switching notices off takes everything back, and on again shows it at once; gifts are still taken in', async () => {
  answerTransfers(1, 2, 1, 2)
  service.answers.app_admin_gift_receipts = { list: [{ receive_id: 'a' }] }
  const app = await startApp()
  await app.allow(false)
  expect(app.screen).toEqual({ transfer: '', gift: '' })
  service.asked.length = 0
  service.answers.app_admin_gift_receipts = [{ receive_id: 'b' }]
  await pass(60_000)
  expect([...new Set(service.asked.map(({ act }) => act))]).toEqual([
    'app_admin_gift_receipts',
    'app_admin_gift_receipts_ack',
  ])
  await app.allow(true)
  expect(app.screen).toEqual({ transfer: '1 +1', gift: 'a +1' })
  expect(asked('app_transfer_receipts')).toHaveLength(1)
})

test('nothing of an account is asked while nobody is signed in, nothing at all in the background, nothing twice at a time', async () => {
  storage.set('manual_logout', '1')
  const app = await startApp()
  await pass(60_000)
  expect([...new Set(service.asked.map(({ act }) => act))]).toEqual(['app_sponsor_broadcast'])
  signIn(1)
  service.answers.app_transfer_receipts = new Promise(() => {})
  await pass(20_000)
  expect(asked('app_transfer_receipts')).toHaveLength(1)
  app.stopNotices()
  const before = service.asked.length
  await pass(60_000)
  expect(service.asked).toHaveLength(before)
})

test('a gift is acknowledged once it is safe, shown once, and kept as it was signed', async () => {
  service.answers.app_admin_gift_receipts = [{ receive_id: 'a' }, { id: 7 }, { receive_id: 'a' }, { name: '没有编号' }]
  const first = await startApp()
  expect(asked('app_admin_gift_receipts_ack')).toEqual([{ receive_ids: '["a","7"]' }])
  expect(first.screen.gift).toBe('a +1')
  await first.closeGift({ signed: 1 })
  // The acknowledgement was lost, and the app was closed.
  const second = await startApp()
  expect(second.screen.gift).toBe('undefined')
  await second.closeGift()
  await pass(20_000)
  expect(second.screen.gift).toBe('')
  expect(storage.get('admin_gift_receipts_1')?.records[0]).toEqual({ receive_id: 'a', signed: 1 })
})

test('when the service ends the sign-in, nothing of the account stays on the screen', async () => {
  answerTransfers(1, 1, 1)
  service.answers.app_admin_gift_receipts = [{ receive_id: 'a' }]
  storage.set('last_login_email', 'a@norv.test')
  storage.set('user_token_a@norv.test', 'token of 1')
  storage.set('user_token_b@norv.test', 'token of 2')
  const app = await startApp()
  app.handleForcedLogout()
  expect(app.screen).toEqual({ transfer: '', gift: '' })
  expect(storage.keys().sort()).toEqual([
    'last_login_email',
    'manual_logout',
    'transfer_receipt_last_id_1',
    'transfer_receipt_pending_1',
    'transfer_receipt_uid_1',
    'user_token_b@norv.test',
  ])
})

test('whoever signs out takes his notices off the screen at once', async () => {
  answerTransfers(1, 1, 1)
  service.answers.app_admin_gift_receipts = [{ receive_id: 'a' }]
  const app = await startApp()
  expect(app.screen).toEqual({ transfer: '1', gift: 'a' })
  app.leaveNotices(() => storage.set('manual_logout', '1'))
  expect(app.screen).toEqual({ transfer: '', gift: '' })
})

test('only sponsorships that come after the first question show', async () => {
  const shown: number[] = []
  const sponsor = (latest_id: number, ...ids: number[]) =>
    (service.answers.app_sponsor_broadcast = { latest_id, list: ids.map(id => ({ id })) })
  sponsor(40, 40)
  await startApp()
  const { on } = await import('@/platform/events')
  on('sponsor-broadcast-show', ({ id }) => shown.push(id))
  sponsor(42, 40, 41, 42)
  await pass(16_000)
  expect(shown).toEqual([41, 42])
  expect(asked('app_sponsor_broadcast').map(({ since_id, limit }) => [since_id, limit])).toEqual([
    [0, 1],
    [40, 5],
    [42, 5],
  ])
})

test.each([
  { list: { 0: { id: 5 } }, after: 0, shown: '' },
  { list: undefined, after: 5, shown: '' },
  { list: [null, 'x', { id: 5 }], after: 5, shown: '5' },
])('after the receipts $list the next question starts at $after', async ({ list, after, shown }) => {
  service.answers.app_transfer_receipts = { uid: 1, latest_id: 5, list }
  const app = await startApp()
  await pass(5000)
  expect([asked('app_transfer_receipts').at(-1)?.after_id, app.screen.transfer]).toEqual([after, shown])
})

test('odd values, stored or sent, hold up no other notice', async () => {
  localStorage.setItem('transfer_receipt_pending_1', '[null, {"id": 3}]')
  localStorage.setItem('admin_gift_receipts_1', '{"queue": {}, "records": [null]}')
  storage.set('sponsor_broadcast_last_id', 1)
  service.answers.app_admin_gift_receipts = [null, { receive_id: 'a' }]
  const app = await startApp()
  expect(app.screen).toEqual({ transfer: '3', gift: 'a' })
  const remarks: unknown[] = []
  const { on } = await import('@/platform/events')
  on('sponsor-broadcast-show', ({ remark }) => remarks.push(remark))
  service.answers.app_sponsor_broadcast = {
    latest_id: 3,
    list: [null, { id: 2, remark: 666 }, { id: '3', remark: {} }],
  }
  await pass(8000)
  expect(remarks).toEqual(['666', ''])
})

test('a receipt leaves the screen the moment another account signs in', async () => {
  signIn(1)
  answerTransfers(1, 7, 7)
  const app = await startApp()
  expect(app.screen.transfer).toBe('7')
  signIn(2)
  app.emit('account-changed')
  expect(app.screen.transfer).toBe('')
})
