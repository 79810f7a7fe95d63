/*
 * Describes the membership levels and works out which of them a member can choose. The options
 * depend on his present level alone, and a level that can't be bought here is replaced by a
 * notice.
 */
import { MEMBER_LEVELS, TOP_LEVEL } from '@/api/account/profile'
import type { Finish } from '@/components/shop/metal-card.vue'

/**
 * The position matters: `levelOptions` looks up a power here as an index, so 0 to 5 are known.
 */
export const LEVELS: { finish: Finish; icon: string; privileges: string }[] = [
  { finish: 'pearl', icon: '荣', privileges: '可创建应用1个，送100张卡密额度' },
  { finish: 'silver', icon: '银', privileges: '可创建应用3个，支持接口独立配置、备注功能' },
  { finish: 'gold', icon: '金', privileges: '可创建应用5个，支持试用卡密、设备拉黑、发展代理' },
  { finish: 'sapphire', icon: '钻', privileges: '可创建应用10个，支持自定义DIY模板、变量功能、云端函数' },
  { finish: 'aurora', icon: '星', privileges: '可创建应用20个，支持应用回收、卡密回收' },
  { finish: 'onyx', icon: '荣', privileges: '可创建应用30个，免费开通所有接口' },
]

/** One entry of the level picker. With the value 0 it is a notice, and buys nothing. */
export interface LevelOption {
  value: number
  label: string
  name: string
  badge: string
  description: string
}

export const SOLD_IN_SHOP = '最高等级 VIP 已移至小卖铺购买'
export const SHOP_NOTICE: LevelOption = {
  value: 0,
  label: '荣耀会员请前往小卖铺购买',
  name: '荣耀会员',
  badge: '小卖铺',
  description: SOLD_IN_SHOP,
}
const TOP_NOTICE: LevelOption = {
  value: 0,
  label: '恭喜！当前已达到最高等级！',
  name: '恭喜！当前已达到最高等级！',
  badge: '',
  description: '当前已达到最高等级',
}

/** A member renews his level or goes one up, never further. */
export function levelOptions(power: number): LevelOption[] {
  if (power === TOP_LEVEL) return [TOP_NOTICE]
  if (!LEVELS[power]) return []
  // `filter(Boolean)` drops level 0, which can't be renewed: power 0 leaves [1], while power 2
  // gives [2, 3].
  return [power, power + 1].filter(Boolean).map(value => {
    const name = MEMBER_LEVELS[value] ?? ''
    // Can only be the step up, since a member already at the top has returned above.
    if (value === TOP_LEVEL) return SHOP_NOTICE
    if (value === power)
      return { value, name, label: `${name}(续费)`, badge: '续费', description: '延长当前会员有效期，权益保持不变' }
    return {
      value,
      name,
      label: `${name}(${power ? '升级' : '开通'})`,
      badge: '升级',
      description: '升级后立即获得更高等级会员权益',
    }
  })
}
