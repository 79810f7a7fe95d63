/*
 * Reads the shop for special account numbers: those on offer, quotes for a number of the user's
 * choice, and the numbers already owned. Prices stay text throughout, with "--" for a missing one,
 * so they are fit for display but not for arithmetic.
 */
import type { Operation } from '../operations'
import { listReader, readFlag, readText, recordReader } from '../read'

/**
 * The readers return `type` as plain text, so a type outside this list can still arrive.
 */
export const NUMBER_TYPES = [
  '豹子号',
  '顺子号',
  '情侣号',
  '生日号',
  '对称号',
  '连号',
  '递增号',
  '递减号',
  '普通靓号',
  '奇数号',
  '偶数号',
] as const

/** Prices are shown as sent. On sale only when `status` is the number 0. */
export const readPrettyNumber = recordReader({
  id: 0,
  number: '',
  type: '普通靓号',
  grade: '',
  price: '--',
  description: '戴上这个号，回头率会高一点',
  recommend: readFlag,
  // Everything but the number 0 becomes 1, the text "0" included, so an unclear status never puts
  // a number on sale.
  status: value => Number(value !== 0),
})
export type PrettyNumber = ReturnType<typeof readPrettyNumber>

export interface PrettyNumberSettings {
  custom_open: number
  expire_days: number
  max_own: number
  recycle_rate: number
}

export const readQuote = recordReader({ number: '', pattern: '', grade_name: '', grade: '', price: '--' })
export type PrettyNumberQuote = ReturnType<typeof readQuote>

/**
 * Without an expiry time a number is shown as permanent; whether it has lapsed comes from
 * `expired`, not from comparing dates.
 */
const readOwnedNumber = recordReader({
  id: 0,
  number: '',
  type: '普通靓号',
  grade: '',
  buy_price: '--',
  buy_time: '--',
  expire_time: '永久',
  expired: readFlag,
  is_current: readFlag,
  recycle_refund: '--',
  recycle_rate: '--',
})
export type OwnedPrettyNumber = ReturnType<typeof readOwnedNumber>

export const readOwnNumbers = recordReader({
  list: listReader(readOwnedNumber),
  // 0, null and false all mean that no number is in use, and become empty text before reading.
  current_lh: value => readText(value || ''),
  own_count: 0,
  max_own: 0,
})

export interface PrettyNumberOperations {
  app_lh_list: Operation<
    { type: string; sort: string; keyword: string; page: number; pageSize: number },
    { list: PrettyNumber[]; has_more: boolean; balance: string; settings: PrettyNumberSettings }
  >
  app_lh_buy: Operation<{ id: number }>
  app_lh_custom_quote: Operation<{ number: string }, PrettyNumberQuote>
  app_lh_custom_buy: Operation<{ number: string }>
  app_my_lh_list: Operation<object, ReturnType<typeof readOwnNumbers>>
  app_lh_change: Operation<{ id: number }>
  app_lh_unbind: Operation<object>
  app_lh_renew: Operation<{ id: number }>
  app_lh_recycle: Operation<{ id: number }>
}
