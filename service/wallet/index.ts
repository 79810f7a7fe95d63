/*
 * Answers the wallet's requests on balances, entries and recharges, and merges in the transfer and
 * sponsorship handlers. The history is `pastEntries` followed by the live `books`; `entriesOf`
 * numbers the joined list before it filters by account, so an entry keeps its id as `books` grows.
 * Past balances are computed by undoing later entries, which works because money moves through
 * `earn` and `pay`. An online recharge creates an order, and the money arrives when that order's
 * `deliver` runs.
 */
import { writeYuan, type Fen } from '../../src/api/money'
import type { SponsorOperations } from '../../src/api/wallet/sponsor'
import { readServiceTime, serviceDay, writeServiceTime } from '../../src/api/time'
import type { TransferOperations } from '../../src/api/wallet/transfers'
import type { WalletOperations } from '../../src/api/wallet/wallet'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { store, type Account, type World } from '../world'
import { amountOf, balancesOf } from './balances'
import { books, earn, type Entry } from './books'
import { pastEntries } from './demo'
import { CHANNELS, createOrder, describeOrder, orderOf } from './orders'
import { sponsor } from './sponsorships'
import { transfers } from './transfers'

const LEAST = 100
const MOST = 500_000
/**
 * In ascending order, which `findLast` in `app_recharge_create` needs to pick the highest
 * threshold reached: 25_000 fen earn a bonus of 1500, not 500 + 1500.
 */
const REBATES = [
  { threshold: 10_000, bonus: 500 },
  { threshold: 20_000, bonus: 1500 },
  { threshold: 50_000, bonus: 5000 },
]

/** Recharge cards that nobody has redeemed yet. */
const cards = store(
  () =>
    new Map<string, Fen>([
      ['NORV-DEMO-10', 1000],
      ['NORV-DEMO-50', 5000],
      ['NORV-DEMO-100', 10_000],
    ]),
)

/** All that ever moved his balances, newest first. */
export const entriesOf = (world: World, { uid }: Account): Entry[] =>
  [...pastEntries(world), ...books(world)]
    .map((entry, index) => ({ ...entry, id: index + 1 }))
    .filter(entry => entry.uid === uid)
    .toReversed()

const sum = (amounts: Fen[]) => amounts.reduce((total, amount) => total + amount, 0)
/**
 * Split by sign: for 500 and -300, the income counts 500 + 0 and the outcome 0 + 300, so both
 * totals are written without a minus.
 */
const income = (entries: Entry[]) => writeYuan(sum(entries.map(({ amount }) => Math.max(0, amount))))
const outcome = (entries: Entry[]) => writeYuan(sum(entries.map(({ amount }) => Math.max(0, -amount))))
const walletOf = (balances: Pick<Account, 'rmb' | 'rmb_tc'>) => ({
  ...balancesOf(balances),
  available_balance: writeYuan(balances.rmb + balances.rmb_tc),
})

export const wallet: Area<WalletOperations & TransferOperations & SponsorOperations> = world => ({
  ...transfers(world),
  ...sponsor(world),

  app_wallet_balance: (_, { account }) => ok(walletOf(account)),

  app_wallet_balance_history({ at_time }, { account }) {
    const moment = readServiceTime(at_time) ?? refuse('时间不正确')
    const entries = entriesOf(world, account)
    const since = entries.filter(({ time }) => time > moment)
    const withdrawable = sum(since.map(entry => entry.withdrawable))
    // `amount` covers both balances, so the withdrawable part is taken out to get the change of
    // `rmb`. With 1000 to `rmb` and -300 from `rmb_tc` since then, the sum is 700, and 700 -
    // (-300) gives 1000 to undo.
    const rmb = account.rmb - (sum(since.map(({ amount }) => amount)) - withdrawable)
    return ok({
      ...walletOf({ rmb, rmb_tc: account.rmb_tc - withdrawable }),
      has_snapshot: Number(since.length < entries.length),
    })
  },

  record_list({ page, pagesize, month = '', type }, { account }) {
    const entries = entriesOf(world, account)
    const today = entries.filter(({ time }) => serviceDay(time) === serviceDay())
    // The type is compared with its opposite, so a missing type keeps both kinds, and a missing
    // month matches any day. The filter totals below cover this whole selection rather than one
    // page, while today's ignore the filters.
    const chosen = entries.filter(
      ({ time, amount }) => serviceDay(time).startsWith(month) && type !== (amount > 0 ? 'outcome' : 'income'),
    )
    return ok({
      list: pageOf(chosen, { page, limit: pagesize }).list.map(({ id, action, amount, bz, time }) => ({
        id,
        action,
        bz,
        point: writeYuan(amount),
        addtime: writeServiceTime(time),
      })),
      income_today: income(today),
      outcome_today: outcome(today),
      filter_income: income(chosen),
      filter_outcome: outcome(chosen),
    })
  },

  app_recharge_config: (_, { account }) =>
    ok({
      current_balance: writeYuan(account.rmb),
      min_amount: writeYuan(LEAST),
      max_amount: writeYuan(MOST),
      enabled_methods: Object.keys(CHANNELS),
      rebate_enabled: 1,
      rebate_rules: REBATES.map(({ threshold, bonus }) => ({
        threshold: writeYuan(threshold),
        bonus: writeYuan(bonus),
      })),
      recharge_card_enabled: 1,
    }),

  app_recharge_create({ amount: sent, pay_type }, { account }) {
    const amount = amountOf(sent, LEAST, MOST)
    // Runs when the order is paid. Below the lowest threshold the bonus is 0, which leaves no
    // entry in the books.
    function deliver() {
      earn(world, account, amount, { action: '充值', bz: `${CHANNELS[pay_type]}充值` })
      earn(world, account, REBATES.findLast(({ threshold }) => amount >= threshold)?.bonus ?? 0, {
        action: '赠送',
        bz: '充值返利',
      })
    }
    return ok(describeOrder(createOrder(world, { buyer: account, subject: '在线充值', amount, pay_type, deliver })))
  },

  app_recharge_status: ({ trade_no }, { account }) =>
    ok({ ...describeOrder(orderOf(world, account, '在线充值', trade_no)), current_balance: writeYuan(account.rmb) }),

  app_recharge_card({ card_code }, { account }) {
    const amount = cards(world).get(card_code) ?? refuse('充值卡不存在或已被使用')
    // Removed as it is redeemed, so a second try with the same code finds nothing and is refused.
    cards(world).delete(card_code)
    earn(world, account, amount, { action: '加款', bz: '兑换充值卡' })
    return ok({ current_balance: writeYuan(account.rmb) }, `兑换成功，已到账 ${writeYuan(amount)} 元`)
  },
})
