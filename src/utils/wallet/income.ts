import { money, type Fen } from '@/api/money'
import type { BalanceRecord, RecordType } from '@/api/wallet/wallet'

const INCOME_WORDS = [
  '收益',
  '充值',
  '签到',
  '赠送',
  '邀请',
  '提成',
  '退款',
  '退回',
  '撤回',
  '加款',
  '中奖',
  '收款',
  '转换',
  '获得',
]

export type IncomeRule = (entry: BalanceRecord) => boolean

/**
 * Decides which of the entries loaded together are income: by the requested filter if there is one, else by sign if any
 * amount is negative, else by a zero `spent` total or by keywords.
 */
export function incomeRule(entries: readonly BalanceRecord[], asked: RecordType = 'all', spent?: Fen): IncomeRule {
  if (asked !== 'all') return () => asked === 'income'
  if (entries.some(({ point = 0 }) => point < 0)) return ({ point = 0 }) => point >= 0
  return ({ action }) => spent === 0 || INCOME_WORDS.some(word => action.includes(word))
}

/** "+12.00" or "-12.00", whatever sign the amount came with. */
export const formatPoint = (point: Fen | undefined, income: boolean) =>
  point === undefined ? '--' : (income ? '+' : '-') + money(Math.abs(point))
