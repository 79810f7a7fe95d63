/*
 * Takes sponsorships, ranks the sponsors and reports both to the client. Paid from a balance, a
 * sponsorship is charged and recorded at once; paid online, it waits in an order whose `deliver`
 * records it. `record` appends to a copy of the list in `past`, so the demo history keeps its own
 * rows, and then sends the notice. Rankings and summaries are computed afresh from the list
 * whenever they are asked for.
 */
import { writeYuan, type Fen } from '../../src/api/money'
import type { SponsorOperations } from '../../src/api/wallet/sponsor'
import { writeServiceTime } from '../../src/api/time'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { noticesOf } from '../notices'
import { store, type Account, type World } from '../world'
import { amountOf, BALANCE_OPTIONS, balancesOf, balanceTypeOf } from './balances'
import { pay } from './books'
import { past } from './demo'
import { CHANNELS, createOrder, describeOrder, orderOf } from './orders'
import { serial } from './serial'

export interface Sponsorship {
  sponsor_no: string
  sponsor: Account
  amount: Fen
  remark: string
  time: number
}

const LEAST = 100
const MOST = 500_000

/** Oldest first. */
export const sponsorships = store(world => [...past(world).sponsorships])

/** Who a row of any ranking is about; `index` counts from 0. */
export const rankOf = ({ uid, avatar, name, user }: Account, index: number) => ({
  uid,
  rank: index + 1,
  avatar,
  display_name: name,
  username: user,
})

export function sponsorRanking(world: World) {
  // Keyed by the account object, which relies on one object per account. For 20418 the demo rows
  // 18_800, 52_000 and 66_600 give a total of 137_400 and a count of 3.
  const sums = new Map<Account, { total: Fen; count: number }>()
  for (const { sponsor, amount } of sponsorships(world)) {
    const { total, count } = sums.get(sponsor) ?? { total: 0, count: 0 }
    sums.set(sponsor, { total: total + amount, count: count + 1 })
  }
  // The sort is stable, so equal totals keep the order in which the sponsors first appear, and
  // still get different ranks.
  return [...sums]
    .toSorted(([, a], [, b]) => b.total - a.total)
    .map(([sponsor, { total, count }], index) => ({
      ...rankOf(sponsor, index),
      total_amount: writeYuan(total),
      sponsor_count: count,
    }))
}

function summaryOf(world: World, account: Account, paging = {}) {
  const ranking = sponsorRanking(world)
  // Looked up in the full ranking, so someone beyond the 20 rows that are sent still learns his
  // rank; without a sponsorship it is 0.
  const his = ranking.find(({ uid }) => uid === account.uid)
  const { list, has_more } = pageOf(
    sponsorships(world)
      .filter(({ sponsor }) => sponsor === account)
      .toReversed(),
    paging,
  )
  return {
    my_total: his?.total_amount ?? '0.00',
    my_count: his?.sponsor_count ?? 0,
    my_rank: his?.rank ?? 0,
    min_amount: writeYuan(LEAST),
    max_amount: writeYuan(MOST),
    enabled_methods: Object.keys(CHANNELS),
    sponsor_balance_open: 1,
    balance_options: BALANCE_OPTIONS,
    ...balancesOf(account),
    ranking: ranking.slice(0, 20),
    has_more,
    records: list.map(({ sponsor_no, amount, remark, time }) => ({
      sponsor_no,
      remark,
      amount: writeYuan(amount),
      addtime: writeServiceTime(time),
    })),
  }
}

function record(world: World, sponsor: Account, amount: Fen, remark: string) {
  // The length before the push numbers the new row: after the 16 demo rows, the next ends in 0017.
  const all = sponsorships(world)
  all.push({ sponsor_no: serial('SP', all.length), sponsor, amount, remark, time: Date.now() })
  noticesOf(world).sponsor({
    display_name: sponsor.name,
    username: sponsor.user,
    avatar: sponsor.avatar,
    remark,
    amount: writeYuan(amount),
  })
}

export const sponsor: Area<SponsorOperations> = world => ({
  app_sponsor_info: (paging, { account }) => ok(summaryOf(world, account, paging)),

  app_sponsor_submit({ amount: sent, remark = '', pay_method, pay_type = '', balance_type }, { account }) {
    const amount = amountOf(sent, LEAST, MOST)
    // A closure, because an online payment is confirmed after this request has been answered; it
    // keeps the amount and the remark, cut to 40 characters.
    const deliver = () => record(world, account, amount, remark.slice(0, 40))
    if (pay_method === 'online')
      return ok(describeOrder(createOrder(world, { buyer: account, subject: '赞助支持', amount, pay_type, deliver })))
    if (pay_method !== 'balance') refuse('请选择支付方式')
    // Charged before recording, so a refusal for lack of money leaves neither a sponsorship nor a
    // notice.
    pay(world, account, amount, { action: '赞助', bz: '赞助平台', from: balanceTypeOf(balance_type) })
    deliver()
    return ok({ summary: summaryOf(world, account) })
  },

  app_sponsor_status({ trade_no }, { account }) {
    const order = orderOf(world, account, '赞助支持', trade_no)
    return ok({ ...describeOrder(order), summary: order.paid ? summaryOf(world, account) : undefined })
  },
})
