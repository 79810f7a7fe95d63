import { expect, test } from 'vitest'
import { keepDay, readValue, wrap, writeValue, yearsFrom } from '@/shell/overlays/wheels'

const now = new Date(2026, 1, 28, 9, 5)
const years = yearsFrom(2020, 0)

test.each([
  ['date', '2020-02-30', '2020-02-29'],
  ['date', '2020-13-40', '2020-12-31'],
  ['date', '2020-00-00', '2020-01-01'],
  ['date', '2024-3-5 23:59:59', '2024-03-05'],
  ['date', '1987-06-15', '2026-06-15'],
  ['date', '', '2026-02-28'],
  ['date', '明天', '2026-02-28'],
  ['time', '25:61', '23:59'],
  ['time', '7:5', '07:05'],
  ['time', '', '09:05'],
] as const)('a %s picker opened with "%s" stands at %s', (mode, value, shown) => {
  expect(writeValue(mode, readValue(mode, value, years, now), years, now)).toBe(shown)
})

test('years outside the list open at this year, else at the first one; without any year it is this one', () => {
  const shown = (value: string, years: number[]) => writeValue('date', readValue('date', value, years, now), years, now)
  expect(shown('1987-06-15', yearsFrom(1900, 0))).toBe('1987-06-15')
  expect(shown('1987-02-29', yearsFrom(2028, 2030))).toBe('2028-02-29')
  expect(shown('2020-02-29', yearsFrom(2030, 2020))).toBe('2026-02-28')
})

test('turning a wheel goes past its end, and keeps the day unless the month is too short', () => {
  const turn = (value: string, wheel: number, steps: number) => {
    const cursor = readValue('date', value, years, now)
    cursor[wheel] = wrap((cursor[wheel] ?? 0) + steps, [years.length, 12][wheel] ?? 0)
    return writeValue('date', keepDay(cursor, years, now), years, now)
  }
  expect(turn('2020-01-31', 1, 1)).toBe('2020-02-29')
  expect(turn('2020-02-29', 1, 1)).toBe('2020-03-29')
  expect(turn('2020-02-29', 0, -1)).toBe('2099-02-28')
  expect(turn('2099-12-31', 0, 1)).toBe('2020-12-31')
  expect(turn('2026-12-31', 1, 1)).toBe('2026-01-31')
})
