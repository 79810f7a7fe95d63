/*
 * Serves the platform's announcements as a list and one by one. Each world gets its notices from
 * the demo table, and each notice holds the set of accounts that have read it. Opening a notice
 * adds the account to that set, from which the list later works out `is_read` and the unread
 * count.
 */
import type { PlatformNoticeOperations } from '../../src/api/community/platform-notices'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { store, type Account } from '../world'
import { workOrdersOf } from './work-orders'

/**
 * The place in this table sets id and age: the first of the seven gets id 7 and is 0.1 days old,
 * the second gets id 6 and is 2.8 days old.
 */
const DEMO_NOTICES: [type: number, title: string, summary: string][] = [
  [0, '云函数运行环境升级完成', '执行速度提升约 40%，现有函数无需改动。'],
  [2, '岁末签到活动开启', '连续签到 7 天可领取改名卡和 AI 币。'],
  [1, '卡密导出新增 CSV 格式', '可直接导入主流发卡平台。'],
  [3, '会员权益更新', '钻石会员的网盘空间提升至 20GB。'],
  [4, '代理折扣设置上线', '现在可以按应用为代理单独定价。'],
  [0, '例行维护通知', '本周三 02:00 至 02:30 维护，验证接口不受影响。'],
  [5, '会员即将到期提醒', '提前续费可保留当前全部权益。'],
]

const letter = (
  summary: string,
  seed: string,
) => `<p>亲爱的开发者：</p><p><b>${summary}</b></p><img src="/random_image.php?seed=notice-${seed}" alt="">
<h3>你可能想知道</h3><ul><li>已发出的卡密和在线用户不受影响</li><li>遇到问题可在「我的工单」联系客服</li></ul><p>感谢你一直以来的支持。</p>`

/** Newest first; the two newest are unread. */
export const platformNotices = store(world =>
  DEMO_NOTICES.map(([type, title, summary], place) => ({
    id: DEMO_NOTICES.length - place,
    type,
    title,
    summary,
    addtime: writeServiceTime(Date.now() - (place * 2.7 + 0.1) * DAY_MS),
    readBy: new Set<Account>(place < 2 ? [] : world.accounts),
  })),
)

export const platformNoticeList: Area<PlatformNoticeOperations> = world => ({
  message_list({ page }, { account }) {
    // `readBy` is taken out so that other accounts don't reach the answer. The unread count below
    // covers all notices, not just the page.
    const notices = platformNotices(world).map(({ readBy, ...notice }) => ({ ...notice, is_read: readBy.has(account) }))
    // Status 1 is an order that waits for the user. Asking for the orders also delivers staff
    // answers that have fallen due.
    const waiting = workOrdersOf(world, account).filter(({ status }) => status === 1)
    return ok({
      ...pageOf(notices, { page }),
      unread_count: notices.filter(({ is_read }) => !is_read).length,
      pending_workorder_count: waiting.length,
    })
  },

  message_detail({ id }, { account }) {
    const { type, title, summary, addtime, readBy } =
      platformNotices(world).find(notice => notice.id === Number(id)) ?? refuse('消息不存在或已删除')
    readBy.add(account)
    return ok({ type, title, addtime, content: letter(summary, id) })
  },
})
