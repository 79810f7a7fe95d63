/*
 * Runs the usage timers on a faked clock and reads what they would have sent. The mocked request
 * functions write each report as one line into a shared list, which the tests then count and
 * compare.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { recordAdTap, startStatsTimers, stopStatsTimers } from '@/utils/app/stats'

const reports = vi.hoisted(() => [] as string[])
vi.mock('@/api/request', () => {
  const report = (_act: string, { action, content, duration }: { action: string; content: string; duration: number }) =>
    void reports.push([action, content, duration].filter(Boolean).join(' '))
  return { callApiOrNull: report, sendLastForm: report }
})

const seconds = (count: number) => vi.advanceTimersByTime(count * 1000)

beforeEach(() => {
  // Nothing restores the real clock, so Date.now() still reads the previous test's time and this
  // test starts an hour after it. Otherwise an "active" sent there could suppress the one expected
  // here.
  vi.useFakeTimers({ now: Date.now() + 3_600_000 })
  reports.length = 0
})

test('a stay in the foreground is reported second by second, and nothing goes on after it', () => {
  startStatsTimers()
  seconds(155)
  stopStatsTimers()
  seconds(600)
  const count = (report: string) => reports.filter(sent => sent === report).length
  // 155 seconds hold two full minutes, which leaves 35 for the stop, and ten heartbeats at one per
  // 15 seconds.
  expect([count('active'), count('heartbeat'), count('duration 60')]).toEqual([1, 10, 2])
  expect(reports.slice(-2)).toEqual(['duration 35', 'inactive'])
  expect(reports).toHaveLength(15)
})

test('parts of a second are not lost', () => {
  startStatsTimers()
  // Two jumps of 0.7 seconds make 1.4 beyond the full minute, hence the final "duration 1".
  vi.setSystemTime(Date.now() + 700)
  seconds(60)
  vi.setSystemTime(Date.now() + 700)
  stopStatsTimers()
  expect(reports.filter(sent => sent.startsWith('duration'))).toEqual(['duration 60', 'duration 1'])
})

test('"active" is sent again only after 30 seconds, however short the absence', () => {
  // The stays begin at 0, 10, 25 and 35 seconds, so just the first and the last may send "active".
  for (const stay of [10, 15, 10, 1]) {
    startStatsTimers()
    seconds(stay)
    stopStatsTimers()
  }
  expect(reports.filter(sent => sent === 'active')).toHaveLength(2)
})

test('who was away for an advertisement tells for how long, once', () => {
  startStatsTimers()
  recordAdTap('启动页|https://ad.test')
  stopStatsTimers()
  seconds(12.5)
  startStatsTimers()
  stopStatsTimers()
  startStatsTimers()
  stopStatsTimers()
  expect(reports.filter(sent => sent.startsWith('ad_'))).toEqual(['ad_duration 启动页|https://ad.test 12'])
})
