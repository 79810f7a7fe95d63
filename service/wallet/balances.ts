/*
 * Converts balances from fen to yuan text for answers, and checks the amount and balance type that
 * a request sends before other wallet code uses them.
 */
import { BALANCE_NAMES, typedFen, writeYuan, type BalanceType, type Fen } from '../../src/api/money'
import { refuse } from '../handlers'
import type { Account } from '../world'

export const balancesOf = ({ rmb, rmb_tc }: Pick<Account, BalanceType>) => ({
  rmb: writeYuan(rmb),
  rmb_tc: writeYuan(rmb_tc),
})

export const BALANCE_OPTIONS = (['rmb', 'rmb_tc'] as const).map(value => ({ value, text: BALANCE_NAMES[value] }))

export const balanceTypeOf = (sent = '') => (sent === 'rmb' || sent === 'rmb_tc' ? sent : refuse('余额类型不正确'))

/** An amount that was sent as yuan, within its limits. */
export function amountOf(sent: string | undefined, least: Fen, most: Fen) {
  const amount = typedFen(sent ?? '') ?? refuse('金额不正确')
  // Both limits are included: between 100 and 500_000 fen, 100 passes and 99 is refused.
  return amount >= least && amount <= most
    ? amount
    : refuse(`金额须在 ${writeYuan(least)} 至 ${writeYuan(most)} 元之间`)
}
