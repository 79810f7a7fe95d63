/*
 * Supplies the prize activities with their demo offers, their draw records and the store that
 * holds both. The offers are built anew for each store, because drawing counts down the stock on
 * the prize objects themselves. One function shapes the demo's past draws and the live ones alike,
 * so both can be listed and redeemed in the same way.
 */
import type { DrawRecord, GiftType } from '../../src/api/rewards/activities'
import { DAY_MS, serviceDay, writeServiceTime } from '../../src/api/time'
import { store } from '../world'

export interface Prize {
  id: string
  name: string
  type: GiftType
  value: number
  /**
   * Weights are relative to the prizes still in stock. In the eggs offer the first prize has none
   * left, so the other two share 35 + 60 = 95 and the red packet comes up in about 37% of draws.
   */
  image: string
  /** Its weight in a draw. */
  probability: number
  /**
   * Zero means unlimited: such a prize stays in the draw whatever remain_count says, and its stock
   * is not counted down.
   */
  total_count: number
  remain_count: number
}

export interface Offer {
  id: string
  title: string
  desc: string
  image: string
  time: string
  btnText: string
  /**
   * The draw is closed by this value; time is only text for display.
   */
  end_time?: string
  play_modes?: string
  condition: { consume_mode: 'click'; consume_amount: number; asset_type: GiftType }
  /** The member level from which one may take part. */
  power?: number
  prizes: Prize[]
}

const picture = (name: string) => `/static/res/rewards/${name}.webp`

const PICTURES: Partial<Record<GiftType, string>> = {
  rmb: picture('coins'),
  kami: picture('cards'),
  ai_currency: picture('star'),
  point: picture('gem'),
  niudan: picture('capsule'),
  vip_2: picture('crown'),
  vip_4: picture('crown'),
  empty: '/static/res/nhd.png',
}

/**
 * Remaining stock comes before the total. Leaving out both makes the prize unlimited.
 */
type Row = [name: string, type: GiftType, value: number, probability: number, remain?: number, total?: number]

/**
 * Ids come from the position, as in lucky-1, so moving a row changes the ids of those after it.
 */
const prizes = (activity: string, ...rows: Row[]) =>
  rows.map(([name, type, value, probability, remain_count = 0, total_count = 0], index): Prize => ({
    id: `${activity}-${index + 1}`,
    name,
    type,
    value,
    probability,
    remain_count,
    total_count,
    image: PICTURES[type] ?? '',
  }))

const cost = (consume_amount: number, asset_type: GiftType) => ({
  consume_mode: 'click' as const,
  consume_amount,
  asset_type,
})

/**
 * Counts in days from now, a negative number lying in the past. A first day ending in 03-01 and a
 * last one ending in 03-31 read 03.01 至 03.31, and the offer runs to the last second of the
 * closing day.
 */
function period(from: number, to: number) {
  const [first = '', last = ''] = [from, to].map(days => serviceDay(Date.now() + days * DAY_MS))
  return { time: `${first.slice(5)} 至 ${last.slice(5)}`.replaceAll('-', '.'), end_time: `${last} 23:59:59` }
}

const offers = (): Offer[] => [
  {
    id: 'lucky',
    title: '开发者幸运季',
    desc: '五种玩法任你选，会员、余额、卡密额度等你来拿',
    image: picture('box'),
    btnText: '去抽奖',
    ...period(-9, 21),
    condition: cost(1, 'rmb'),
    prizes: prizes(
      'lucky',
      ['星耀月卡', 'vip_4', 30, 2, 3, 10],
      ['现金红包', 'rmb', 8.8, 5, 46, 100],
      ['卡密补给', 'kami', 50, 20, 318, 500],
      ['AI币礼包', 'ai_currency', 20, 20],
      ['幸运积分', 'point', 10, 28],
      ['谢谢参与', 'empty', 0, 25],
    ),
  },
  {
    id: 'eggs',
    title: '周末砸金蛋',
    desc: '用卡密额度换一次好手气',
    image: picture('egg'),
    btnText: '去砸蛋',
    time: '长期有效',
    play_modes: 'egg,scratch',
    condition: cost(10, 'kami'),
    prizes: prizes(
      'eggs',
      ['黄金周卡', 'vip_2', 7, 5, 0, 20],
      ['零钱红包', 'rmb', 0.5, 35, 164, 200],
      ['扭蛋币', 'niudan', 2, 60],
    ),
  },
  {
    id: 'members',
    title: '星耀会员专场',
    desc: '每次必中，只为星耀及以上会员开放',
    image: picture('crown'),
    btnText: '去看看',
    ...period(-2, 12),
    power: 4,
    play_modes: 'wheel,flip',
    condition: cost(5, 'ai_currency'),
    prizes: prizes(
      'members',
      ['大额红包', 'rmb', 18.8, 5, 12, 20],
      ['卡密大礼', 'kami', 200, 35],
      ['积分礼盒', 'point', 50, 60],
    ),
  },
  {
    id: 'birthday',
    title: '周年庆感恩回馈',
    desc: '感谢一路同行，明年再见',
    image: '/static/res/libao.png',
    btnText: '去参加',
    ...period(-60, -30),
    condition: cost(0, 'rmb'),
    prizes: [],
  },
]

export const BANNERS = [
  {
    image: picture('banner-box'),
    title: '开发者幸运季',
    desc: '五种玩法，好礼开不停',
    url: '/pages/discover/activity-gift',
  },
  { image: picture('banner-checkin'), title: '每日签到', desc: '连签七天，领周大奖', url: '/pages/qiandao/qiandao' },
  { image: picture('banner-farm'), title: '开心农场', desc: '种下希望，收获惊喜', url: '/pages/farm/farm' },
]

/**
 * The uid ties a record to its winner; both redeeming and listing filter by it.
 */
export type Draw = DrawRecord & { uid: number }

/** A membership waits until its winner wants it to begin. */
export function recordOf(
  id: number,
  uid: number,
  { id: activity_id, condition }: Offer,
  prize: Prize,
  moment = Date.now(),
): Draw {
  // Covers types such as vip_2 and vip_4.
  const waits = prize.type.includes('vip')
  // Status 2 is a blank, 0 a prize waiting to be redeemed and 1 one that is granted. For a waiting
  // prize, issue later turns 0 into 1.
  return {
    id: String(id),
    uid,
    activity_id,
    addtime: writeServiceTime(moment),
    status: prize.type === 'empty' ? 2 : waits ? 0 : 1,
    status_text: '',
    receive_id: String(id),
    pending_redeem: waits,
    gift_name: prize.name,
    gift_type: prize.type,
    gift_value: String(prize.value),
    gift_image: prize.image,
    consume_asset: condition.asset_type,
    consume_amount: String(condition.consume_amount),
  }
}

/** Tests say which prize comes next by its name: `activityStore(world).next.push('现金红包')`. */
export const activityStore = store(({ accounts: [demo] }) => {
  const all = offers()
  const [lucky] = all
  // These are places in the lucky offer's prizes, so reordering its rows changes the demo history.
  // Place 0 is a membership, which leaves one record to redeem.
  const draws = [2, 5, 0, 3, 4].flatMap((place, index) => {
    const prize = lucky?.prizes[place]
    // Records lie 41_234_000 ms apart, about 11.5 hours, the first some 57 hours ago. They run
    // oldest first with ids from 1, the order in which live draws are appended.
    return demo && lucky && prize
      ? [recordOf(index + 1, demo.uid, lucky, prize, Date.now() - (5 - index) * 41_234_000)]
      : []
  })
  /** What was won of the assets that an account has no field for, by uid and type. */
  const purses = new Map<string, number>()
  return { offers: all, draws, purses, next: [] as string[] }
})
