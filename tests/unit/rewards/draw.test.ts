/*
 * Follows a prize draw from the activity as the server sends it to the place where the animation
 * stops and the row in the records. The read functions give activities, gifts and replies a fixed
 * shape, and the page functions then word costs and refusals, choose modes and place prizes. The
 * geometry is checked by turning each landing position back into its target.
 */
import { expect, test } from 'vitest'
import { readActivity, readActivityGift, readDraw, readDrawRecord } from '@/api/rewards/activities'
import {
  formatDrawCost,
  formatGiftTotalText,
  isActivityExpired,
  MISS,
  noDrawReason,
} from '@/pages/discover/activities/gifts'
import { mergeMissRecords } from '@/pages/discover/activities/records'
import { cardUnderPointer, getNearestTargetOffset, wheelLanding } from '@/pages/discover/stages/geometry'
import { offeredModes } from '@/pages/discover/stages/modes'
import { usePrizePool } from '@/pages/discover/stages/prize-pool'

/**
 * Fills in one prize that can be drawn, so a test names only what it is about. What is given comes
 * last and replaces the whole list of gifts.
 */
function activity(given: object) {
  const read = readActivity({ id: 'a', gifts: [{ activity_id: 'a', probability: 1 }], ...given })
  if (!read) throw new Error('The activity is hidden')
  return read
}

test('an activity lists its own visible prizes, highest first', () => {
  const own = { activity_id: 'a' }
  const gifts = [
    { id: 1, ...own },
    { id: 2 },
    { id: 3, activity_id: 'b' },
    { id: 4, ...own, eligibility: { hidden: true } },
    { id: 5, ...own, sort: 2 },
    { id: 6, ...own },
  ]
  // Gifts 2 and 3 don't belong to activity a, and 4 is hidden. 5 leads by its sort, while 1 and 6
  // keep their order.
  expect(activity({ gifts }).gifts.map(({ id }) => id)).toEqual(['5', '1', '6'])
  expect(readActivity({ eligibility: { hidden: true } })).toBeUndefined()
})

// Eligibility is looked at before the end. An eligible of 0 is no refusal, and an end time that
// can't be read ends nothing. In the last case the first prize has no probability, the second a
// total but no count of what is left, and the third isn't open to the user.
test.each([
  [{ eligibility: { eligible: 0 }, end_time: '明年' }, ''],
  [{ eligibility: { eligible: false }, status: 'ended' }, '暂不满足参与条件'],
  [{ status: 'ended', end_time: '2999-01-01 00:00:00' }, '活动已到期'],
  [
    {
      gifts: [
        { activity_id: 'a' },
        { activity_id: 'a', probability: 1, total_count: 5 },
        { activity_id: 'a', probability: 1, eligibility: { eligible: false } },
      ],
    },
    '当前活动暂无可抽礼品',
  ],
])('%j is refused with "%s"', (given, reason) => expect(noDrawReason(activity(given))).toBe(reason))

test('an activity ends by the clock in China', () => {
  // Midnight in China is 16:00 UTC the day before, and the activity is over at that very
  // millisecond.
  const end = Date.parse('2026-12-31T16:00:00Z')
  expect([end - 1, end].map(now => isActivityExpired(activity({ end_time: '2027-01-01 00:00:00' }), now))).toEqual([
    false,
    true,
  ])
})

// A range goes before the single value of 9, equal ends become one number, and a vip range from 0
// begins with 永久.
test.each([
  [{ type: 'rmb', value_min: 1, value_max: 5 }, '1 - 5 · 库存不限'],
  [{ type: 'rmb', value_min: 5, value_max: '5', total_count: 10 }, '5 · 库存 10 件'],
  [{ type: 'vip_2', value_min: 0, value: 9, value_max: 30 }, '永久 - 30 天 · 库存不限'],
  [{ type: 'rename_cards', value: 2 }, '2 张 · 库存不限'],
  [{ type: 'rmb', value: '8.8', total_count: 100 }, '8.8 余额 · 库存 100 件', '余额'],
])('%j reads "%s"', (gift, text, kind?: string) => expect(formatGiftTotalText(readActivityGift(gift), kind)).toBe(text))

test.each([
  ['click', 2, 'point', '2 积分'],
  ['click', 2, 'ai_currency', '2 星币'],
  ['click', 2, 'gold', '2 gold'],
  ['once', 2, 'point', ''],
  ['click', 0, 'point', ''],
])('a draw paid by %s with %i %s costs "%s"', (consume_mode, consume_amount, asset_type, text) =>
  expect(formatDrawCost(activity({ condition: { consume_mode, consume_amount, asset_type } }), '星币')).toBe(text),
)

test('offers the named modes in the order of the table, and begins with the first named', () => {
  // Repeated and unknown names drop out. If none is known, as below, all five modes are offered
  // and the second argument decides where to begin.
  const { offered, current } = offeredModes(activity({ play_modes: 'wheel, flip,wheel,dice' }).play_modes, 'blind')
  expect([offered.map(({ key }) => key), current.key]).toEqual([['flip', 'wheel'], 'wheel'])
  expect(offeredModes(['dice'], 'egg')).toMatchObject({ offered: { length: 5 }, current: { key: 'egg' } })
})

// A list goes before the single gift, even when it is empty. A gift of type empty isn't won but
// counts as a miss.
test.each([
  [{ gift: { name: '甲' } }, ['甲'], 0],
  [{ gifts: [], gift: { name: '甲' }, miss_count: 3 }, [], 3],
  [{ gifts: [{ type: 'empty' }, { name: '乙' }] }, ['乙'], 1],
])('the reply %j won %j and missed %i', (data, names, misses) => {
  const { won, missCount } = readDraw(data)
  expect([won.map(({ name }) => name), missCount]).toEqual([names, misses])
})

test('whatever is drawn has a place of its own to land on', () => {
  // These 14 can't all have one of the 12 places at once, so admit has to make room, also for a
  // prize the activity never listed.
  const gifts = Array.from({ length: 14 }, (_, id) => readActivityGift({ id, type: id === 1 ? 'empty' : 'rmb' }))
  const { displayPrizePool, admit } = usePrizePool(() => gifts)
  for (const prize of [MISS, ...gifts.slice(2), readActivityGift({ name: '无名' })]) {
    const place = admit(prize)
    expect(displayPrizePool.value[place]).toBe(prize)
    expect(displayPrizePool.value.length).toBeLessThanOrEqual(12)
  }
})

test('strip and wheel stop with the pointer on their target', () => {
  // Both stops lie below the start of -100, with 344 between them for two cards.
  expect([0, 2].map(card => getNearestTargetOffset(-100, card, 5))).toEqual([-608, -952])
  for (const count of [1, 3, 13]) {
    for (let target = 0; target < count; target++) {
      expect(cardUnderPointer(getNearestTargetOffset(-80, target, count), count)).toBe(target)
      // Turns the landing angle back into a segment. With three segments of 120 degrees, target 1
      // needs a remainder above 120 and up to 240; chance 0 and 1 try both ends of it.
      for (const chance of [0, 1])
        expect(Math.floor((360 - (wheelLanding(1234, target, count, chance) % 360)) / (360 / count))).toBe(target)
    }
  }
})

test('the misses of one request are one row', () => {
  // Row 1 joins row 0, whose missing activity is taken to be 'a'. Row 2 has another time, and the
  // rows with status 1 are left apart though they are alike.
  const rows = [
    { status: 2 },
    { status: '2', activity_id: 'a' },
    { status: 2, addtime: 'later' },
    { status: 1 },
    { status: 1 },
  ]
  expect(
    mergeMissRecords(
      rows.map((row, id) => readDrawRecord({ id, ...row })),
      'a',
    ).map(({ id }) => id),
  ).toEqual(['0', '2', '3', '4'])
})
