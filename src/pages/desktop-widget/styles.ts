/**
 * Lists the looks of the desktop widget for each size, and finds the size that a stored layout
 * belongs to.
 */
export type WidgetSize = 'small' | 'large'

/**
 * `value` is the layout's stored name and must begin with its size, because `sizeOf` reads the
 * size from it.
 */
export interface WidgetStyle {
  value: string
  name: string
  desc: string
  theme: 'aurora' | 'mint' | 'obsidian' | 'minimal'
}

/**
 * The tuple type demands at least one style per size; the first is the one selected when the size
 * is switched.
 */
export const STYLES: Record<WidgetSize, [WidgetStyle, ...WidgetStyle[]]> = {
  small: [
    { value: 'small_compact', name: '迷你信息', desc: '余额 / 消息紧凑展示', theme: 'aurora' },
    { value: 'small_checkin', name: '签到胶囊', desc: '突出连续签到天数', theme: 'mint' },
    { value: 'small_dark', name: '黑曜简报', desc: '深色高级质感', theme: 'obsidian' },
  ],
  large: [
    { value: 'large_overview', name: '账户总览', desc: '余额 + 卡密 + 应用 + 签到', theme: 'aurora' },
    { value: 'large_calendar', name: '签到日历', desc: '本月签到日历 + 连续天数', theme: 'mint' },
    { value: 'large_stats', name: '实时统计', desc: '在线人数与激活数据', theme: 'obsidian' },
    { value: 'large_grid', name: '快捷入口', desc: '八宫格常用功能直达', theme: 'minimal' },
  ],
}

/**
 * Whatever doesn't begin with "small" counts as large, including an unknown layout: `small_dark`
 * is small, `large_grid` is large.
 */
export const sizeOf = (layout: string): WidgetSize => (layout.startsWith('small') ? 'small' : 'large')
