/*
 * Turns a transfer draft and its result into the wording of three prompts. Before anything is
 * sent, `confirmQuestion` and `dangerMessage` describe the same `Draft`; afterwards
 * `successQuestion` describes a `Success`, taking its headline from `successTexts`. Nothing here
 * sends or stores anything: `useSubmission` supplies the draft, the request id and the outcome.
 * The id matters to the wording because a retry must tell the user when the first try was made and
 * that money leaves only once.
 */
import { BALANCE_NAMES, money, writeYuan, type BalanceType, type Fen } from '@/api/money'
import { writeServiceTime } from '@/api/time'
import { TransferStatus, type TransferReceiver, type TransferRecord, type TransferResult } from '@/api/wallet/transfers'
import type { OperationQuestion } from '@/platform/dialogs'
import { delaySpan } from '@/utils/account/arrival-delay'
import type { RequestId } from './request-ids'

/** What the sender confirms, and exactly what is sent. */
export interface Draft {
  receiver: TransferReceiver
  type: BalanceType
  /**
   * Sent to the service as the amount, whereas `amount` serves the dialogs, the request id and the
   * search in the records. Both must stand for the same sum.
   */
  typed: string
  amount: Fen
  /**
   * In minutes; 0 means that the money arrives at once, and every text here branches on that.
   */
  delay: number
}

export const delayText = (minutes: number) => (minutes ? delaySpan(minutes) : '实时到账')

/**
 * Cuts the written time to 16 characters, so a text like "2024-05-01 08:30:15" would end at the
 * minutes. Useful for a retry only: for a new id `since` is simply the present moment.
 */
const firstTry = ({ since }: RequestId) => writeServiceTime(since).slice(0, 16)

export function confirmQuestion({ receiver, type, amount, delay }: Draft, id: RequestId): OperationQuestion {
  const warning = delay ? '到账前可撤回，到账后无法撤销' : '转账成功后资金立即到账，无法撤销'
  return {
    type: 'danger',
    title: '确认余额转账',
    message: '请再次核对收款账号、金额和到账方式',
    confirmText: '继续转账',
    cancelText: '返回修改',
    confirmDanger: true,
    warning: id.isRetry ? `${warning}\n${firstTry(id)} 的相同转账没有收到结果，本次是它的重试，不会重复扣款` : warning,
    details: [
      { label: '收款人', value: receiver.display_name || receiver.username },
      { label: '收款账号', value: receiver.username, mono: true },
      { label: '收款人 UID', value: receiver.uid, mono: true },
      { label: '余额类型', value: BALANCE_NAMES[type] },
      { label: '到账方式', value: delayText(delay) },
      { label: '转账金额', value: `¥${writeYuan(amount)}`, highlight: true },
      { label: '手续费', value: '¥0.00' },
    ],
  }
}

export function dangerMessage({ receiver: { display_name, username, uid }, amount, delay }: Draft) {
  const tail = delay ? `设置 ${delayText(delay)} 到账，到账前可撤回` : '资金将实时到账且不可撤销'
  return `将向 ${display_name || username}（账号：${username}，UID：${uid}）转账 ¥${writeYuan(amount)}，${tail}`
}

/** A successful submission. After a retry the money may have left with an earlier try; `record` is what the records say of it now. */
export interface Success {
  result: TransferResult
  paid: 'now' | 'earlier' | 'unknown'
  record?: TransferRecord
}

const ANOTHER = '如需再转一笔，请重新发起。'

function successTexts({ paid, record }: Success, pending: boolean, id: RequestId) {
  // Only a finished transfer with a known record can name its completion time. Otherwise the text
  // falls back on the time of the first try.
  if (paid === 'earlier')
    return {
      title: pending ? '转账此前已提交' : '转账此前已完成',
      message: `${record?.time && !pending ? `这笔转账已于 ${record.time} 完成` : `这是 ${firstTry(id)} 发起的那笔转账`}\n本次没有扣款`,
      warning: ANOTHER,
    }
  // Covers both 'now' and 'unknown'. They share a headline, but 'unknown' adds that the two tries
  // were one transfer.
  return {
    title: pending ? '转账已提交' : '转账成功',
    message: pending ? '资金将在设定时间到账，有效期内可撤回' : '资金已实时转入对方账户',
    warning: paid === 'unknown' ? `本次与 ${firstTry(id)} 发起的转账是同一笔，只扣款一次。${ANOTHER}` : undefined,
  }
}

/**
 * The record outranks the reply: if the reply says "pending" but the record doesn't, the title
 * speaks of a finished transfer and the row with the expected arrival disappears. The balance row
 * is limited to 'now' because `submitTransfer` clears the balance in the other cases.
 */
export function successQuestion(success: Success, id: RequestId): OperationQuestion {
  const { result, record, paid } = success
  // A repeated reply still says "pending" after the money has arrived.
  const pending = record ? record.status === TransferStatus.pending : result.status === 'pending'
  return {
    type: 'success',
    confirmText: '查看记录',
    cancelText: '完成',
    ...successTexts(success, pending, id),
    details: [
      { label: '收款人', value: result.receiver_display_name || result.receiver_username || '-' },
      { label: '收款账号', value: result.receiver_username || '-', mono: true },
      { label: '转账金额', value: `¥${result.amount}`, highlight: true },
      ...(pending ? [{ label: '预计到账', value: result.arrival_time }] : []),
      { label: '交易号', value: result.transfer_no, mono: true },
      ...(paid === 'now' ? [{ label: '当前余额', value: `¥${money(result.current_balance)}` }] : []),
    ],
  }
}
