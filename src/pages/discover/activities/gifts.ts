import { readActivityGift, type Activity, type ActivityGift, type GiftType } from '@/api/rewards/activities'
import { isPast } from '@/api/time'
import { clamp } from '@/platform/clamp'
import { EMPTY_STATE_IMAGE } from '@/utils/look/pictures'

export const DEFAULT_COIN_NAME = 'AI币'

const giftTypeMap = new Map<string, string>(
  Object.entries({
    empty: '谢谢参与',
    rmb: '余额',
    rmb_tc: '可提现余额',
    invite_rmb: '邀请余额',
    ai_currency: DEFAULT_COIN_NAME,
    kami: '卡密额度',
    daili: '代理额度',
    niudan: '扭蛋币',
    point: '积分',
    rename_cards: '改名卡',
    renew_vip: '续费会员',
    vip_1: '白银会员',
    vip_2: '黄金会员',
    vip_3: '钻石会员',
    vip_4: '星耀会员',
    vip_5: '荣耀会员',
  } satisfies Record<GiftType, string>),
)

/** Names a prize's type, or the asset that a draw costs. */
export const typeLabel = (type: string, coinName = DEFAULT_COIN_NAME) =>
  type === 'ai_currency' ? coinName : (giftTypeMap.get(type) ?? type)

/** A placeholder prize for a draw that won nothing. */
export const MISS = readActivityGift({
  id: '__miss__',
  name: '未中奖',
  type: 'empty',
  value: 0,
  image: EMPTY_STATE_IMAGE,
})

export const giftPicture = (gift?: Pick<ActivityGift, 'image'>) => gift?.image || '/static/res/libao.png'

export function formatGiftValue({ type, value }: Pick<ActivityGift, 'type' | 'value'>, coinName = DEFAULT_COIN_NAME) {
  if (type === 'rename_cards') return `${value} 张`
  if (type === 'ai_currency') return `${value} ${coinName}`
  if (type.startsWith('vip_') || type === 'renew_vip')
    return Number.parseInt(value || '0', 10) === 0 ? '永久' : `${value} 天`
  return value
}

export const getGiftTotal = ({ total_count }: ActivityGift) => Math.max(0, total_count)
export const getGiftRemain = (gift: ActivityGift) => clamp(gift.remain_count, 0, getGiftTotal(gift) || Infinity)
export const getGiftRemainPercent = (gift: ActivityGift) =>
  getGiftTotal(gift) ? Math.round((getGiftRemain(gift) / getGiftTotal(gift)) * 100) : 100
export const isGiftSoldOut = ({ total_count, remain_count }: ActivityGift) => total_count > 0 && remain_count <= 0
export const stockOf = (gift: ActivityGift) =>
  !getGiftTotal(gift) ? 'unlimited' : isGiftSoldOut(gift) ? 'gone' : 'limited'

/** "30 天", "1 - 5" */
function formatGiftAmount({ type, value, value_min, value_max }: ActivityGift, coinName?: string) {
  if (type === 'empty') return '再接再厉'
  const low = value_min || value
  return [...new Set([low, value_max || low])]
    .map(bound => formatGiftValue({ type, value: bound }, coinName))
    .join(' - ')
}

/** The kind of the prize is the amount's unit: "8.8 余额 · 库存 100 件". */
export const formatGiftTotalText = (gift: ActivityGift, kind = '', coinName?: string) =>
  `${`${formatGiftAmount(gift, coinName)} ${kind}`.trim()} · ${getGiftTotal(gift) ? `库存 ${getGiftTotal(gift)} 件` : '库存不限'}`

export const isEligible = ({ eligibility }: Activity | ActivityGift) => eligibility.eligible
export const eligibilityReason = ({ eligibility }: Activity) => eligibility.reason || '暂不满足参与条件'

/** Expired from its end time on, inclusive. */
export const isActivityExpired = ({ status, end_time }: Activity, now = Date.now()) =>
  status === 'ended' || isPast(end_time, now + 1)
export const getActivityStatusText = (activity: Activity) =>
  isActivityExpired(activity) ? '已结束' : activity.statusText

const getDrawableGiftsCount = ({ gifts }: Activity) =>
  gifts.filter(gift => isEligible(gift) && !isGiftSoldOut(gift) && gift.probability > 0).length

/** Why the user can't take part, if he can't. */
export function closedReason(activity: Activity) {
  if (!isEligible(activity)) return eligibilityReason(activity)
  return isActivityExpired(activity) ? '活动已到期' : ''
}

/** Why the user can't draw, if so. */
export const noDrawReason = (activity: Activity) =>
  closedReason(activity) || (getDrawableGiftsCount(activity) ? '' : '当前活动暂无可抽礼品')

export function formatDrawCost(
  { condition: { consume_mode, consume_amount, asset_type } }: Activity,
  coinName?: string,
) {
  return consume_mode === 'click' && consume_amount > 0
    ? `${consume_amount} ${typeLabel(asset_type, coinName)}`.trim()
    : ''
}
