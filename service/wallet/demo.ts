/*
 * Builds a made-up wallet history that ends at the balances the demo accounts start with. The
 * tables of transfers and sponsorships become dated records in `past`, which the ledger and the
 * sponsorships copy as their starting state. `movesOfDemo` turns those records, plus random
 * everyday moves, into signed changes of one balance. `pastEntries` walks them from newest to
 * oldest to find what the account must have opened with. Both stores are built once per world and
 * share one `now`, so their times agree.
 */
import type { BalanceType, Fen } from '../../src/api/money'
import { DAY_MS } from '../../src/api/time'
import { demoAccounts } from '../accounts/demo'
import { seeded, store, type World } from '../world'
import type { Entry } from './books'
import type { Transfer } from './ledger'
import { personOf } from './people'
import { serial } from './serial'
import type { Sponsorship } from './sponsorships'

const DEMO = 10086

/** Days ago, the other party, fen (negative when the demo account sent it), and the outcome. */
const TRANSFERS: [number, number, Fen, Transfer['state']?][] = [
  [0.08, 23107, -12_000, 'pending'],
  [1.2, 20418, 8800],
  [2.4, 18865, -5000],
  [4.1, 15592, -20_000, 'withdrawn'],
  [6.3, 23107, 16_800],
  [9.2, 26740, 660, 'rejected'],
  [13.1, 20418, -6600],
  [19.3, 21356, 12_000],
  [26.2, 15592, -3000],
  [35.4, 18865, 5200],
  [48.1, 23107, -15_000],
  [63.2, 20418, 9900],
  [81.3, 26740, -1880],
  [104.1, 21356, -8000],
  [139.2, 15592, 10_000],
  [177.4, 18865, -4500],
  [226.1, 23107, 6000],
]

/** Days ago, who, fen, and his words. */
const SPONSORSHIPS: [number, number, Fen, string?][] = [
  [3.2, DEMO, 1800, '新版钱包很好看'],
  [41.1, DEMO, 6600, '用了一年，省心'],
  [122.3, DEMO, 6600],
  [260.2, DEMO, 600, '支持一下'],
  [2, 20418, 66_600],
  [55, 20418, 52_000],
  [190, 20418, 18_800],
  [8, 23107, 18_800],
  [96, 23107, 52_000],
  [21, 18865, 9900],
  [140, 18865, 18_800],
  [33, 21356, 12_800],
  [12, 15592, 6600],
  [5, 26740, 2000],
  [77, 26740, 600],
  [64, 24981, 990],
]

/** What a day may bring, from least to most fen. */
const EVERYDAY: [action: string, bz: string, BalanceType, Fen, Fen][] = [
  ['提成', '影音助手 Pro 卡密销售', 'rmb_tc', 1200, 6800],
  ['提成', '云剪辑大师 卡密销售', 'rmb_tc', 600, 4500],
  ['提成', '批量工具箱 卡密销售', 'rmb_tc', 300, 2400],
  ['邀请奖励', '好友完成注册', 'rmb', 500, 500],
  ['赠送', '平台活动奖励', 'rmb', 200, 800],
  ['充值', '支付宝充值', 'rmb', 5000, 5000],
  ['消费', '购买 AI币', 'rmb', -1000, -1000],
  ['消费', '购买卡密额度', 'rmb', -3000, -3000],
  ['消费', '网盘扩容', 'rmb', -1200, -1200],
  ['提现', '提现到支付宝', 'rmb_tc', -5000, -5000],
]

/** What happened before the service started. Its entries add up to the balances that the demo accounts start with. */
export const past = store(world => {
  const now = Date.now()
  const ago = (days: number) => Math.round(now - days * DAY_MS)
  const demo = personOf(world, DEMO)

  // The table is newest first and gets reversed, so `index` counts from the oldest: the row of
  // 226.1 days ago ends in 0001, and the 17 rows leave 0018 to the next transfer that the ledger
  // sends.
  const transfers = TRANSFERS.toReversed().map(([days, uid, amount, state = 'completed'], index): Transfer => {
    const other = personOf(world, uid)
    // 1440 minutes put the arrival of the pending row, sent 0.08 days ago, 0.92 days ahead, so it
    // is still on its way when the history is built.
    const delay = state === 'pending' || state === 'withdrawn' ? 1440 : 0
    return {
      transfer_no: serial('ZZ', index, ago(days)),
      from: amount < 0 ? demo : other,
      to: amount < 0 ? other : demo,
      amount: Math.abs(amount),
      type: amount < 0 && index % 2 ? 'rmb' : 'rmb_tc',
      delay,
      state,
      time: ago(days),
      arrival: ago(days) + delay * 60_000,
    }
  })
  const sponsorships = SPONSORSHIPS.toSorted(([a], [b]) => b - a).map(
    ([days, uid, amount, remark = ''], index): Sponsorship => ({
      sponsor_no: serial('SP', index, ago(days)),
      sponsor: personOf(world, uid),
      amount,
      remark,
      time: ago(days),
    }),
  )
  return { now, transfers, sponsorships }
})

interface Move {
  time: number
  action: string
  bz: string
  type: BalanceType
  amount: Fen
  optional?: boolean
}

function movesOfDemo(world: World): Move[] {
  const { now, transfers, sponsorships } = past(world)
  const moves: Move[] = []
  for (const { from, to, amount, type, time, state } of transfers) {
    const sent = from.uid === DEMO
    moves.push({
      time,
      type,
      amount: sent ? -amount : amount,
      action: sent ? '转账' : '收款',
      bz: sent ? `转给 ${to.name}` : `来自 ${from.name}`,
    })
    // Sending took the money away, so a withdrawal adds it back ten minutes later: -20_000, then
    // 20_000. A rejection undoes an income instead: 660, then -660. The signs rely on withdrawn
    // rows being outgoing and rejected ones incoming, as they are in TRANSFERS.
    if (state === 'withdrawn')
      moves.push({ time: time + 600_000, type, amount, action: '撤回', bz: `撤回转给 ${to.name} 的转账` })
    if (state === 'rejected')
      moves.push({ time: time + 60_000, type, amount: -amount, action: '拒收', bz: `退还给 ${from.name}` })
  }
  for (const { sponsor, amount, time } of sponsorships)
    if (sponsor.uid === DEMO) moves.push({ time, type: 'rmb', amount: -amount, action: '赞助', bz: '赞助平台' })

  // The seed and the order of draws are fixed, so a new row in EVERYDAY or another draw can change
  // the whole random history. The step grows with age: about 0.1 to 0.36 days at the start, 3 to
  // 10.7 days around day 100.
  const random = seeded(86)
  // The nearer the present, the more there is.
  for (let days = 0.02; days < 380; days += (0.15 + Math.sqrt(days) * 0.75) * (0.4 + random.next())) {
    const [action, bz, type, least, most] = random.pick(EVERYDAY)
    moves.push({
      time: Math.round(now - days * DAY_MS),
      action,
      bz,
      type,
      amount: Math.round(random.between(least, most) / 10) * 10,
      optional: true,
    })
  }
  return moves
}

/** Room for the transfers that came in before. */
const FLOOR = { rmb: 2000, rmb_tc: 45_000 }

/** Oldest first. Computed backwards from the balances, so that none ever goes negative. */
export const pastEntries = store(world =>
  demoAccounts().flatMap(({ uid, rmb, rmb_tc }): Omit<Entry, 'id'>[] => {
    const left = { rmb, rmb_tc }
    const moves = (uid === DEMO ? movesOfDemo(world) : [])
      .toSorted((a, b) => b.time - a.time)
      .filter(({ type, amount, optional }) => {
        // Going backwards, undoing an income lowers the balance. A random one is dropped if that
        // would go below the floor: with 2400 fen left in `rmb`, an income of 500 would leave
        // 1900, under 2000.
        if (optional && amount > 0 && left[type] - amount < FLOOR[type]) return false
        left[type] -= amount
        return true
      })
    // Ten days beyond the range of the random moves, so the opening entries stay the oldest. They
    // bring whatever is left, which makes an account's entries add up to its starting balance; for
    // accounts other than DEMO they are the whole history.
    const time = past(world).now - 390 * DAY_MS
    moves.push(
      { time, type: 'rmb_tc', amount: left.rmb_tc, action: '提成', bz: '卡密销售' },
      { time, type: 'rmb', amount: left.rmb, action: '充值', bz: '微信支付充值' },
    )
    return moves
      .filter(({ amount }) => amount)
      .toReversed()
      .map(({ time, action, bz, type, amount }) => ({
        uid,
        time,
        action,
        bz,
        amount,
        withdrawable: type === 'rmb_tc' ? amount : 0,
      }))
  }),
)
