/*
 * Puts together the goods of the demo shop. The small helpers hold the fields that goods of one
 * kind share, GOODS lists what sets each article apart, and shelves completes the entries with
 * defaults from readGoods. Later spreads win throughout, so the order inside an entry matters.
 */
import { readGoods, type ShopGoods } from '../../src/api/wallet/shop'
import { FRAMES } from '../profile/frames'
import { store } from '../world'

const picture = (name: string) => `/files/goods/${name}.webp`
/**
 * Lets the buyer choose a quantity up to the given maximum.
 */
const several = (max_quantity: number) => ({ allow_custom_quantity: true, max_quantity })
/**
 * The first amount is the present price and the second the one before the reduction: 5990 and 6990
 * are 59.90 and 69.90 yuan.
 */
const reduced = (price: number, original_price: number) => ({ price, original_price, discount_enabled: true })

/**
 * Spread at the start of an entry, so the entry can replace parts of it. The first membership
 * blanks the unit of days this way, and the free AI coins blank the picture.
 */
const member = { category: '会员', type_label: '会员', unit: '天' }
const coins = { category: 'AI币', type: 'ai_currency', type_label: 'AI币', unit: 'AI币', image: picture('coins') }
const tool = { category: '额度与道具' }

/**
 * Name and picture come from FRAMES, so the shop shows a frame as the profile does. A code that
 * isn't there gives empty texts instead of an error. Callers spread the result to add a tag or
 * stock.
 */
function frame(code: string, price: number, frame_days: number): Partial<ShopGoods> {
  const { name = '', src = '' } = FRAMES.find(other => other.code === code) ?? {}
  return {
    category: '头像框',
    type: 'avatar_frame',
    type_label: '头像框',
    name: `${name}头像框`,
    price,
    frame_code: code,
    frame_name: name,
    frame_src: src,
    frame_days,
  }
}

/** Prices are fen. */
const GOODS: Partial<ShopGoods>[] = [
  {
    ...member,
    name: '荣耀会员',
    type: 'vip_5',
    value: '0',
    unit: '',
    ...reduced(88_800, 128_800),
    tag_text: '至尊',
    tag_style: 'vip',
    stock: 18,
    per_user_limit: 1,
    image: picture('crown'),
  },
  {
    ...member,
    name: '星耀会员月卡',
    type: 'vip_4',
    value: '30',
    ...reduced(5990, 6990),
    ...several(12),
    tag_text: '精选',
    tag_style: 'featured',
    min_power: 2,
    image: picture('star'),
  },
  {
    ...coins,
    name: 'AI币 100 枚',
    value: '100',
    price: 1000,
    ...several(20),
    buy_num: 2,
    gift_num: 1,
    gift_order_limit: 50,
    gift_remaining_count: 23,
    tag_text: '热卖',
    tag_style: 'hot',
  },
  { ...frame('blossom', 1200, 90), tag_text: '上新', tag_style: 'new' },
  {
    ...tool,
    name: '卡密额度',
    type: 'kami',
    type_label: '额度',
    value: '1000',
    unit: '张',
    ...reduced(3000, 4000),
    ...several(50),
    tag_text: '特惠',
    tag_style: 'sale',
    image: picture('keys'),
  },
  {
    ...coins,
    name: '新人见面礼',
    value: '10',
    price: 0,
    per_user_limit: 1,
    image: '',
    tag_text: '限领一次',
    tag_style: 'new',
  },
  {
    ...member,
    name: '会员续期周卡',
    type: 'renew_vip',
    value: '7',
    price: 990,
    ...several(8),
    min_power: 1,
    image: picture('diamond'),
  },
  frame('cat', 1800, 0),
  frame('laurel', 600, 30),
  { ...frame('crown', 6600, 0), stock: 0, min_power: 4 },
  {
    ...tool,
    name: '改名卡',
    type: 'rename_cards',
    type_label: '道具',
    value: '1',
    unit: '张',
    price: 990,
    ...several(5),
    pay_balance_type: 'rmb',
    image: picture('nameCard'),
  },
  {
    ...tool,
    name: '代理名额',
    type: 'daili',
    type_label: '额度',
    value: '1',
    unit: '个',
    price: 1500,
    ...several(10),
    stock: 46,
    min_power: 2,
    pay_balance_type: 'rmb_tc',
    image: picture('team'),
  },
]

/**
 * Ids follow the position in GOODS, so the key quota in fifth place is 5, and inserting an article
 * renumbers those after it. An entry that names no stock gets -1, which is distinct from the 0 of
 * the crown frame. given comes last so that its values replace the defaults.
 */
export const shelves = store(() =>
  GOODS.map((given, index): ShopGoods => ({
    ...readGoods({ id: index + 1, stock: -1, pay_balance_type: 'common' }),
    ...given,
  })),
)
