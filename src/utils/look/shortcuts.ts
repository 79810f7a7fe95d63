/*
 * Holds the fixed catalogue of pages that can be offered as shortcuts, and reads the stored counts
 * of their use. An entry is known elsewhere by its key alone: the interface preferences store a
 * list of keys and check it against this catalogue when they are loaded. The catalogue is
 * constant, while the counts come from storage and are checked for their shape on each read.
 */
import { storage } from '@/platform/storage'

export interface ShortcutEntry {
  /**
   * Saved in users' preferences, so renaming a key makes `loadUiPrefs` drop that shortcut from
   * their lists.
   */
  key: string
  name: string
  subtitle: string
  desc: string
  badge?: string
  icon: string
  tone: 'blue' | 'cyan' | 'orange' | 'green' | 'purple' | 'red' | 'gold' | 'gray' | 'indigo'
  url: string
  /** Opens only for a signed-in developer. */
  protect?: true
  /** Listed only for developers with advanced access. */
  advanced?: true
}

/**
 * Keys must be unique, because `findShortcut` returns the first match. They are separate from the
 * function cards' keys: the settings page is 'settings' here but 'setting' in `FUNCTION_KEYS`.
 * Entries marked `advanced` are marked `protect` as well, while 'shop' and 'settings' carry
 * neither mark.
 */
export const SHORTCUT_CATALOG: readonly ShortcutEntry[] = [
  {
    key: 'app',
    name: '应用管理',
    subtitle: 'APP MANAGEMENT',
    desc: '核心应用配置与后台管理',
    badge: '核心',
    icon: '/static/res/app.png',
    tone: 'blue',
    url: '/pages/app-list/app-list',
    protect: true,
  },
  {
    key: 'kami',
    name: '卡密管理',
    subtitle: 'KAMI SYSTEM',
    desc: '生成、查询与导出卡密',
    badge: '安全',
    icon: '/static/res/kami.png',
    tone: 'cyan',
    url: '/pages/kami/kami',
    protect: true,
  },
  {
    key: 'qiandao',
    name: '每日签到',
    subtitle: 'DAILY CHECK-IN',
    desc: '连续签到领余额、卡密奖励',
    badge: '福利',
    icon: '/static/res/li.png',
    tone: 'orange',
    url: '/pages/qiandao/qiandao',
    protect: true,
  },
  {
    key: 'farm',
    name: '开心农场',
    subtitle: 'QQ FARM',
    desc: '种植浇水收获，还能偷好友的菜',
    badge: '玩法',
    icon: '/static/res/li.png',
    tone: 'green',
    url: '/pages/farm/farm',
    protect: true,
  },
  {
    key: 'netdisk',
    name: '直链网盘',
    subtitle: 'CLOUD NETDISK',
    desc: '文件直链与在线管理',
    badge: '极速',
    icon: '/static/res/pan.png',
    tone: 'purple',
    url: '/pages/netdisk/netdisk',
    protect: true,
  },
  {
    key: 'shop',
    name: '小卖铺',
    subtitle: 'SHOP',
    desc: '开通和续费云端服务',
    icon: '/static/res/icons/shop.svg',
    tone: 'red',
    url: '/pages/shop/shop',
  },
  {
    key: 'visualization',
    name: '数据中心',
    subtitle: 'DATA CENTER',
    desc: '应用与卡密数据一览',
    icon: '/static/res/tubiao/dsj.svg',
    tone: 'gold',
    url: '/pages/visualization/visualization',
    protect: true,
  },
  {
    key: 'wallet',
    name: '我的钱包',
    subtitle: 'WALLET',
    desc: '余额、转账与资产',
    icon: '/static/res/icons/wallet.svg',
    tone: 'blue',
    url: '/pages/wallet/wallet',
    protect: true,
  },
  {
    key: 'recharge',
    name: '在线充值',
    subtitle: 'RECHARGE',
    desc: '余额充值与到账',
    icon: '/static/res/icons/recharge.svg',
    tone: 'cyan',
    url: '/pages/recharge/recharge',
    protect: true,
  },
  {
    key: 'invite',
    name: '推广有奖',
    subtitle: 'INVITE',
    desc: '邀请好友获得奖励',
    icon: '/static/res/icons/invite.svg',
    tone: 'orange',
    url: '/pages/invite/invite',
    protect: true,
  },
  {
    key: 'workorder',
    name: '我的工单',
    subtitle: 'TICKETS',
    desc: '提交与查看工单',
    icon: '/static/res/icons/ticket.svg',
    tone: 'green',
    url: '/pages/workorder/list',
    protect: true,
  },
  {
    key: 'record',
    name: '收支明细',
    subtitle: 'RECORDS',
    desc: '余额变动一目了然',
    icon: '/static/res/icons/receipt.svg',
    tone: 'purple',
    url: '/pages/record/record',
    protect: true,
  },
  {
    key: 'leaderboard',
    name: '排行榜',
    subtitle: 'LEADERBOARD',
    desc: '赞助、余额与签到排名',
    icon: '/static/res/icons/trophy.svg',
    tone: 'gold',
    url: '/pages/leaderboard/leaderboard',
    protect: true,
  },
  {
    key: 'notification',
    name: '消息通知',
    subtitle: 'NOTICE',
    desc: '系统消息与提醒',
    icon: '/static/res/icons/bell.svg',
    tone: 'red',
    url: '/pages/notification/notification',
    protect: true,
  },
  {
    key: 'settings',
    name: '系统设置',
    subtitle: 'SETTINGS',
    desc: '主题、样式与账号',
    icon: '/static/res/icons/gear.svg',
    tone: 'gray',
    url: '/pages/settings/settings',
  },
  {
    key: 'variable',
    name: '变量管理',
    subtitle: 'VARIABLES',
    desc: '云端变量配置',
    badge: '配置',
    icon: '/static/res/tubiao/bianliang.svg',
    tone: 'indigo',
    url: '/pages/variable-list/variable-list',
    protect: true,
    advanced: true,
  },
  {
    key: 'cloud',
    name: '云端函数',
    subtitle: 'CLOUD FUNCTIONS',
    desc: '编写并执行云函数',
    badge: '代码',
    icon: '/static/res/img/code.png',
    tone: 'green',
    url: '/pages/cloud-function/cloud-function',
    protect: true,
    advanced: true,
  },
]

/**
 * Gives null for a key without an entry, which can happen with a key that was stored before its
 * entry was removed.
 */
export const findShortcut = (key: string) => SHORTCUT_CATALOG.find(entry => entry.key === key) ?? null

/** How often each shortcut was opened from the home page. */
export type ShortcutUsage = Record<string, number>

/**
 * Also names the property in `StoredValues` below, so the storage key and its type can't drift
 * apart. Changing the text leaves the counts stored so far behind.
 */
export const SHORTCUT_USAGE_KEY = 'norv_shortcut_usage'

declare module '@/platform/storage' {
  interface StoredValues {
    [SHORTCUT_USAGE_KEY]: ShortcutUsage
  }
}

export function loadShortcutUsage(): ShortcutUsage {
  // Typed as unknown to set the declared type aside: what is stored may have another shape, and
  // the compiler now demands the checks below.
  const usage: unknown = storage.get(SHORTCUT_USAGE_KEY)
  // The first test excludes null, whose `typeof` is also 'object', and the last excludes arrays.
  // The fallback is a new object each time, so callers don't share it. A shortcut without a count
  // reads as undefined, not as 0.
  return usage && typeof usage === 'object' && !Array.isArray(usage) ? (usage as ShortcutUsage) : {}
}
