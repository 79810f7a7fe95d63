import type { BalanceType, Fen } from '../../src/api/money'
import { refuse } from '../handlers'
import { store, type Account, type World } from '../world'

export interface Entry {
  id: number
  uid: number
  /** Its kind in words, such as "充值" or "消费". */
  action: string
  /** Negative for spending. */
  amount: Fen
  /** The part of the amount that concerns `rmb_tc`. */
  withdrawable: Fen
  bz: string
  time: number
}

/** Whatever moves is an entry, oldest first: balances change through `earn` and `pay` alone. */
export const books = store((): Entry[] => [])

interface Reason {
  action?: string
  bz: string
}

function enter(world: World, { uid }: Account, amount: Fen, withdrawable: Fen, action: string, bz: string) {
  const entries = books(world)
  if (amount) entries.push({ id: entries.length + 1, uid, action, amount, withdrawable, bz, time: Date.now() })
}

export function earn(
  world: World,
  account: Account,
  amount: Fen,
  { action = '收益', bz, to = 'rmb' }: Reason & { to?: BalanceType },
) {
  account[to] += amount
  enter(world, account, amount, to === 'rmb_tc' ? amount : 0, action, bz)
}

/** Refuses what the balance doesn't cover. 'common' takes `rmb` first, and the rest from `rmb_tc`. */
export function pay(
  world: World,
  account: Account,
  amount: Fen,
  { action = '消费', bz, from = 'common' }: Reason & { from?: BalanceType | 'common' },
) {
  if (!Number.isInteger(amount) || amount < 0) refuse('金额不正确')
  const first = from === 'rmb_tc' ? 0 : Math.min(account.rmb, amount)
  if (amount - first > (from === 'rmb' ? 0 : account.rmb_tc)) refuse('余额不足，请先充值')
  account.rmb -= first
  account.rmb_tc -= amount - first
  enter(world, account, -amount, first - amount, action, bz)
}
