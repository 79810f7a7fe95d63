import { clamp } from '@/platform/clamp'

/** The picker's arithmetic. Each wheel's value is an index into its list: years, months, days; or hours, minutes. */
export type PickerMode = 'date' | 'time'

const LAST_YEAR = 2099

export const yearsFrom = (startYear: number, endYear: number) =>
  Array.from({ length: Math.max(0, (endYear || LAST_YEAR) - startYear + 1) }, (_, place) => startYear + place)

export const wrap = (place: number, length: number) => (length ? ((place % length) + length) % length : 0)

const limit = (place: number, length: number) => clamp(place, 0, length - 1)

/** Without a year to choose from, this year's days count. */
export function daysIn([year = 0, month = 0]: number[], years: number[], now = new Date()) {
  return new Date(years[year] ?? now.getFullYear(), month + 1, 0).getDate()
}

/** A day that the chosen month doesn't have becomes its last one. */
export function keepDay([year = 0, month = 0, day = 0]: number[], years: number[], now?: Date) {
  return [year, month, limit(day, daysIn([year, month], years, now))]
}

/** The wheel positions for a value; an unreadable one means now. */
export function readValue(mode: PickerMode, value: string, years: number[], now = new Date()): number[] {
  if (mode === 'time') {
    const [hours, minutes] = /^(\d{1,2}):(\d{1,2})/.exec(value)?.slice(1).map(Number) ?? [
      now.getHours(),
      now.getMinutes(),
    ]
    return [limit(hours ?? 0, 24), limit(minutes ?? 0, 60)]
  }
  const [year = 0, month = 0, day = 0] = /^(\d{4})-(\d{1,2})-(\d{1,2})/.exec(value)?.slice(1).map(Number) ?? [
    now.getFullYear(),
    now.getMonth() + 1,
    now.getDate(),
  ]
  const place = [year, now.getFullYear()].map(year => years.indexOf(year)).find(place => place >= 0) ?? 0
  return keepDay([place, limit(month - 1, 12), day - 1], years, now)
}

export const twoDigits = (number: number) => String(number).padStart(2, '0')

export function writeValue(
  mode: PickerMode,
  [first = 0, second = 0, third = 0]: number[],
  years: number[],
  now = new Date(),
) {
  return mode === 'time'
    ? `${twoDigits(first)}:${twoDigits(second)}`
    : `${years[first] ?? now.getFullYear()}-${twoDigits(second + 1)}-${twoDigits(third + 1)}`
}
