/*
 * Builds the table that gives each page path its title, settings and loader. A small helper
 * assembles the entries when the module is evaluated, but building the table runs no loader: a
 * page's code is requested when its loader is called. The splash page is the exception, since a
 * static import has already brought it in. The start code takes the first address from entry 0 and
 * hands the whole table to the page system, while the idle preloading walks the paths in table
 * order. Two workshop pages join the end when `__WORKSHOP__` is set.
 */
import * as splash from '@/pages/splash/splash.vue'
import type { RouteEntry } from '@/platform/pages'

/**
 * Shared by the entries whose pages turn on pull-to-refresh. Entries without it lack the key
 * altogether, rather than holding `false`, so code that reads `enablePullDownRefresh` has to cope
 * with `undefined`. The object is copied into each entry, so changing one entry later leaves the
 * others as they were, while an edit here reaches all pages that use `pull` or `pullAndReach`.
 * `pages/qiandao/records` spreads it into a literal of its own to add `backgroundTextStyle`, and
 * so follows an edit here too.
 */
const pull = { enablePullDownRefresh: true }
/**
 * Pages with `reach` or `pullAndReach` all get the distance 50 from here, so a new number changes
 * every one of them. A page that needs its own distance can pass a literal such as `{ ...pull,
 * onReachBottomDistance: 80 }` instead. Entries with neither constant lack the key, and this table
 * sets no default for them. `kmset`, `jklist` and `netdisk` take this constant alone, so they have
 * the distance without pull-to-refresh.
 */
const reach = { onReachBottomDistance: 50 }
/**
 * Spreading makes a new object, here `{ enablePullDownRefresh: true, onReachBottomDistance: 50 }`,
 * and leaves `pull` and `reach` untouched. The two share no key, so their order makes no
 * difference now; if a key were ever put in both, the value from `reach` would win because it is
 * spread last. The values are copied when this line runs, so it has to stay below both constants,
 * and all three have to stay above `ROUTES`, whose entries read them during module evaluation. The
 * `route` function is hoisted and has no such limit.
 */
const pullAndReach = { ...pull, ...reach }

/**
 * Takes the loader as a function so that an entry can be made without starting a download; passing
 * `import(...)` directly would request every page as soon as the table is built. Each `import()`
 * spells out its address, though it resembles `path`, because the bundler finds the separate
 * chunks by reading these literals. `path` has no leading slash: `entryUrl` adds one. Preloading
 * compares path beginnings, so the lead `pages/kami/` selects `kmset`, `kami`, `private-data`,
 * `recycle` and `device`, in that order. Before renaming a path, check code that matches routes by
 * text, such as `atEntrance`.
 */
function route(path: string, title: string, settings: Partial<RouteEntry>, load: RouteEntry['load']): RouteEntry {
  // Settings are spread last, so a key in them replaces the argument of the same name:
  // `Partial<RouteEntry>` also admits `path`, `title` and `load`, and even an explicit `undefined`
  // would overwrite the value before it. With `{}` the entry has just the three named keys; with
  // `pull` it gains `enablePullDownRefresh: true`. Each call returns a fresh object, but the copy
  // is shallow, so a nested object placed in a shared constant would be the same one in all
  // entries that use it.
  return { path, title, load, ...settings }
}

/** Every page of the app. The entry page comes first, and is part of the main bundle. */
export const ROUTES: readonly RouteEntry[] = [
  // Start
  route('pages/splash/splash', '', {}, async () => splash),
  route('pages/mode-select/mode-select', '选择模式', {}, () => import('@/pages/mode-select/mode-select.vue')),
  route('pages/error/error', '网络错误', {}, () => import('@/pages/error/error.vue')),
  route('pages/webview/webview', '加载中...', {}, () => import('@/pages/webview/webview.vue')),

  // Getting in
  route('pages/login/login', '登录', {}, () => import('@/pages/login/login.vue')),
  route('pages/login/qr-confirm', '确认登录', {}, () => import('@/pages/login/qr-confirm.vue')),
  route('pages/register/register', '注册', {}, () => import('@/pages/register/register.vue')),
  route('pages/quick-login/quick-login', '快速登录', {}, () => import('@/pages/quick-login/quick-login.vue')),
  route(
    'pages/reset-password/reset-password',
    '重置密码',
    {},
    () => import('@/pages/reset-password/reset-password.vue'),
  ),

  // Security
  route('pages/settings/account-security', '账号与安全', {}, () => import('@/pages/settings/account-security.vue')),
  route('pages/settings/login-devices', '登录设备', pull, () => import('@/pages/settings/login-devices.vue')),

  // Home and the personal centre
  route('pages/index/index', '', {}, () => import('@/pages/index/index.vue')),
  route('pages/more/more', '', {}, () => import('@/pages/more/more.vue')),
  route('pages/mine/mine', '', {}, () => import('@/pages/mine/mine.vue')),
  route('pages/mine/edit-profile', '', {}, () => import('@/pages/mine/edit-profile.vue')),

  // Looks
  route('pages/settings/home-style', '自定义首页', {}, () => import('@/pages/settings/home-style.vue')),
  route('pages/settings/motion', '界面与动效', {}, () => import('@/pages/settings/motion.vue')),
  route('pages/settings/motion-demo', '动效演示', {}, () => import('@/pages/settings/motion-demo.vue')),

  // Settings and extras
  route('pages/settings/settings', '', {}, () => import('@/pages/settings/settings.vue')),
  route('pages/settings/about', '关于 APP', {}, () => import('@/pages/settings/about.vue')),
  route('pages/settings/transfer-arrival', '转账与转让方式', {}, () => import('@/pages/settings/transfer-arrival.vue')),
  route('pages/mine/qq-bind', 'QQ机器人绑定', {}, () => import('@/pages/mine/qq-bind.vue')),
  route('pages/music/music', '背景音乐', {}, () => import('@/pages/music/music.vue')),
  route(
    'pages/visualization/visualization',
    '可视化大数据',
    {},
    () => import('@/pages/visualization/visualization.vue'),
  ),
  route('pages/desktop-widget/desktop-widget', '', {}, () => import('@/pages/desktop-widget/desktop-widget.vue')),

  // Applications
  route('pages/app-list/app-list', '应用管理', pullAndReach, () => import('@/pages/app-list/app-list.vue')),
  route(
    'pages/sample-preview/sample-preview',
    '示例预览',
    {},
    () => import('@/pages/sample-preview/sample-preview.vue'),
  ),
  route('pages/kami/kmset', '卡密配置', reach, () => import('@/pages/kami/kmset.vue')),

  // Cloud variables and functions
  route(
    'pages/variable-list/variable-list',
    '变量管理',
    pullAndReach,
    () => import('@/pages/variable-list/variable-list.vue'),
  ),
  route('pages/variable-list/variable-edit', '编辑变量', {}, () => import('@/pages/variable-list/variable-edit.vue')),
  route(
    'pages/cloud-function/cloud-function',
    '云端函数',
    pullAndReach,
    () => import('@/pages/cloud-function/cloud-function.vue'),
  ),
  route(
    'pages/cloud-function/cloud-function-edit',
    '编辑云端函数',
    {},
    () => import('@/pages/cloud-function/cloud-function-edit.vue'),
  ),
  route(
    'pages/cloud-function/cloud-function-execute',
    '执行云端函数',
    {},
    () => import('@/pages/cloud-function/cloud-function-execute.vue'),
  ),

  // Bins and transfers of applications
  route('pages/app-list/recycle', '应用回收站', pullAndReach, () => import('@/pages/app-list/recycle.vue')),
  route('pages/app-transfer/app-transfer', '应用转让', {}, () => import('@/pages/app-transfer/app-transfer.vue')),
  route('pages/app-transfer/records', '应用转让记录', pullAndReach, () => import('@/pages/app-transfer/records.vue')),

  // End users and interfaces
  route('pages/app-user/app-user', '用户管理', pullAndReach, () => import('@/pages/app-user/app-user.vue')),
  route('pages/app-user/user-config', '用户配置', {}, () => import('@/pages/app-user/user-config.vue')),
  route('pages/jklist/jklist', '接口列表', reach, () => import('@/pages/jklist/jklist.vue')),
  route('pages/doc/doc', '开发文档', pull, () => import('@/pages/doc/doc.vue')),

  // Card keys
  route('pages/kami/kami', '卡密管理', pullAndReach, () => import('@/pages/kami/kami.vue')),
  route('pages/kami/private-data', '私有数据管理', pullAndReach, () => import('@/pages/kami/private-data.vue')),
  route('pages/kami/recycle', '卡密回收站', pullAndReach, () => import('@/pages/kami/recycle.vue')),
  route('pages/kami/device', '设备管理', pullAndReach, () => import('@/pages/kami/device.vue')),

  // The reseller's console
  route('pages/agent/index', '代理商端', {}, () => import('@/pages/agent/index.vue')),
  route('pages/agent/kami', '卡密管理', pull, () => import('@/pages/agent/kami.vue')),
  route('pages/agent/apps', '应用管理', pull, () => import('@/pages/agent/apps.vue')),
  route('pages/agent/mine', '个人中心', {}, () => import('@/pages/agent/mine.vue')),
  route('pages/agent/settings', 'App设置', {}, () => import('@/pages/agent/settings.vue')),
  route('pages/agent/login', '代理登录', {}, () => import('@/pages/agent/login.vue')),
  route('pages/agent/register', '代理注册', {}, () => import('@/pages/agent/register.vue')),
  route('pages/agent/reset-password', '找回代理密码', {}, () => import('@/pages/agent/reset-password.vue')),

  // A developer's resellers
  route('pages/agent-list/agent-list', '代理列表', pullAndReach, () => import('@/pages/agent-list/agent-list.vue')),
  route('pages/agent-list/agent-config', '代理配置', {}, () => import('@/pages/agent-list/agent-config.vue')),
  route('pages/agent-kami/agent-kami', '代理卡密管理', pullAndReach, () => import('@/pages/agent-kami/agent-kami.vue')),

  // Wallet
  route('pages/wallet/wallet', '', {}, () => import('@/pages/wallet/wallet.vue')),
  route('pages/record/record', '', {}, () => import('@/pages/record/record.vue')),
  route('pages/recharge/recharge', '在线充值', {}, () => import('@/pages/recharge/recharge.vue')),
  route('pages/transfer/transfer', '余额转账', {}, () => import('@/pages/transfer/transfer.vue')),
  route('pages/transfer/records', '转账记录', pull, () => import('@/pages/transfer/records.vue')),
  route('pages/sponsor/sponsor', '赞助支持', pull, () => import('@/pages/sponsor/sponsor.vue')),

  // Shop and membership
  route('pages/shop/shop', '小卖铺', pullAndReach, () => import('@/pages/shop/shop.vue')),
  route('pages/lianghao/mall', '靓号商城', pullAndReach, () => import('@/pages/lianghao/mall.vue')),
  route('pages/lianghao/manage', '我的靓号', pull, () => import('@/pages/lianghao/manage.vue')),
  route('pages/member/member', '', {}, () => import('@/pages/member/member.vue')),
  route('pages/leaderboard/leaderboard', '排行榜', pull, () => import('@/pages/leaderboard/leaderboard.vue')),
  route('pages/invite/invite', '邀请有奖', pullAndReach, () => import('@/pages/invite/invite.vue')),

  // Chats
  route('pages/discover/discover', '', {}, () => import('@/pages/discover/discover.vue')),
  route('pages/chat/chat', '在线聊天室', {}, () => import('@/pages/chat/chat.vue')),
  route('pages/chat/red-packet', '发红包', {}, () => import('@/pages/chat/red-packet.vue')),

  // Groups, people and the inbox
  route('pages/chat/manage', '聊天室管理', {}, () => import('@/pages/chat/manage.vue')),
  route('pages/chat/user', '用户主页', {}, () => import('@/pages/chat/user.vue')),
  route('pages/chat/report', '举报用户', {}, () => import('@/pages/chat/report.vue')),
  route('pages/chat/profile', '聊天信息', {}, () => import('@/pages/chat/profile.vue')),
  route('pages/chat/group-members', '群成员', {}, () => import('@/pages/chat/group-members.vue')),
  route('pages/chat/group-search', '搜索群聊', {}, () => import('@/pages/chat/group-search.vue')),
  route('pages/chat/group-create', '创建群聊', {}, () => import('@/pages/chat/group-create.vue')),
  route('pages/chat/notice-manage', '群公告', {}, () => import('@/pages/chat/notice-manage.vue')),
  route('pages/notification/notification', '通知', {}, () => import('@/pages/notification/notification.vue')),
  route('pages/notification/detail', '通知详情', {}, () => import('@/pages/notification/detail.vue')),
  route('pages/workorder/list', '我的工单', {}, () => import('@/pages/workorder/list.vue')),
  route('pages/workorder/add', '提交工单', {}, () => import('@/pages/workorder/add.vue')),
  route('pages/workorder/detail', '工单详情', {}, () => import('@/pages/workorder/detail.vue')),

  // The assistant
  route('pages/ai-assistant/ai-assistant', 'AI 助手', {}, () => import('@/pages/ai-assistant/ai-assistant.vue')),

  // Netdisk
  route('pages/netdisk/netdisk', '直链网盘', reach, () => import('@/pages/netdisk/netdisk.vue')),
  route('pages/netdisk/netdisk_stats', '网盘统计', {}, () => import('@/pages/netdisk/netdisk_stats.vue')),

  // Rewards
  route('pages/qiandao/qiandao', '', {}, () => import('@/pages/qiandao/qiandao.vue')),
  route(
    'pages/qiandao/records',
    '',
    { ...pull, backgroundTextStyle: 'dark' },
    () => import('@/pages/qiandao/records.vue'),
  ),
  route('pages/farm/farm', '', {}, () => import('@/pages/farm/farm.vue')),
  route('pages/farm/visit', '', {}, () => import('@/pages/farm/visit.vue')),
  route('pages/discover/activity', '', {}, () => import('@/pages/discover/activity.vue')),
  route('pages/discover/activity-gift', '', {}, () => import('@/pages/discover/activity-gift.vue')),
  route('pages/discover/activity-gift-records', '', {}, () => import('@/pages/discover/activity-gift-records.vue')),
  route('pages/discover/admin-gift-records', '', pullAndReach, () => import('@/pages/discover/admin-gift-records.vue')),

  // The pieces that pages are made of; only development and tests can open it.
  ...(__WORKSHOP__
    ? [
        route('pages/workshop/workshop', '组件工坊', {}, () => import('@/pages/workshop/workshop.vue')),
        route('pages/workshop/thousand-keys', '一千张卡密', {}, () => import('@/pages/workshop/thousand-keys.vue')),
      ]
    : []),
]
