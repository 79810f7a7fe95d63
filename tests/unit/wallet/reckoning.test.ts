/*
 * Checks the reckoning behind the wallet pages: cleaning and limiting typed amounts, telling
 * income from spending, drawing the chart, grouping records by day, and judging replies to
 * transfers and sponsorships. The record tests build entries at a distance from one fixed moment,
 * so results do not depend on the day they run. Amounts go in as yuan and are summed as whole fen.
 */
import { describe, expect, test } from 'vitest'
import { readSponsorInfo } from '@/api/wallet/sponsor'
import { DAY_MS, writeServiceTime } from '@/api/time'
import { readBalanceRecord, type BalanceRecord, type RecordType } from '@/api/wallet/wallet'
import { groupedRecords, monthDisplayText, monthList } from '@/pages/record/calendar'
import { applyData } from '@/pages/sponsor/use-sponsor-info'
import { isOutcome } from '@/pages/transfer/request-ids'
import { chartBars, countedSince, timelineOptions, timelineTicks, type Period } from '@/pages/wallet/timeline'
import { cleanAmount, validAmount } from '@/utils/wallet/amount'
import { incomeRule } from '@/utils/wallet/income'

/** A Thursday. */
const NOW = Date.parse('2026-01-15T10:30:00+08:00')
/**
 * `daysAgo` may be a fraction or negative; -3 puts the entry three days into the future.
 */
const entry = (action: string, point: number, daysAgo = 0) =>
  readBalanceRecord({ action, point, addtime: writeServiceTime(NOW - daysAgo * DAY_MS) })

// Extra decimals are cut and not rounded, a second dot is dropped, and the Chinese full stop
// counts as a dot. "5." stays, because the user may still be typing.
test.each([
  ['12.345', '12.34'],
  ['1.2.3', '1.23'],
  ['a8', '8'],
  ['1。5', '1.5'],
  ['5.', '5.'],
])('typing %s leaves %s', (typed, left) => {
  expect(cleanAmount(typed)).toBe(left)
})

// "5." is refused here although cleanAmount leaves it standing. Both limits are themselves
// allowed: 1.1 and 300 pass, 300.01 does not.
test.each([
  ...['01', '.5', '5.', '0', '0.00', ''].map(text => [text, '请输入正确的充值金额']),
  ['0.5', '最低充值 1.10 元'],
  ['1.1', ''],
  ['300', ''],
  ['300.01', '最高充值 300.00 元'],
])('the amount "%s": %s', (text, problem) => {
  expect(validAmount(text, { min_amount: '1.10', max_amount: '300.00' }, '充值')).toBe(problem)
})

// The rows show the order of the clues. An asked filter decides alone, even against a negative
// amount. Next come the signs, once any entry is negative: 购买充值卡 is spending despite the word 充值
// in it. A spent total of 0 makes everything income, and only then do the words decide.
test.each<[string, [string, number][], RecordType, number | undefined, boolean[]]>([
  [
    'the filter',
    [
      ['消费', 5],
      ['别的', -5],
    ],
    'income',
    undefined,
    [true, true],
  ],
  ['the filter', [['充值', 5]], 'outcome', 0, [false]],
  [
    'the signs',
    [
      ['购买充值卡', -5],
      ['红包', 5],
    ],
    'all',
    500,
    [false, true],
  ],
  ['a total of nothing spent', [['红包', 5]], 'all', 0, [true]],
  [
    'the words',
    [
      ['签到', 1],
      ['提成奖励', 1],
      ['收款', 1],
      ['消费', 1],
    ],
    'all',
    100,
    [true, true, true, false],
  ],
])('income is told by %s', (_, rows, asked, spent, income) => {
  const entries = rows.map(([action, point]) => entry(action, point))
  // The rule is made from the whole list before it judges one entry, since a single negative
  // amount changes how the others are read.
  expect(entries.map(incomeRule(entries, asked, spent))).toEqual(income)
})

describe('the chart', () => {
  // Picked by position, so a reordering of the options would silently test other periods.
  const [day, week, , , year] = timelineOptions
  const barsOf = (entries: BalanceRecord[], period: Period, now: number) =>
    chartBars(entries, incomeRule(entries), period, now)

  test('sums each slice, and names the time that it covers', () => {
    // The entry from the future falls into the last bar, 10 - 0.1 = 9.9, and the one from 7.1 days
    // ago falls out of the week. Heights are shares of the largest sum: 990 of 1980 gives 50, and
    // an empty slice still gets 10.
    const bars = barsOf(
      [entry('充值', 10, -3), entry('消费', 0.1, 0.5), entry('消费', 19.8, 6.5), entry('充值', 99, 7.1)],
      week,
      NOW,
    )
    expect(bars.map(({ sum, height }) => [sum, height])).toEqual([
      [-1980, 100],
      ...Array.from({ length: 5 }, () => [0, 10]),
      [990, 50],
    ])
    expect([bars[0], bars[6]]).toMatchObject([
      { from: '周四', to: '周五' },
      { from: '周三', to: '周四' },
    ])
  })

  test('names the same hours of a day as the scrubber beneath it', () => {
    // Seven marks enclose six bars of four hours, so the last mark starts no bar. 10:30 is shown
    // as its full hour.
    const hours = ['10:00', '14:00', '18:00', '22:00', '02:00', '06:00', '10:00']
    expect(timelineTicks(day, NOW)).toEqual(hours)
    expect(barsOf([entry('充值', 1)], day, NOW).map(({ from }) => from)).toEqual(hours.slice(0, -1))
  })

  test('has no bars when everything cancels out', () => {
    // As floating-point numbers, 0.1 + 0.2 - 0.3 is not exactly zero; the empty result depends on
    // counting in whole fen.
    expect(barsOf([entry('充值', 0.1), entry('充值', 0.2), entry('消费', -0.3)], year, NOW)).toEqual([])
  })

  test('knows nothing before the oldest entry of a full page', () => {
    // 100 entries half a day apart reach back 49.5 days. A full page may have older entries behind
    // it, so the year is known just from there on. The week lies wholly inside, and 99 entries are
    // no full page, so neither has such a limit.
    const entries = Array.from({ length: 100 }, (_, index) => entry('充值', 1, index / 2))
    expect([
      countedSince(entries, year, NOW),
      countedSince(entries, week, NOW),
      countedSince(entries.slice(1), year, NOW),
    ]).toEqual([NOW - 49.5 * DAY_MS, undefined, undefined])
    expect(barsOf(entries, year, NOW).filter(({ known }) => known)).toHaveLength(2)
  })
})

test('months and days run back across the new year', () => {
  expect(monthList(NOW).slice(0, 2).map(monthDisplayText)).toEqual(['2026年1月', '2025年12月'])
  // The input is out of order on purpose. 316 days back is 5 March of the year before, 0.1 days is
  // still today, and the record without a time forms the last group, with no title.
  const entries = [readBalanceRecord({}), entry('', 1, 316), entry('', 1), entry('', 1, 1), entry('', 1, 0.1)]
  expect(groupedRecords(entries, NOW).map(({ title, entries }) => [title, entries.length])).toEqual([
    ['今天', 2],
    ['昨天', 1],
    ['3月5日', 1],
    ['', 1],
  ])
})

// An expired credential settles a first try, but on a retry it leaves open what became of the
// earlier one. The wish to try again later and a code that is no number settle nothing either.
test.each<[{ code: number; msg: string } | undefined, boolean, boolean]>([
  [undefined, false, false],
  [{ code: Number.NaN, msg: '' }, false, false],
  [{ code: 1, msg: '请稍后重试' }, false, false],
  [{ code: 1, msg: '余额不足' }, true, true],
  [{ code: 0, msg: '处理中' }, true, true],
  [{ code: 1, msg: '操作凭证已失效' }, false, true],
  [{ code: 1, msg: '操作凭证已失效' }, true, false],
  [{ code: -401, msg: '' }, true, false],
])('the reply %o (retry: %s) is an outcome: %s', (reply, isRetry, known) => {
  expect(isOutcome(reply, isRetry)).toBe(known)
})

test('a sponsorship reply keeps the lists that it lacks, but no old balance', () => {
  const shown = readSponsorInfo({
    my_total: '6',
    min_amount: '1.00',
    rmb: '5',
    ranking: [{ uid: 1 }],
    records: [{ sponsor_no: 'a' }],
    has_more: true,
  })
  // Record "a" is in both lists and must appear once. The old `rmb` is dropped, since a balance
  // that the reply lacks may have changed, while the totals and the ranking stay.
  expect(applyData(shown, { records: [{ sponsor_no: 'a' }, { sponsor_no: 'b' }] }, true)).toMatchObject({
    my_total: 600,
    min_amount: '1.00',
    rmb: undefined,
    ranking: [{ uid: 1 }],
    records: [{ sponsor_no: 'a' }, { sponsor_no: 'b' }],
    has_more: false,
  })
  // A reply without records leaves `has_more` as it was; the one above brought records without it,
  // which ended the list. The empty ranking is a real answer and replaces the old one.
  expect(applyData(shown, { ranking: [] }, false)).toMatchObject({
    ranking: [],
    records: [{ sponsor_no: 'a' }],
    has_more: true,
  })
})
