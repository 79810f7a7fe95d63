/*
 * Turns shop goods into what the pages show and allow: labels, images, purchase limits, bonuses
 * and the split of a payment. The functions keep no state and work on the goods passed in. The two
 * promotion tests feed both the texts and the quantities, so a change there affects what is
 * promised and what may be bought.
 */
import { CONFIG } from '@/api/config'
import { BALANCE_NAMES, money, type Fen } from '@/api/money'
import { MEMBER_LEVELS } from '@/api/account/profile'
import { PAY_BALANCE_LABELS, type ShopCategory, type ShopGoods } from '@/api/wallet/shop'
import { clamp } from '@/platform/clamp'

export const isVip = ({ type }: ShopGoods) => type === 'renew_vip' || type.startsWith('vip_')
export const isFrame = ({ type, frame_code }: ShopGoods) => type === 'avatar_frame' && frame_code !== ''

const hasPromotion = ({ buy_num, gift_num }: ShopGoods) => buy_num > 0 && gift_num > 0
/**
 * A `gift_order_limit` of 0 or less sets no cap, and the remaining count matters only above that.
 */
const isPromoted = (goods: ShopGoods) =>
  hasPromotion(goods) && (goods.gift_order_limit <= 0 || goods.gift_remaining_count > 0)

export const formatPrice = (price: Fen) => (price ? `¥${money(price)}` : '免费')
export const showsOriginalPrice = ({ price, original_price }: ShopGoods) => price > 0 && original_price > price

export function formatDiscount({ discount_enabled, price, original_price }: ShopGoods) {
  // The result is in tenths of the original price: 850 of 1000 gives 8.5折, and 800 gives 8折, as
  // `Number` drops the trailing zero. Requiring an original price above 0 also rules out a
  // division by zero.
  return discount_enabled && original_price > Math.max(0, price)
    ? `${Number(((price / original_price) * 10).toFixed(1))}折`
    : ''
}

export function formatPromo(goods: ShopGoods) {
  if (!isPromoted(goods)) return ''
  return `买${goods.buy_num}送${goods.gift_num}${goods.gift_order_limit > 0 ? ` · 剩${goods.gift_remaining_count}次` : ''}`
}

export function formatValue(goods: ShopGoods) {
  if (isVip(goods) && Number.parseInt(goods.value) === 0) return '永久'
  if (isFrame(goods)) return `${goods.frame_name} · ${goods.frame_days ? `${goods.frame_days} 天` : '永久'}`
  return `${goods.value} ${goods.unit}`.trim()
}

/**
 * Negative stock means unlimited, here and in `getGoodsMaxQuantity`.
 */
export const formatStock = ({ stock }: ShopGoods) => (stock < 0 ? '不限量' : `剩余 ${stock}`)
export const powerName = (power: number) => (power ? (MEMBER_LEVELS[power] ?? '未知等级') : '无限制')

export function resolveImage(goods: ShopGoods) {
  const { image } = goods
  if (!image) return (isFrame(goods) && goods.frame_src) || '/static/res/libao.png'
  // A relative path loses one leading slash, since the base is joined with its own.
  return /^https?:\/\//i.test(image) ? image : `${CONFIG.API_BASE}/${image.replace(/^\//, '')}`
}

/** The stock must cover the bonus too, but what is in stock can always be bought once. */
export function getGoodsMaxQuantity(goods: ShopGoods) {
  const { max_quantity, per_user_limit, stock, buy_num, gift_num } = goods
  const allowed = per_user_limit > 0 ? Math.min(max_quantity, per_user_limit) : max_quantity
  if (stock < 0) return allowed
  // Sold out gives 0, so the minimum of one below applies only while something is left.
  if (!stock || !hasPromotion(goods)) return Math.min(allowed, stock)
  const bundle = buy_num + gift_num
  // Buying 3 with 1 free from a stock of 11 gives two bundles, 6 paid, plus 2 of the 3 left over:
  // 8. A ninth would earn a third gift and need 12. The cap of `buy_num - 1` keeps the rest from
  // completing another set.
  const covered = Math.floor(stock / bundle) * buy_num + Math.min(buy_num - 1, stock % bundle)
  // With buy 1, get 1 and a stock of 1, `covered` is 0, yet one may be bought.
  return Math.min(allowed, Math.max(1, covered))
}

export const getBonusQuantity = (goods: ShopGoods, quantity: number) =>
  isPromoted(goods) ? Math.floor(quantity / goods.buy_num) * goods.gift_num : 0

/** What each balance will give. Without a known `rmb`, nobody can tell how a common payment is split. */
export function paymentBreakdown({ pay_balance_type: type }: ShopGoods, total: Fen, rmb: Fen | undefined) {
  // `rmb` pays first and `rmb_tc` the rest: for a total of 1000, 300 splits into 300 and 700. With
  // 1500 it is clamped to 1000, and the empty second part is dropped below.
  const first = clamp(rmb ?? 0, 0, total)
  const parts: [string, Fen][] =
    type !== 'common'
      ? [[BALANCE_NAMES[type], total]]
      : rmb === undefined
        ? [[PAY_BALANCE_LABELS.common, total]]
        : [
            [BALANCE_NAMES.rmb, first],
            [BALANCE_NAMES.rmb_tc, total - first],
          ]
  return parts.filter(([, amount]) => amount > 0).map(([label, amount]) => ({ label, value: formatPrice(amount) }))
}

/** The category that a link asks for, 0 when none fits; undefined when it asks for none. */
export function openedCategory(categories: ShopCategory[], asked: string | undefined) {
  if (asked !== 'vip' && asked !== 'avatar_frame') return undefined
  const [holds, named] = asked === 'vip' ? [isVip, /会员|VIP|vip/] : [isFrame, /头像框/]
  // The name is tested too, so a category without matching goods can still be found.
  return categories.find(({ goods, name }) => goods.some(holds) || named.test(name))?.id ?? 0
}
