/*
 * Lists the functions that the personal centre can offer, each with its name, icon, colour and
 * target page. The catalogue holds the details under the function's key, and `functionOf` joins
 * the two into a complete entry. The simple layout's grid is built from it once, when the module
 * loads, so the catalogue has to be defined above it. `rename` and `logout` have no page and
 * depend on the personal centre to act on the tap.
 */
import type { FunctionKey } from '@/utils/look/mine-layout'
import type { ShortcutEntry } from '@/utils/look/shortcuts'

/**
 * An entry as the page receives it, with its own key, so that a tap can be told apart even where
 * there is no `url`.
 */
export interface MineFunctionEntry {
  key: FunctionKey
  name: string
  icon: string
  /**
   * Taken from the shortcut type, so that both accept the same set of colours.
   */
  tone: ShortcutEntry['tone']
  /** Without one, the personal centre handles the tap itself. */
  url?: string
  /** Needs no sign-in. */
  open?: true
}

/**
 * The `Record` type makes the compiler demand an entry for every `FunctionKey`, so a new key has
 * to be described here before the program compiles. The order of the entries has no effect on the
 * simple grid, which has its own list. The key is left out of the values because the property name
 * already gives it.
 */
const CATALOGUE: Record<FunctionKey, Omit<MineFunctionEntry, 'key'>> = {
  wallet: { name: '我的钱包', icon: '/static/res/icons/wallet.svg', tone: 'blue', url: '/pages/wallet/wallet' },
  sponsor: { name: '赞助支持', icon: '/static/res/icons/heart.svg', tone: 'red', url: '/pages/sponsor/sponsor' },
  recharge: { name: '在线充值', icon: '/static/res/icons/recharge.svg', tone: 'cyan', url: '/pages/recharge/recharge' },
  kami: { name: '卡密管理', icon: '/static/res/icons/card.svg', tone: 'cyan', url: '/pages/kami/kami' },
  app: { name: '应用管理', icon: '/static/res/icons/apps.svg', tone: 'blue', url: '/pages/app-list/app-list' },
  'app-recycle': {
    name: '应用回收站',
    icon: '/static/res/icons/recycle.svg',
    tone: 'gray',
    url: '/pages/app-list/recycle',
  },
  record: { name: '收支明细', icon: '/static/res/icons/receipt.svg', tone: 'purple', url: '/pages/record/record' },
  'admin-gifts': {
    name: '我的礼品',
    icon: '/static/res/icons/gift.svg',
    tone: 'gold',
    url: '/pages/discover/admin-gift-records',
  },
  transfer: { name: '余额转账', icon: '/static/res/icons/swap.svg', tone: 'green', url: '/pages/transfer/transfer' },
  'qq-bind': { name: 'QQ绑定', icon: '/static/res/QQ.svg', tone: 'cyan', url: '/pages/mine/qq-bind' },
  rename: { name: '自助改名', icon: '/static/res/icons/edit.svg', tone: 'indigo' },
  invite: { name: '推广有奖', icon: '/static/res/icons/invite.svg', tone: 'orange', url: '/pages/invite/invite' },
  shop: { name: '小卖铺', icon: '/static/res/icons/shop.svg', tone: 'red', url: '/pages/shop/shop', open: true },
  'lianghao-mall': { name: '靓号商城', icon: '/static/res/icons/shop.svg', tone: 'gold', url: '/pages/lianghao/mall' },
  'lianghao-manage': {
    name: '我的靓号',
    icon: '/static/res/icons/idcard.svg',
    tone: 'indigo',
    url: '/pages/lianghao/manage',
  },
  activity: {
    name: '活动中心',
    icon: '/static/res/icons/flag.svg',
    tone: 'orange',
    url: '/pages/discover/activity',
    open: true,
  },
  workorder: { name: '我的工单', icon: '/static/res/icons/ticket.svg', tone: 'green', url: '/pages/workorder/list' },
  signin: { name: '每日签到', icon: '/static/res/icons/checkin.svg', tone: 'orange', url: '/pages/qiandao/qiandao' },
  farm: { name: '开心农场', icon: '/static/res/icons/flag.svg', tone: 'green', url: '/pages/farm/farm' },
  netdisk: { name: '直链网盘', icon: '/static/res/icons/cloud.svg', tone: 'purple', url: '/pages/netdisk/netdisk' },
  notification: {
    name: '消息通知',
    icon: '/static/res/icons/bell.svg',
    tone: 'red',
    url: '/pages/notification/notification',
  },
  agent: { name: '代理管理', icon: '/static/res/icons/users.svg', tone: 'indigo', url: '/pages/agent-list/agent-list' },
  visualization: {
    name: '可视化大数据',
    icon: '/static/res/icons/chart.svg',
    tone: 'gold',
    url: '/pages/visualization/visualization',
  },
  setting: {
    name: '系统设置',
    icon: '/static/res/icons/gear.svg',
    tone: 'gray',
    url: '/pages/settings/settings',
    open: true,
  },
  logout: { name: '退出登录', icon: '/static/res/icons/logout.svg', tone: 'red' },
}

/**
 * Builds a new object on each call, so changing an entry leaves the catalogue as it is.
 */
export const functionOf = (key: FunctionKey): MineFunctionEntry => ({ key, ...CATALOGUE[key] })

/** The fixed grid of the simple layout. */
export const SIMPLE_SERVICES = (
  [
    'wallet',
    'recharge',
    'sponsor',
    'record',
    'lianghao-mall',
    'lianghao-manage',
    'invite',
    'workorder',
    'qq-bind',
    'notification',
    'signin',
    'farm',
    'setting',
  ] as const
).map(functionOf)
