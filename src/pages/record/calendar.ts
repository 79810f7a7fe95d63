import { DAY_MS, serviceDay } from '@/api/time'
import type { BalanceRecord } from '@/api/wallet/wallet'

/** The 24 months from the present one backwards, as "2026-02". */
export function monthList(now = Date.now()) {
  const [year = 0, month = 0] = serviceDay(now).split('-').map(Number)
  return Array.from({ length: 24 }, (_, back) => new Date(Date.UTC(year, month - 1 - back)).toISOString().slice(0, 7))
}

/** "2026年2月" */
export const monthDisplayText = (month: string) => (month ? month.replace(/-0?(\d+)$/, '年$1月') : '全部月份')

function dayTitle(date: string, now: number) {
  if (date === serviceDay(now)) return '今天'
  if (date === serviceDay(now - DAY_MS)) return '昨天'
  return date.replace(/^\d+-0?(\d+)-0?(\d+)$/, '$1月$2日')
}

/** The entries of each day, the newest day first and those without a date last. */
export function groupedRecords(entries: readonly BalanceRecord[], now = Date.now()) {
  const days = new Map<string, BalanceRecord[]>()
  for (const entry of entries) {
    const [date = ''] = entry.addtime.split(' ')
    days.set(date, [...(days.get(date) ?? []), entry])
  }
  return [...days]
    .sort(([a], [b]) => (a < b ? 1 : -1))
    .map(([date, entries]) => ({ date, title: dayTitle(date, now), entries }))
}
