/*
 * Holds the static catalogue of the "more" page: four quick cards and the titled groups of entries
 * below them. Both are built through one helper that fills in the common defaults, so an entry
 * spells out only what departs from them. Nothing here navigates or checks a sign-in; the flags
 * merely tell the code that opens an entry what it has to ask for first.
 */
import type { ShortcutEntry } from '@/utils/look/shortcuts'

/**
 * One tile. The `url` doesn't identify it: the interface list and the developer documentation both
 * lead to `/pages/jklist/jklist`, so a key for rendering or lookup needs the title as well.
 */
export interface MoreEntry {
  title: string
  desc: string
  iconSvg: string
  /**
   * Tied to the tones of the shortcuts, so a colour must exist there before an entry can use it.
   */
  theme: ShortcutEntry['tone']
  url: string
  /** Opens only for a signed-in developer. */
  auth: boolean
  tag?: 'NEW' | 'HOT'
  /** Belongs to one application, which is asked for first. */
  ofApp?: true
}
/**
 * A titled section; its items appear here in the order in which they are written.
 */
export interface MoreGroup {
  title: string
  note: string
  items: MoreEntry[]
}

/**
 * Entries require a signed-in developer unless told otherwise. `more` is spread last, so it
 * overrides the default: `{ auth: false }` makes an entry public, while `{ tag: 'NEW' }` leaves
 * `auth` at true.
 */
const entry = (
  title: string,
  desc: string,
  iconSvg: string,
  theme: MoreEntry['theme'],
  url: string,
  more: Partial<MoreEntry> = {},
): MoreEntry => ({ title, desc, iconSvg, theme, url, auth: true, ...more })

/**
 * All four keep the default and need a sign-in.
 */
export const quickCards = [
  entry('应用管理', '管理你的验证应用', '/static/res/icons/apps.svg', 'blue', '/pages/app-list/app-list'),
  entry('卡密管理', '查看与维护卡密', '/static/res/icons/card.svg', 'orange', '/pages/kami/kami'),
  entry('直链网盘', '文件与直链服务', '/static/res/icons/cloud.svg', 'cyan', '/pages/netdisk/netdisk'),
  entry('我的工单', '反馈问题与进度', '/static/res/icons/ticket.svg', 'purple', '/pages/workorder/list'),
]

/**
 * Only the shop and the number mall, both in the last group, open without a sign-in. The two
 * entries marked `ofApp` share one page and need an application chosen beforehand.
 */
export const groups: MoreGroup[] = [
  {
    title: '运营工具',
    note: '管理与数据',
    items: [
      entry('用户管理', '查看应用用户与配置', '/static/res/icons/users.svg', 'blue', '/pages/app-user/app-user'),
      entry(
        '变量管理',
        '维护应用变量数据',
        '/static/res/icons/sliders.svg',
        'purple',
        '/pages/variable-list/variable-list',
      ),
      entry(
        '云端函数',
        '管理云端执行逻辑',
        '/static/res/icons/code.svg',
        'cyan',
        '/pages/cloud-function/cloud-function',
      ),
      entry('接口列表', '接口能力统一管理', '/static/res/icons/plug.svg', 'green', '/pages/jklist/jklist', {
        ofApp: true,
      }),
    ],
  },
  {
    title: '账号与资产',
    note: '钱包服务',
    items: [
      entry('我的钱包', '查看余额与快捷操作', '/static/res/icons/wallet.svg', 'gold', '/pages/wallet/wallet'),
      entry('在线充值', '使用在线支付充值', '/static/res/icons/recharge.svg', 'orange', '/pages/recharge/recharge'),
      entry('赞助支持', '支持平台持续发展', '/static/res/icons/heart.svg', 'red', '/pages/sponsor/sponsor', {
        tag: 'NEW',
      }),
      entry('排行榜', '查看赞助与余额排行', '/static/res/icons/trophy.svg', 'blue', '/pages/leaderboard/leaderboard', {
        tag: 'HOT',
      }),
      entry('会员中心', '查看会员权益', '/static/res/icons/crown.svg', 'purple', '/pages/member/member'),
      entry(
        '桌面小组件',
        '把常用信息放到手机桌面',
        '/static/res/icons/widget.svg',
        'cyan',
        '/pages/desktop-widget/desktop-widget',
        { tag: 'NEW' },
      ),
    ],
  },
  {
    title: '社区与活动',
    note: '互动入口',
    items: [
      entry('在线聊天室', '进入群聊与私聊', '/static/res/icons/chat.svg', 'cyan', '/pages/chat/chat'),
      entry('消息通知', '查看系统与互动通知', '/static/res/icons/bell.svg', 'red', '/pages/notification/notification'),
      entry('每日签到', '领取每日奖励', '/static/res/icons/checkin.svg', 'gold', '/pages/qiandao/qiandao'),
      entry('开心农场', '种植浇水收获偷菜', '/static/res/icons/flag.svg', 'green', '/pages/farm/farm'),
      entry('推广有奖', '邀请好友获得奖励', '/static/res/icons/invite.svg', 'green', '/pages/invite/invite'),
    ],
  },
  {
    title: '发现更多',
    note: '公开服务',
    items: [
      entry('小卖铺', '购买头像框与权益', '/static/res/icons/shop.svg', 'orange', '/pages/shop/shop', { auth: false }),
      entry('靓号商城', '挑选专属靓号', '/static/res/icons/idcard.svg', 'gold', '/pages/lianghao/mall', {
        auth: false,
      }),
      entry(
        '可视化大数据',
        '查看数据展示面板',
        '/static/res/icons/chart.svg',
        'blue',
        '/pages/visualization/visualization',
      ),
      // Each interface leads to its own documentation.
      entry('开发文档', '查看接入说明', '/static/res/icons/file.svg', 'gray', '/pages/jklist/jklist', { ofApp: true }),
    ],
  },
]
