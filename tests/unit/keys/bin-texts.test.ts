/*
 * Checks the recycle bin's texts for the days left, the state and the time of a deleted key.
 */
import { expect, test } from 'vitest'
import { readRecycledKey } from '@/api/keys/key-tools'
import { DAY_MS, writeServiceTime } from '@/api/time'
import { formatTime, getDaysLeft, getStatus } from '@/pages/kami/bin/entry-texts'

// Days left are rounded up: 22.5 of 30 days leave 7.5, shown as 8. The half days keep the passing
// milliseconds from tipping a result.
test.each([
  [0.5, 30, 'safe'],
  [22.5, 8, 'safe'],
  [23.5, 7, 'near'],
  [27.5, 3, 'soon'],
  [45, 0, 'now'],
])('deleted %d days ago', (ago, days, urgency) => {
  expect(getDaysLeft(writeServiceTime(Date.now() - ago * DAY_MS))).toEqual({ days, urgency })
})

// A ban outranks an expired end time.
test.each([
  [{ km_use: 'n', state: 'n' }, '未使用'],
  [{ km_use: 'y', state: 'n', end_time: 5 }, '已封禁'],
  [{ km_use: 'y', end_time: '5' }, '已过期'],
  [{ km_use: 'y', end_time: '0' }, '已使用'],
])('%j is %s', (given, text) => expect(getStatus(readRecycledKey(given)).text).toBe(text))

test('only Unix seconds are turned into a time', () => {
  expect(['', '0', '10000000000', '昨天'].map(formatTime)).toEqual(['', '', '10000000000', '昨天'])
  expect(formatTime('1780000000')).toContain('2026')
})
