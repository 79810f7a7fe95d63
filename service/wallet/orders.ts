/*
 * Keeps the payment orders for recharges and sponsorships. `createOrder` stores an unpaid order
 * with a `deliver` callback, and `payOrder` runs that callback when the payment comes in, so
 * nothing is credited before. Both kinds share one list, which is why `orderOf` also matches the
 * subject.
 */
import { writeYuan, type Fen } from '../../src/api/money'
import type { PaymentOrder } from '../../src/api/wallet/wallet'
import { refuse } from '../handlers'
import { store, type Account, type World } from '../world'
import { serial } from './serial'

export const CHANNELS: Record<string, string | undefined> = { alipay: '支付宝', wxpay: '微信支付', qqpay: 'QQ钱包' }

export interface Order {
  trade_no: string
  buyer: Account
  subject: '在线充值' | '赞助支持'
  amount: Fen
  pay_type: string
  paid: boolean
  /** Gives the buyer what he paid for. */
  deliver: () => void
}

export const orders = store((): Order[] => [])

export function createOrder(world: World, wanted: Omit<Order, 'trade_no' | 'paid'>) {
  // An own key is required, so that inherited names such as `toString` don't pass as a channel.
  if (!Object.hasOwn(CHANNELS, wanted.pay_type)) refuse('该支付方式未启用')
  const order = { ...wanted, trade_no: serial('', orders(world).length), paid: false }
  orders(world).push(order)
  return order
}

export const orderOf = (world: World, buyer: Account, subject: Order['subject'], trade_no: string) =>
  orders(world).find(order => order.buyer === buyer && order.subject === subject && order.trade_no === trade_no) ??
  refuse('订单不存在')

/** However often the payment is reported, it counts once. */
export function payOrder(order: Order) {
  if (order.paid) return
  // Set before `deliver`, so a repeated call already returns at the check above.
  order.paid = true
  order.deliver()
}

export const describeOrder = ({ trade_no, pay_type, amount, paid }: Order): PaymentOrder => ({
  trade_no,
  pay_type,
  amount: writeYuan(amount),
  pay_url: `/other/submit.php?type=${pay_type}&orderid=${trade_no}`,
  status: paid ? 'paid' : 'pending',
  status_text: paid ? '已支付' : '等待支付',
})
