import type { Fen } from '@/api/money'
import { DAY_MS, readServiceTime, writeServiceTime } from '@/api/time'
import type { BalanceRecord } from '@/api/wallet/wallet'
import type { IncomeRule } from '@/utils/wallet/income'

/** The wallet reads one page of entries, of this size. */
export const ENTRY_LIMIT = 100

/** Writes a moment by the service's clock, like the entries beside it. "W" is the day of the week. */
export function formatTime(moment: number, pattern: string) {
  const text = writeServiceTime(moment)
  const [YYYY, MM = '', DD, HH, mm] = text.split(/\D/)
  const parts: Record<string, unknown> = {
    YYYY,
    MM,
    M: Number(MM),
    DD,
    HH,
    mm,
    W: '日一二三四五六'[new Date(text.slice(0, 10)).getUTCDay()],
  }
  return pattern.replace(/YYYY|MM?|DD|HH|mm|W/g, part => String(parts[part]))
}

/** Each period ends now. `bar`, `tick` and `cursor` are how it writes the times of those. */
export const timelineOptions = [
  { value: 'day', label: '1日', span: DAY_MS, bars: 6, ticks: 7, bar: 'HH:00', tick: 'HH:00', cursor: 'MM/DD HH:00' },
  { value: 'week', label: '1周', span: 7 * DAY_MS, bars: 7, ticks: 7, bar: '周W', tick: '周W', cursor: '周W MM/DD' },
  { value: 'month', label: '1月', span: 30 * DAY_MS, bars: 6, ticks: 5, bar: 'MM/DD', tick: 'MM/DD', cursor: 'MM/DD' },
  {
    value: 'quarter',
    label: '3月',
    span: 90 * DAY_MS,
    bars: 6,
    ticks: 4,
    bar: 'MM/DD',
    tick: 'MM/DD',
    cursor: 'MM/DD',
  },
  { value: 'year', label: '1年', span: 365 * DAY_MS, bars: 12, ticks: 5, bar: 'M月', tick: 'MM月', cursor: 'YYYY/MM' },
] as const
export type Period = (typeof timelineOptions)[number]

/** The moment at a share of the period, from 0 to 1. */
export const momentAt = ({ span }: Period, now: number, share: number) => Math.round(now - span * (1 - share))

export const timelineTicks = (period: Period, now: number) =>
  Array.from({ length: period.ticks }, (_, index) =>
    formatTime(momentAt(period, now, index / (period.ticks - 1)), period.tick),
  )

export const rangeText = (period: Period, now: number) =>
  period.value === 'day'
    ? formatTime(now, 'YYYY/MM/DD 今日')
    : `${formatTime(now - period.span, 'YYYY/MM/DD')} - ${formatTime(now, 'YYYY/MM/DD')}`

/** The time of the oldest entry, when the page is full and doesn't reach back to the period's start. */
export function countedSince(entries: readonly BalanceRecord[], { span }: Period, now: number) {
  const oldest = Math.min(...entries.map(({ addtime }) => readServiceTime(addtime) ?? Infinity))
  return entries.length >= ENTRY_LIMIT && oldest > now - span && oldest < Infinity ? oldest : undefined
}

/** What came and went in each slice of the period; no bars when that is nothing everywhere. */
export function chartBars(entries: readonly BalanceRecord[], isIncome: IncomeRule, period: Period, now: number) {
  const start = now - period.span
  const slice = period.span / period.bars
  const sums: Fen[] = Array.from({ length: period.bars }, () => 0)
  for (const entry of entries) {
    const time = readServiceTime(entry.addtime) ?? -Infinity
    if (time < start) continue
    const index = Math.min(period.bars - 1, Math.floor((time - start) / slice))
    sums[index] = (sums[index] ?? 0) + Math.abs(entry.point ?? 0) * (isIncome(entry) ? 1 : -1)
  }
  const largest = Math.max(...sums.map(Math.abs))
  const since = countedSince(entries, period, now) ?? start
  return !largest
    ? []
    : sums.map((sum, index) => ({
        sum,
        height: Math.max(10, Math.round((Math.abs(sum) / largest) * 100)),
        /** Nothing is known of a slice that ends before the oldest entry. */
        known: start + slice * (index + 1) > since,
        from: formatTime(start + slice * index, period.bar),
        to: formatTime(start + slice * (index + 1), period.bar),
      }))
}
