import { readOptionalNumber } from './read'

/** Amounts are sent as yuan and calculated in whole fen. */
export type Fen = number

/** Converts yuan from the service. A missing amount is undefined, so that it is never shown as 0.00. */
export function readFen(yuan: unknown): Fen | undefined {
  const amount = readOptionalNumber(yuan)
  return amount === undefined ? undefined : Math.round(amount * 100)
}

/** Parses typed yuan; "1,000", "1e3" and "0.001" are rejected. */
export const typedFen = (text: string) =>
  /^(\d{1,12}(\.\d{0,2})?|\.\d{1,2})$/.test(text.trim()) ? readFen(text) : undefined

/** "1286.50" */
export const writeYuan = (amount: Fen) => (amount / 100).toFixed(2)

/** `rmb_tc` can be withdrawn, `rmb` can't. */
export type BalanceType = 'rmb' | 'rmb_tc'

/** "1286.50", or "--" for an amount that isn't known. */
export const money = (amount: Fen | undefined) => (amount === undefined ? '--' : writeYuan(amount))

export const BALANCE_NAMES: Record<BalanceType, string> = { rmb: '不可提现余额', rmb_tc: '可提现余额' }
