/*
 * Feeds raw service records through their readers and on into the functions that word or calculate
 * what the shop, invitation, membership and ranking pages show. Going through the readers means
 * that their defaults for missing fields are tested as well. Prices arrive as text in yuan, while
 * the payment breakdown counts in fen.
 */
import { expect, test } from 'vitest'
import { readLeaderboard } from '@/api/wallet/leaderboard'
import { readPrettyNumber } from '@/api/wallet/pretty-numbers'
import { readGoods, readShop } from '@/api/wallet/shop'
import { shareText } from '@/pages/invite/share-text'
import { levelOptions } from '@/pages/member/levels'
import {
  formatDiscount,
  formatPromo,
  formatValue,
  getBonusQuantity,
  getGoodsMaxQuantity,
  openedCategory,
  paymentBreakdown,
} from '@/pages/shop/goods'

const twoPlusOne = { buy_num: 2, gift_num: 1 }
/**
 * The same promotion with its last free piece used up.
 */
const over = { ...twoPlusOne, gift_order_limit: 3, gift_remaining_count: 0 }

// Free pieces come out of the same stock: with 2+1, buying 5 takes 5 + 2 = 7, while 6 would take
// 9, so a stock of 7 or 8 allows 5. The used-up promotion keeps that limit. A stock of -1 sets no
// bound, but a promotion without any stock given allows 0.
test.each([
  [{ max_quantity: 10, stock: 7, ...twoPlusOne }, 5],
  [{ max_quantity: 10, stock: 8, ...twoPlusOne }, 5],
  [{ max_quantity: 10, stock: 7, ...over }, 5],
  [{ max_quantity: 3, stock: 1, buy_num: 1, gift_num: 1 }, 1],
  [{ max_quantity: 10, stock: 4 }, 4],
  [{ max_quantity: 10, per_user_limit: 3, stock: -1 }, 3],
  [{ stock: -1 }, 1],
  [{ max_quantity: 10, ...twoPlusOne }, 0],
])('of %o at most %i can be bought', (given, most) => expect(getGoodsMaxQuantity(readGoods(given))).toBe(most))

test('a promotion gives and shows nothing once it is over', () => {
  expect(
    [twoPlusOne, { ...over, gift_remaining_count: 2 }, over]
      .map(readGoods)
      .map(goods => [formatPromo(goods), getBonusQuantity(goods, 5)]),
  ).toEqual([
    ['买2送1', 2],
    ['买2送1 · 剩2次', 2],
    ['', 0],
  ])
})

// The text is rounded to one decimal, so 9.99 reads as 10折; just a price equal to the original
// shows no discount.
test.each([
  ['8.00', '8折'],
  ['7.50', '7.5折'],
  ['9.99', '10折'],
  ['0', '0折'],
  ['10', ''],
])('%s of 10.00 is "%s"', (price, text) =>
  expect(formatDiscount(readGoods({ price, original_price: '10.00', discount_enabled: 1 }))).toBe(text),
)

// A value of 0 means forever for a membership, but simply none for cards. A frame without a name
// or days falls back to its bare value.
test.each([
  [{ type: 'vip_5', value: 0, unit: '天' }, '永久'],
  [{ type: 'kami', value: 0, unit: '张' }, '0 张'],
  [{ type: 'avatar_frame', frame_code: 'cat', frame_name: '橘猫', frame_days: 30 }, '橘猫 · 30 天'],
  [{ type: 'avatar_frame', value: 1 }, '1'],
])('%o delivers %s', (given, text) => expect(formatValue(readGoods(given))).toBe(text))

// 3000 fen are due. With 1250 in the first balance the remaining 1750 come from the withdrawable
// one; when the balance is unknown, the sum stays in one general row.
test.each([
  ['common', 1250, '不可提现余额¥12.50 可提现余额¥17.50'],
  ['common', 5000, '不可提现余额¥30.00'],
  ['common', 0, '可提现余额¥30.00'],
  ['common', undefined, '通用余额¥30.00'],
  ['rmb_tc', 5000, '可提现余额¥30.00'],
  ['points', 0, '不可提现余额¥30.00'],
])('30.00 from %s with %s fen', (pay_balance_type, rmb, rows) =>
  expect(
    paymentBreakdown(readGoods({ pay_balance_type }), 3000, rmb)
      .map(({ label, value }) => label + value)
      .join(' '),
  ).toBe(rows),
)

test('without categories the goods make them, and a link finds its own', () => {
  const { categories } = readShop({
    ai_currency_name: '灵石',
    list: [
      { category: ' ', type: 'ai_currency' },
      { category: '特权', type: 'vip_3' },
    ],
  })
  expect(categories).toMatchObject([{ name: '其他', goods: [{ unit: '灵石', type_label: '灵石' }] }, { name: '特权' }])
  // "vip" finds the category through its goods of type "vip_3". Nothing here sells frames, which
  // gives 0, and a word that is no known type gives undefined.
  expect(['vip', 'avatar_frame', 'other'].map(asked => openedCategory(categories, asked))).toEqual([
    'legacy-特权',
    0,
    undefined,
  ])
})

// The text "0" and a missing status both read as not on sale, so an odd reply never offers a
// number.
test('only the number 0 is on sale', () =>
  expect([0, '0', 1, undefined].map(status => readPrettyNumber({ status }).status)).toEqual([0, 1, 1, 1]))

// A value of 0 marks a line that is a hint and no level to buy. Level 4 may renew, but is sent to
// the shop for the next level.
test.each([
  [0, ['1白银会员(开通)']],
  [2, ['2黄金会员(续费)', '3钻石会员(升级)']],
  [4, ['4星耀会员(续费)', '0荣耀会员请前往小卖铺购买']],
  [5, ['0恭喜！当前已达到最高等级！']],
  [6, []],
])('level %i is offered %j', (power, offered) =>
  expect(levelOptions(power).map(({ value, label }) => value + label)).toEqual(offered),
)

// `signin_continue` is an empty list and stays empty despite `signin`; `balance_all` is missing
// and so takes `balance`.
test('a ranking takes its shorter name only when its own is no list', () => {
  expect(
    readLeaderboard({ balance: [{ uid: 1 }], signin_continue: [], signin: [{ uid: 2 }], sponsor: 'none' }),
  ).toMatchObject({ balance_all: [{ uid: 1 }], signin_continue: [], sponsor: [] })
})

// "$&" in a replacement text stands for the match itself, so a plain string replace would put
// "{url}" back into the link. A text without the placeholder is trimmed and gets the link on a
// line of its own.
test.each([
  ['{url} 或 {url}', 'a?$& 或 a?$&'],
  [' 来吧 ', '来吧\na?$&'],
  ['', '邀请你加入，注册即可参与邀请奖励：a?$&'],
])('the invitation "%s" carries its link', (invite_share_text, text) =>
  expect(shareText({ invite_share_text, invite_url: 'a?$&' })).toBe(text),
)
