/*
 * Builds the texts shown around an application transfer: the question before it, the description
 * for the verification step and the result afterwards. The first two are worked out from the same
 * `TransferOrder`, so they agree on receiver and timing; the last goes by the service's reply.
 * Nothing here sends a request or keeps state.
 */
import type { AppSummary, AppTransferReceiver, AppTransferResult } from '@/api/apps/app-transfers'
import type { OperationQuestion } from '@/platform/dialogs'
import { describeDelay } from '@/utils/account/arrival-delay'

/** A transfer as the user is asked about it, and as it is then sent. */
export interface TransferOrder {
  app: AppSummary
  receiver: AppTransferReceiver
  /**
   * Zero means a transfer that takes effect immediately; any other number is a delay.
   */
  minutes: number
}

/**
 * The account name has a row of its own even when it also stands in for a missing display name,
 * because it is the account name and UID that identify the receiver in the request.
 */
export const confirmQuestion = ({ app, receiver, minutes }: TransferOrder): OperationQuestion => ({
  type: 'danger',
  confirmDanger: true,
  title: '确认应用转让',
  message: '请再次核对应用、接收方和转让方式',
  confirmText: '继续转让',
  cancelText: '返回修改',
  warning: minutes
    ? '延迟转让生效前可撤回，期间应用暂时不可操作'
    : '实时转让成功后不可撤销，当前账号将立即失去该应用管理权限',
  details: [
    { label: '应用名称', value: app.name },
    { label: 'APPID', value: app.id, mono: true },
    { label: '接收方', value: receiver.display_name || receiver.username },
    { label: '接收账号', value: receiver.username, mono: true },
    { label: '接收方 UID', value: receiver.uid, mono: true },
    { label: '转让方式', value: describeDelay('app', minutes).text },
    { label: '转让费用', value: '免费', highlight: true },
  ],
})

/**
 * For application A, account bob without a display name, UID 42 and 0 minutes, this gives
 * 将应用「A」转让给 bob（账号：bob，UID：42），实时迁移且不可撤销.
 */
export function dangerMessage({ app, receiver: { display_name, username, uid }, minutes }: TransferOrder) {
  const mode = minutes ? `设置 ${describeDelay('app', minutes).text}，生效前可撤回` : '实时迁移且不可撤销'
  return `将应用「${app.name}」转让给 ${display_name || username}（账号：${username}，UID：${uid}），${mode}`
}

export function successQuestion(result: AppTransferResult, appid: number): OperationQuestion {
  // The reply's status decides, not the requested delay. Any status other than 'pending' is
  // presented as a completed transfer.
  const pending = result.status === 'pending'
  return {
    type: 'success',
    confirmText: '查看记录',
    cancelText: '返回应用列表',
    title: pending ? '应用转让已提交' : '应用转让成功',
    message: pending ? '应用将在设定时间转让，生效前可撤回' : '应用及关联数据已完成迁移',
    details: [
      { label: '应用名称', value: result.app_name || '-' },
      { label: 'APPID', value: result.appid || appid, mono: true },
      { label: '新所有者', value: result.receiver_display_name || result.receiver_username || '-' },
      { label: '新所有者账号', value: result.receiver_username || '-', mono: true },
      {
        ...(pending
          ? { label: '预计生效', value: result.arrival_time || '-' }
          : { label: '处理状态', value: '关联数据已迁移' }),
        highlight: true,
      },
    ],
  }
}
