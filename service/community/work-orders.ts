/*
 * Runs support tickets between a user and simulated staff. An order goes back and forth between
 * waiting for the staff and waiting for the user until the user completes it. No timer is
 * involved: a staff answer gets a due time and is added the next time the owner's orders are read.
 * Every handler that needs an order therefore goes through `workOrdersOf`, which brings the status
 * up to date first.
 */
import { DAY_MS, serviceDay, writeServiceTime } from '../../src/api/time'
import { WORK_ORDER_TYPES, type WorkOrderOperations, type WorkOrderReply } from '../../src/api/community/work-orders'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { store, type Account, type World } from '../world'
import { keepPicture } from './files'

interface Order {
  id: number
  owner: Account
  type: number
  content: string
  pictures: string[]
  time: number
  /**
   * 0 waits for the staff, 1 waits for the user, 2 is finished.
   */
  status: number
  replies: WorkOrderReply[]
  /** When the demo's staff will answer. */
  answerAt?: number
}

/**
 * Orders per minute and per day for one account; replies aren't counted.
 */
const LIMITS = { minute_limit: 1, day_limit: 5 }
const ANSWER_MS = 15_000

/** The request, then the staff and the user by turns. */
const DEMO_ORDERS: [daysAgo: number, type: number, status: number, ...thread: string[]][] = [
  [41, 2, 2, '购买云变量接口时提示等级不足，我已经是黄金会员了', '会员状态同步有延迟，已为你手动刷新，请再试一次。'],
  [
    19,
    3,
    2,
    '希望卡密导出能支持 CSV 格式，方便导入发卡平台',
    '感谢建议，已排入下个版本。',
    '太好了，期待！',
    'CSV 导出已上线，欢迎体验。',
  ],
  [
    2.2,
    1,
    1,
    '昨晚用支付宝充值 50 元，已经扣款但余额没有变化',
    '你好，请提供支付时间，我们马上核对。',
    '大约是 21:40',
    '这个时段有两笔相同金额的订单，麻烦再补充一下商户订单号的后六位。',
  ],
  [1.1, 4, 0, '云函数返回的中文在易语言客户端里显示为乱码，编码已设置为 UTF-8'],
]

/**
 * Only the first account starts with demo orders; the others start with none.
 */
const orders = store((world): Order[] =>
  world.accounts.slice(0, 1).flatMap(owner =>
    DEMO_ORDERS.map(([daysAgo, type, status, content = '', ...thread], place) => {
      const time = Date.now() - daysAgo * DAY_MS
      // The request itself has been split off as `content`, so the staff has the even turns. Each
      // turn comes 25 minutes after the one before.
      const replies = thread.map((content, turn) => ({
        is_kf: turn % 2 === 0,
        content,
        time: writeServiceTime(time + (turn + 1) * 1_500_000),
      }))
      return { id: place + 1, owner, type, status, content, pictures: [], time, replies }
    }),
  ),
)

/** Newest first. */
export function workOrdersOf(world: World, account: Account) {
  // `filter` copies the list but not the orders: `reverse` doesn't disturb the stored order, while
  // the changes below do last.
  const own = orders(world)
    .filter(({ owner }) => owner === account)
    .reverse()
  for (const order of own) {
    // An order without `answerAt` counts as due at infinity, so the open demo order gets no
    // automatic answer.
    if (!world.lively || order.status !== 0 || (order.answerAt ?? Infinity) > Date.now()) continue
    // The reply bears the time at which it was due, not the time of this reading.
    order.replies.push({
      is_kf: true,
      content: '已收到，正在为你核实。如有更多细节请补充，问题已解决可直接完结工单。',
      time: writeServiceTime(order.answerAt),
    })
    // Leaving status 0 keeps the same answer from being added again at the next reading.
    order.status = 1
  }
  return own
}

export const workOrders: Area<WorkOrderOperations> = world => {
  const orderOf = (account: Account, id: string) =>
    workOrdersOf(world, account).find(order => order.id === Number(id)) ?? refuse('工单不存在')

  // The user may reply or complete only when it is his turn. Any other status is refused, with a
  // text that tells finished from still waiting.
  function waitingOrder(account: Account, id: string) {
    const order = orderOf(account, id)
    return order.status === 1 ? order : refuse(order.status ? '工单已完结' : '客服正在处理，请耐心等待')
  }

  return {
    workorder_list: ({ page }, { account }) =>
      ok(
        pageOf(
          workOrdersOf(world, account).map(({ id, type, status, content, time }) => ({
            id,
            type,
            status,
            summary: content.slice(0, 50),
            addtime: writeServiceTime(time),
          })),
          { page },
        ),
      ),

    workorder_config: () => ok(LIMITS),

    async workorder_upload(_, call) {
      void call.account
      return ok(null, '上传成功', { path: (await keepPicture(world, call.file)).slice(1) })
    },

    workorder_add({ type, content = '', picurl = '' }, { account }) {
      const own = workOrdersOf(world, account)
      // The paths come joined by `|`; `filter` drops the empty string that a blank field or a
      // trailing bar leaves.
      const pictures = picurl.split('|').filter(Boolean)
      if (!WORK_ORDER_TYPES[Number(type)]) refuse('请选择问题类型')
      if (!content.trim() || content.length > 1000) refuse('请填写 1000 字以内的描述')
      if (pictures.length > 3) refuse('最多上传 3 张图片')
      // The minute is a sliding one, the last 60 seconds.
      if (own.filter(({ time }) => Date.now() - time < 60_000).length >= LIMITS.minute_limit)
        refuse('提交过于频繁，请一分钟后再试')
      // The day is the service's calendar day, so the count starts over when that day changes, not
      // after 24 hours.
      if (own.filter(({ time }) => serviceDay(time) === serviceDay()).length >= LIMITS.day_limit)
        refuse('今日提交次数已达上限')
      const time = Date.now()
      // It must go into the stored list, as `own` is a copy. Ids are the length plus one across
      // all accounts, which stays unique only as long as no order is removed.
      orders(world).push({
        id: orders(world).length + 1,
        owner: account,
        type: Number(type),
        content,
        pictures,
        time,
        status: 0,
        replies: [],
        answerAt: time + ANSWER_MS,
      })
      return ok(null, '提交成功')
    },

    workorder_detail({ id }, { account }) {
      const { type, content, time, status, replies } = orderOf(account, id)
      return ok({ type_name: WORK_ORDER_TYPES[type] ?? '', content, addtime: writeServiceTime(time), status, replies })
    },

    workorder_reply({ id, content = '' }, { account }) {
      const order = waitingOrder(account, id)
      if (!content.trim() || content.length > 500) refuse('请填写 500 字以内的内容')
      order.replies.push({ is_kf: false, content, time: writeServiceTime() })
      // A reply hands the turn back to the staff and sets a new due time 15 seconds ahead. Until
      // then a second reply is refused.
      Object.assign(order, { status: 0, answerAt: Date.now() + ANSWER_MS })
      return ok(null, '回复成功')
    },

    workorder_complete({ id }, { account }) {
      waitingOrder(account, id).status = 2
      return ok(null, '工单已完结')
    },
  }
}
