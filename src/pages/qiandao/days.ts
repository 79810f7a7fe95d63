/*
 * Prepares the days of the check-in page: the streak's week, the month's calendar and short labels
 * for dates. Nothing is kept between calls, and days are compared as text in the form 2024-03-09,
 * so both sides must be written that way.
 */
import type { CheckinCalendar } from '@/api/rewards/check-in'
import { writeYuan, type Fen } from '@/api/money'
import { DAY_MS, serviceDay } from '@/api/time'

/** The seven days of the streak's present week. */
export function weeklySignNodes(streak: number, doneToday: boolean) {
  const days = Math.max(0, streak)
  // After today's check-in a streak of 7 stays on day 7, while the same streak before it moves on
  // to day 1 of the next week. A streak of 9 gives day 2 when done and day 3 when not.
  const today = doneToday ? days % 7 || (days ? 7 : 1) : (days % 7) + 1
  return [1, 2, 3, 4, 5, 6, 7].map(day => {
    const current = day === today
    const done = day < today || (current && doneToday)
    const jackpot = day === 7
    return {
      day,
      done,
      current,
      jackpot,
      dayLabel: current ? '今天' : `${day}天`,
      reward: jackpot ? '周大奖' : current ? '今日奖励' : '签到奖励',
      state: done ? '已签到' : '待签到',
    }
  })
}

const DAY_LABELS = {
  signed: '已签到',
  buqian: '已补签',
  today: '今天',
  available: '可补签',
  missed: '漏签',
  future: '未来',
}
export interface CalendarDay {
  date: string
  day: number
  status: keyof typeof DAY_LABELS
  label: string
}

/** The cells of a month, and how many blank ones come first in a week that begins on Sunday. */
export function monthGrid(
  { month: given, signed, missed }: Pick<CheckinCalendar, 'month' | 'signed' | 'missed'>,
  buqianEnabled: boolean,
  today = serviceDay(),
) {
  const month = given || today.slice(0, 7)
  // Parsed and read in UTC, so the device's time zone can't move the first into the month before.
  const first = new Date(`${month}-01T00:00Z`)
  // Day 0 of the next month is the last day of this one: 2024-02 gives 29.
  const length = new Date(Date.UTC(first.getUTCFullYear(), first.getUTCMonth() + 1, 0)).getUTCDate()

  function statusOf(date: string): CalendarDay['status'] {
    // The order decides: a signed entry comes before 'today', so a day already checked in shows as
    // signed even when it is today.
    const entry = signed.find(entry => entry.date === date)
    if (entry) return entry.is_buqian ? 'buqian' : 'signed'
    if (date === today) return 'today'
    return !missed.includes(date) ? 'future' : buqianEnabled ? 'available' : 'missed'
  }

  const calendarDays = Array.from({ length }, (_, index): CalendarDay => {
    const date = `${month}-${String(index + 1).padStart(2, '0')}`
    const status = statusOf(date)
    return { date, day: index + 1, status, label: DAY_LABELS[status] }
  })
  return { month, calendarOffset: first.getUTCDay(), calendarDays }
}

export function dayLabel(date: string, now = Date.now()) {
  if (date === serviceDay(now)) return '今天'
  return date === serviceDay(now - DAY_MS) ? '昨天' : date.slice(5, 10) || '--'
}

/** "+0.50", "-¥0.50"; nothing has no sign. */
export const signedYuan = (amount: Fen, unit = '') =>
  (amount > 0 ? '+' : amount < 0 ? '-' : '') + unit + writeYuan(Math.abs(amount))
