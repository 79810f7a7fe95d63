/*
 * Checks how replies about the daily check-in become week nodes, month grids and written rules.
 * The read functions first bring replies of different forms to one shape, which the rule functions
 * then put into words. Where a result depends on today, the day or time is passed in, so it
 * doesn't hang on when the tests run.
 */
import { expect, test } from 'vitest'
import { readCheckinResult, readCheckinSummary } from '@/api/rewards/check-in'
import { dayLabel, monthGrid, weeklySignNodes } from '@/pages/qiandao/days'
import { continueRuleList, plainMessage, ruleItems } from '@/pages/qiandao/rules'

// The row starts over after seven days: 7 without today's sign-in gives no node done and node 1 as
// today, and 8 with it gives one done. A streak of 0 counts as 1 once today is done.
test.each([
  [3, false, 3, 4],
  [3, true, 3, 3],
  [7, true, 7, 7],
  [7, false, 0, 1],
  [0, true, 1, 1],
  [14, true, 7, 7],
  [8, true, 1, 1],
  [-2, false, 0, 1],
])('a streak of %i (done today: %s) has %i nodes done, and only node %i is today', (streak, doneToday, done, today) => {
  const nodes = weeklySignNodes(streak, doneToday)
  expect(nodes.filter(node => node.done)).toHaveLength(done)
  expect(nodes.filter(node => node.dayLabel === '今天').map(node => node.day)).toEqual([today])
  expect(nodes.filter(node => node.reward === '今日奖励').map(node => node.day)).toEqual(today === 7 ? [] : [today])
})

// Weeks begin on Sunday: 1 February 2026 is one and needs no blanks, 1 August is a Saturday and
// needs six. An empty month falls back to that of today, December 2026.
test.each([
  ['2026-02', 0, 28],
  ['2028-02', 2, 29],
  ['2026-08', 6, 31],
  ['', 2, 31],
])('month "%s" has %i blanks and %i days', (month, blanks, days) => {
  const { calendarOffset, calendarDays } = monthGrid({ month, signed: [], missed: [] }, true, '2026-12-26')
  expect([calendarOffset, calendarDays.length]).toEqual([blanks, days])
})

// The 1st is in both lists, and signed wins. The 4th reads 已签到 even when it is today.
test('a signed day is signed whatever else it is; a missed one can be made up only when that is on', () => {
  const calendar = {
    month: '2026-12',
    signed: [
      { date: '2026-12-01', is_buqian: true },
      { date: '2026-12-04', is_buqian: false },
    ],
    missed: ['2026-12-01', '2026-12-02'],
  }
  const labels = (on: boolean, today: string) =>
    monthGrid(calendar, on, today)
      .calendarDays.slice(0, 5)
      .map(({ label }) => label)
  expect(labels(true, '2026-12-04')).toEqual(['已补签', '可补签', '未来', '已签到', '未来'])
  expect(labels(false, '2026-12-05')).toEqual(['已补签', '漏签', '未来', '已签到', '今天'])
})

test('days go by the clock in China', () => {
  // China is eight hours ahead, so this is 00:30 on 1 January there.
  const now = Date.parse('2026-12-31T16:30:00Z')
  expect(['2027-01-01', '2026-12-31', '2026-12-30', ''].map(date => dayLabel(date, now))).toEqual([
    '今天',
    '昨天',
    '12-30',
    '--',
  ])
})

test('tells only the rules that hold, numbered without gaps', () => {
  const plain = ruleItems(readCheckinSummary({ qiandao_fee: '0.10元' }))
  expect(plain[0]?.text).toContain('[100%]')
  expect(plain.slice(2)).toEqual([{ mark: '3', text: '由于防刷机制，每次签到需扣除 [0.1] 元。' }])

  // A chance of 0 stays 0%, while a missing one reads 100% above. With no fee the penalty moves up
  // to rule 3, and a maximum of 2.9 is cut to 2.
  const risky = ruleItems(
    readCheckinSummary({ win_probability: 0, penalty_probability: 5, penalty_money_max: 1, penalty_kami_max: '2.9' }),
    0,
  )
  expect(risky.map(({ mark }) => mark)).toEqual(['1', '2', '3', '补'])
  expect(risky[0]?.text).toContain('[0%]')
  expect(risky[2]?.text).toBe('惩罚概率 [5%]（额外扣除余额 0~1 元 / 卡密 0~2）。')

  // Multiplying 0.07 by 100 gives 7.000000000000001 in floating point, which must not reach the
  // text.
  const { continue_rules } = readCheckinSummary({
    continue_rules: { exact: [{ days: 3, rmb: '0.50', kami: 2 }], every: { after: 30, kami_rate: 0.07 } },
  })
  expect(continueRuleList(continue_rules)).toEqual([
    { title: '连续 3 天', reward: '0.5 元 + 2 卡密' },
    { title: '超过 30 天后每满 7 天', reward: '0 元 + 卡密×7%' },
  ])
})

test('reads what services of different ages send', () => {
  expect(
    readCheckinSummary({
      is_qd_today: '1',
      milestone_progress: {},
      milestone_rules: [{ days: 7, rmb: 1, kami: 2, completed: true }],
    }),
  ).toMatchObject({
    is_qd_today: false,
    rewardcount: '0.00',
    milestoneRules: [{ reward: '1', reward2: '2', reached: true, claimed: false }],
  })
  expect(readCheckinSummary({ buqian_enabled: true, buqian_open: false })).toMatchObject({
    buqian_enabled: 1,
    buqian_open: 0,
  })
  // total_reward2 goes before reward2 even when it is 0, and money is read in fen: -0.5 is -50.
  expect(readCheckinResult({ total_reward2: 0, reward2: 5, money: '-0.5' })).toMatchObject({ reward2: 0, money: -50 })
  expect(plainMessage('甲<BR />乙<b>丙</b>，1 < 2')).toBe('甲\n乙丙，1 < 2')
})
