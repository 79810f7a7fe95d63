import { readFen } from '../money'
import type { Operation } from '../operations'
import { choiceReader, readFields, readFlag, readList, readNumber, readText, recordReader } from '../read'
import { isOne } from './wallet'

const whole = (value: unknown) => Math.trunc(readNumber(value))
const atLeastOne = (value: unknown) => Math.max(1, whole(value))
const price = (value: unknown) => readFen(value) ?? 0

export const readGoods = recordReader({
  id: 0,
  name: '',
  type: '',
  type_label: '',
  tag_text: '',
  image: '',
  value: '',
  unit: '',
  tag_style: choiceReader('default', 'hot', 'featured', 'new', 'sale', 'vip'),
  category: value => readText(value).trim() || '其他',
  price,
  original_price: price,
  discount_enabled: readFlag,
  /** For every `buy_num` bought, `gift_num` more are delivered. */
  buy_num: whole,
  gift_num: whole,
  gift_order_limit: whole,
  gift_remaining_count: whole,
  min_quantity: atLeastOne,
  max_quantity: atLeastOne,
  per_user_limit: whole,
  allow_custom_quantity: isOne,
  /** Negative means unlimited. */
  stock: whole,
  min_power: 0,
  pay_balance_type: choiceReader('rmb', 'rmb_tc', 'common'),
  frame_code: '',
  frame_name: '',
  frame_days: 0,
  frame_src: '',
})
export type ShopGoods = ReturnType<typeof readGoods>

export interface ShopCategory {
  id: number | string
  name: string
  goods: ShopGoods[]
}

/** Without a list of categories, they are derived from the goods. */
export function readShop(data: unknown): { goods: ShopGoods[]; categories: ShopCategory[] } {
  const { list, categories, ai_currency_name } = readFields(data)
  const coin = readText(ai_currency_name, 'AI币')
  const readShelf = (sent: unknown) =>
    readList(sent, readGoods).map(item =>
      item.type === 'ai_currency' ? { ...item, type_label: coin, unit: coin } : item,
    )
  const readCategory = recordReader({ id: whole, name: '其他', goods: readShelf })
  const goods = readShelf(list)
  if (Array.isArray(categories)) return { goods, categories: readList(categories, readCategory) }
  const names = [...new Set(goods.map(({ category }) => category))]
  return {
    goods,
    categories: names.map(name => ({
      id: `legacy-${name}`,
      name,
      goods: goods.filter(({ category }) => category === name),
    })),
  }
}

/** `status` is 1 when completed and 0 while pending; any other has failed. */
export const readShopOrder = recordReader({
  id: 0,
  order_no: '',
  goods_name: '',
  image_url: '',
  status: -1,
  status_text: '',
  create_time: '',
  quantity: whole,
  bonus_quantity: whole,
  deliver_quantity: whole,
  total_price: price,
  content_text: '',
  pay_balance_label: '',
})
export type ShopOrder = ReturnType<typeof readShopOrder>

export const PAY_BALANCE_LABELS = { rmb: '不可提现', rmb_tc: '可提现', common: '通用余额' }

type SentGoods = Record<keyof ShopGoods, unknown>

export interface ShopOperations {
  app_shop_goods_list: Operation<
    object,
    {
      list: SentGoods[]
      categories: { id: number; name: string; sort: number; goods: SentGoods[] }[]
      ai_currency_name: string
    }
  >
  app_shop_buy: Operation<{ goods_id: number; quantity: number }>
  app_shop_order_list: Operation<
    { page: number; limit: number; keyword: string; status: string; date_range: string; pay_balance_type: string },
    { list: Record<keyof ShopOrder, unknown>[]; total: number; page: number }
  >
}
