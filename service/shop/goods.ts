/*
 * Lists the shop's goods, sells them and shows a buyer his orders. A purchase passes its checks
 * first, then takes the payment, hands over the goods, lowers the stock and is recorded last, so
 * that a refusal leaves nothing half done. All buyers of a world share one list of purchases: the
 * limit per user is counted from it, and an order's number comes from its place there, so entries
 * may only be added at the end.
 */
import { writeYuan, type Fen } from '../../src/api/money'
import { MEMBER_LEVELS, TOP_LEVEL } from '../../src/api/account/profile'
import { PAY_BALANCE_LABELS, type ShopGoods, type ShopOperations } from '../../src/api/wallet/shop'
import { DAY_MS, serviceDay, writeServiceTime } from '../../src/api/time'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { wardrobeOf } from '../profile/frames'
import { profileOf } from '../profile/reviews'
import { pay } from '../wallet/books'
import { pastEntries } from '../wallet/demo'
import { serial } from '../wallet/serial'
import { store, type Account, type World } from '../world'
import { shelves } from './demo'
import { grantLevel } from './membership'

/**
 * Holds the shelf's own goods object, which the limit per user compares by identity; a copy would
 * not be counted.
 */
interface Purchase {
  uid: number
  goods: ShopGoods
  quantity: number
  bonus: number
  total: Fen
  time: number
}

const PAST_PURCHASES = new Map([
  ['购买 AI币', 'ai_currency'],
  ['购买卡密额度', 'kami'],
])
const RANGE_DAYS = new Map([
  ['today', 1],
  ['7days', 7],
  ['30days', 30],
])

/** Oldest first. The past ones are those that the wallet's books tell of. */
const purchases = store(world =>
  pastEntries(world).flatMap(({ uid, bz, amount, time }): Purchase[] => {
    // Wording that the map lacks gives undefined, which matches no shelf type, so the entry is
    // dropped.
    const goods = shelves(world).find(({ type }) => type === PAST_PURCHASES.get(bz))
    return goods ? [{ uid, goods, quantity: 1, bonus: 0, total: -amount, time }] : []
  }),
)

const describeGoods = (goods: ShopGoods) => ({
  ...goods,
  price: writeYuan(goods.price),
  original_price: writeYuan(goods.original_price),
  discount_enabled: Number(goods.discount_enabled),
  allow_custom_quantity: Number(goods.allow_custom_quantity),
})

/**
 * The count includes the bonus: a frame of 30 days bought twice with one free reads 90 days. Zero
 * days, or a value that is zero or no number, reads as permanent.
 */
function contentOf({ value, unit, type_label, frame_name, frame_days }: ShopGoods, count: number) {
  if (frame_name) return `${frame_name} ${frame_days ? `${frame_days * count} 天` : '永久'}`
  return Number(value) ? `${Number(value) * count} ${unit}` : `永久${type_label}`
}

const describePurchase = ({ goods, quantity, bonus, total, time }: Purchase, index: number) => ({
  id: index + 1,
  order_no: serial('SC', index, time),
  goods_name: goods.name,
  image_url: goods.image || goods.frame_src || '/static/res/libao.png',
  status: 1,
  status_text: '已完成',
  create_time: writeServiceTime(time),
  quantity,
  bonus_quantity: bonus,
  deliver_quantity: quantity + bonus,
  total_price: writeYuan(total),
  content_text: contentOf(goods, quantity + bonus),
  pay_balance_label: PAY_BALANCE_LABELS[goods.pay_balance_type],
})

/** Refuses, before payment, goods that the buyer can't use; otherwise returns the function that delivers them. */
function deliveryOf(
  world: World,
  account: Account,
  { type, value, frame_code, frame_days }: ShopGoods,
  count: number,
): () => unknown {
  const amount = Number(value) * count
  if (type === 'ai_currency' || type === 'kami' || type === 'daili') return () => (account[type] += amount)
  if (type === 'rename_cards') return () => (profileOf(world, account).rename_cards += amount)
  if (type === 'avatar_frame') {
    const { until } = wardrobeOf(world, account)
    // Time is added to whatever is left: with 10 days to go, two frames of 30 days end 70 days
    // from now.
    const end = Math.max(Date.now(), until.get(frame_code) ?? 0)
    if (end === Infinity) refuse('已永久拥有该头像框')
    return () => until.set(frame_code, frame_days ? end + frame_days * count * DAY_MS : Infinity)
  }
  // A type such as vip_2 gives level 2, while a renewal keeps the present level; amount then
  // counts days.
  const level = type === 'renew_vip' ? account.power : Number(type.slice('vip_'.length))
  if (account.power === TOP_LEVEL || level < account.power) refuse('当前会员等级更高，无需购买')
  return () => grantLevel(world, account, level, amount)
}

export const goods: Area<ShopOperations> = world => ({
  app_shop_goods_list() {
    const list = shelves(world).map(describeGoods)
    const categories = [...new Set(list.map(({ category }) => category))].map((name, sort) => ({
      id: sort + 1,
      name,
      sort,
      goods: list.filter(({ category }) => category === name),
    }))
    return ok({ list, categories, ai_currency_name: 'AI币' })
  },

  app_shop_buy({ goods_id, quantity: sent }, { account }) {
    const goods = shelves(world).find(({ id }) => id === Number(goods_id)) ?? refuse('商品不存在或已下架')
    const quantity = Number(sent)
    if (!Number.isInteger(quantity) || quantity < goods.min_quantity || quantity > goods.max_quantity)
      refuse('购买数量不正确')
    if (account.power < goods.min_power) refuse(`该商品仅限${MEMBER_LEVELS[goods.min_power]}及以上购买`)
    const before = purchases(world)
      .filter(other => other.uid === account.uid && other.goods === goods)
      .reduce((sum, other) => sum + other.quantity, 0)
    // A limit of 0 means none; with a limit of 3 and 2 bought before, 2 more are refused. Bonus
    // items don't count.
    if (goods.per_user_limit && before + quantity > goods.per_user_limit)
      refuse(`该商品每人限购 ${goods.per_user_limit} 件`)
    const promoted = goods.buy_num > 0 && (!goods.gift_order_limit || goods.gift_remaining_count > 0)
    // Buy 3, get 1: a quantity of 7 holds two full sets and brings 2 free.
    const bonus = promoted ? Math.floor(quantity / goods.buy_num) * goods.gift_num : 0
    // Negative stock means unlimited, and 0 means sold out.
    if (goods.stock >= 0 && quantity + bonus > goods.stock) refuse('库存不足')

    // Prepared before payment because it may refuse; only calling the result hands anything over.
    const deliver = deliveryOf(world, account, goods, quantity + bonus)
    const total = goods.price * quantity
    pay(world, account, total, { bz: `购买 ${goods.name} ×${quantity}`, from: goods.pay_balance_type })
    deliver()
    if (goods.stock > 0) goods.stock -= quantity + bonus
    // Counts orders, not items: 2 free items still use up one.
    if (bonus && goods.gift_order_limit) goods.gift_remaining_count--
    purchases(world).push({ uid: account.uid, goods, quantity, bonus, total, time: Date.now() })
    return ok(null, total ? '购买成功' : '领取成功')
  },

  app_shop_order_list({ keyword = '', status, date_range, ...paging }, { account }) {
    const days = RANGE_DAYS.get(date_range)
    // For 7days this is the day 6 days ago, as today counts. Comparing it with create_time as text
    // needs both to start with year, month and day in that order.
    const since = days ? serviceDay(Date.now() - (days - 1) * DAY_MS) : ''
    // The index is taken before other buyers' purchases are dropped, so an order keeps its number
    // whatever the filter.
    const found = purchases(world)
      .flatMap((purchase, index) => (purchase.uid === account.uid ? [describePurchase(purchase, index)] : []))
      .filter(
        order =>
          status !== 'pending' &&
          order.create_time >= since &&
          `${order.goods_name} ${order.order_no}`.includes(keyword),
      )
    return ok({ ...pageOf(found.toReversed(), paging), page: Number(paging.page) || 1 })
  },
})
