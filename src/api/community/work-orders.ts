import type { Operation } from '../operations'
import { listReader, readNumber, recordReader } from '../read'

/** A work order's `type` is its index in this list. */
export const WORK_ORDER_TYPES = ['其它问题', '充值没到账', '无法购买接口', '建议及反馈', '程序bug提交']

/** `status`: 0 with the staff, 1 waiting for the user, 2 finished. */
export const readWorkOrder = recordReader({ id: 0, summary: '', type: 0, addtime: '', status: 0 })
export type WorkOrder = ReturnType<typeof readWorkOrder>

/** `is_kf` marks what the staff wrote. */
const readWorkOrderReply = recordReader({ is_kf: false, content: '', time: '' })
export type WorkOrderReply = ReturnType<typeof readWorkOrderReply>

export const readWorkOrderDetail = recordReader({
  type_name: '',
  content: '',
  addtime: '',
  status: 0,
  replies: listReader(readWorkOrderReply),
})
export type WorkOrderDetail = ReturnType<typeof readWorkOrderDetail>

export const readWorkOrderLimits = recordReader({
  minute_limit: value => readNumber(value) || 1,
  day_limit: value => readNumber(value) || 5,
})

export interface WorkOrderOperations {
  workorder_list: Operation<{ page: number }, { list: WorkOrder[]; has_more: boolean; total: number }>
  workorder_config: Operation<object, ReturnType<typeof readWorkOrderLimits>>
  /** `path` is relative to the service's address. */
  workorder_upload: Operation<object, null, { path: string }>
  /** `picurl` joins the pictures' addresses by "|". */
  workorder_add: Operation<{ type: number; content: string; picurl: string }>
  workorder_detail: Operation<{ id: number }, WorkOrderDetail>
  workorder_reply: Operation<{ id: number; content: string }>
  workorder_complete: Operation<{ id: number }>
}
