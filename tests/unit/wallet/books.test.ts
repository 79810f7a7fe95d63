// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest'
import { createService } from '~service/index'
import { entriesOf } from '~service/wallet'
import { personOf } from '~service/wallet/people'

// Runs after a failed test too, so a faked date cannot leak into the next one.
afterEach(() => vi.useRealTimers())

/**
 * Builds a new service with its own world for each test, so transfers made in one leave no trace
 * in another. The accounts returned are read directly for balances, while actions go through real
 * requests with a token for each person.
 */
function setUp() {
  const service = createService()
  const [demo, second] = [personOf(service.world, 10086), personOf(service.world, 10087)]
  const as =
    (token: string) =>
    async (act: string, fields = {}) =>
      (
        await service.fetch(
          new Request(`http://service/app/api/index.php?${new URLSearchParams({ act, token, ...fields })}`),
        )
      ).json()
  const [byDemo, bySecond] = [as(service.world.signIn(demo)), as(service.world.signIn(second))]
  const send = async (request_id: string, delay_minutes: number) =>
    (
      await byDemo('app_transfer_submit', {
        receiver_uid: 10087,
        receiver_username: 'second',
        balance_type: 'rmb',
        amount: '10.10',
        delay_minutes,
        request_id,
      })
    ).data

  /** Going through all entries, no balance is ever below nothing, and both end where they stand. */
  function audit() {
    for (const account of [demo, second]) {
      const sums = { rmb: 0, rmb_tc: 0 }
      // The entries come newest first; they are replayed from the oldest, since the check for a
      // negative balance holds at each step and not just at the end.
      for (const { amount, withdrawable } of entriesOf(service.world, account).toReversed()) {
        // An entry's amount covers both balances, and `withdrawable` is the share of it that
        // belongs to `rmb_tc`.
        sums.rmb += amount - withdrawable
        sums.rmb_tc += withdrawable
        expect(Math.min(sums.rmb, sums.rmb_tc)).toBeGreaterThanOrEqual(0)
      }
      expect(account).toMatchObject(sums)
    }
  }
  return { demo, second, byDemo, bySecond, send, audit }
}

test('entries, totals and past balances agree', async () => {
  const { byDemo, audit } = setUp()
  audit()
  const { data } = await byDemo('record_list', { page: 1, pagesize: 1000, month: '', type: 'all' })
  expect((data.filter_income - data.filter_outcome).toFixed(2)).toBe('1286.50')
  expect((await byDemo('app_wallet_balance_history', { at_time: '2001-01-01 00:00:00' })).data).toEqual({
    rmb: '0.00',
    rmb_tc: '0.00',
    available_balance: '0.00',
    has_snapshot: 0,
  })
})

test('a delayed transfer goes once, arrives by itself, and can be sent back once', async () => {
  // Only Date is faked, so promises and real timers run on. The transfer therefore arrives because
  // a later request sees the new time, not because a timer fires.
  vi.useFakeTimers({ toFake: ['Date'] })
  const { demo, second, byDemo, bySecond, send, audit } = setUp()
  const first = await send('a', 10)
  // The same request id returns the first answer even with another delay, and nothing is taken
  // twice.
  expect(await send('a', 0)).toEqual(first)
  // The sender has paid 1010 fen at once, 28650 - 1010 = 27640, while the receiver still has the
  // old 1280.
  expect([demo.rmb, second.rmb]).toEqual([27_640, 1280])
  expect((await bySecond('app_transfer_cancel', first)).code).toBe(1)

  vi.advanceTimersByTime(600_000)
  expect((await bySecond('app_transfer_receipts')).data.list).toMatchObject([
    { transfer_no: first.transfer_no, amount: '10.10', sender_uid: 10086 },
  ])
  // After arrival the sender can no longer cancel; from here on only the receiver can send the
  // money back.
  expect((await byDemo('app_transfer_cancel', first)).code).toBe(1)
  expect(second.rmb).toBe(2290)
  // The first try succeeds with code 0 and the second is refused with code 1, so the money returns
  // once.
  for (const code of [0, 1]) expect((await bySecond('app_transfer_reject', first)).code).toBe(code)

  const withdrawn = await send('b', 10)
  for (const code of [0, 1]) expect((await byDemo('app_transfer_cancel', withdrawn)).code).toBe(code)
  vi.advanceTimersByTime(600_000)
  // This request comes after the delay has passed and gives the service its chance to deliver. The
  // cancelled transfer must not arrive, so both balances are back at their start.
  await bySecond('app_wallet_balance')
  expect([demo.rmb, second.rmb]).toEqual([28_650, 1280])
  audit()
})
