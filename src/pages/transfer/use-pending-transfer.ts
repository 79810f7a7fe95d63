/*
 * Lets the sender speed up or withdraw a delayed transfer. Both actions run the same course and
 * differ only in their `Deed`: `offer` opens the confirmation, `send` posts the request, and the
 * value `send` returns decides whether the dialog closes. The list is reloaded after success and
 * failure alike, and after a failure it also helps to judge what really happened.
 */
import { formPost, wentUnanswered } from '@/api/request'
import type { TransferRecord } from '@/api/wallet/transfers'
import { confirmOperation, showToast, type OperationQuestion } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'

interface Deed {
  act: 'app_transfer_arrive_now' | 'app_transfer_cancel'
  /**
   * Lacks the details, which `offer` adds for the record at hand.
   */
  question: OperationQuestion
  amountLabel: string
  done: string
  refused: string
}

const ARRIVE: Deed = {
  act: 'app_transfer_arrive_now',
  amountLabel: '到账金额',
  done: '已立即到账',
  refused: '立即到账失败',
  question: {
    type: 'success',
    title: '立即到账',
    message: '确认让这笔延迟转账立即进入收款方余额吗？',
    warning: '确认后资金将立即到账，无法再撤回',
    confirmText: '确认立即到账',
    cancelText: '暂不处理',
  },
}

const WITHDRAW: Deed = {
  act: 'app_transfer_cancel',
  amountLabel: '转账金额',
  done: '已撤回',
  refused: '撤回失败',
  question: {
    type: 'danger',
    title: '撤回延迟转账',
    message: '请确认是否撤回这笔尚未到账的转账',
    warning: '撤回后资金将退回原余额，收款方不会收到款项',
    confirmText: '确认撤回',
    cancelText: '暂不撤回',
    confirmDanger: true,
  },
}

const detailsOf = (record: TransferRecord, amountLabel: string) => [
  { label: '收款人', value: record.counterparty_display_name || record.counterparty_username || '-' },
  { label: '收款账号', value: record.counterparty_username || '-', mono: true },
  { label: amountLabel, value: `¥${record.amount}`, highlight: true },
  { label: '原定到账', value: record.arrival_time || '-' },
  { label: '交易号', value: record.transfer_no || '-', mono: true },
]

/** What the sender can do to a transfer that is still on its way. */
export function usePendingTransfer(records: { list: TransferRecord[]; loadList: () => Promise<void> }) {
  const { once } = useOnce()

  /** True when the dialog can close. */
  async function send({ act, done, refused }: Deed, { transfer_no }: TransferRecord) {
    // The promise is kept, not just awaited, because `wentUnanswered` needs the same request again
    // further down.
    const request = formPost(act, { transfer_no })
    if (await attempt(request, { refused, network: '网络错误' })) {
      showToast({ title: done, icon: 'success' })
      // Not awaited, so the dialog can close without waiting for the list.
      void records.loadList()
      return true
    }
    // Reload: it may have worked without a reply, or the transfer may have arrived meanwhile.
    await records.loadList()
    // Read through `records` after the reload, so that a replaced list is seen too.
    const present = records.list.find(record => record.transfer_no === transfer_no)
    // The dialog stays open if the record is no longer listed, if it can still be cancelled, or if
    // the service did answer. What remains is a lost reply to a transfer that has moved on: its
    // new status is shown and the dialog closes.
    if (!present || present.can_cancel || !(await wentUnanswered(request))) return false
    showToast({ title: `该转账${present.status_text}`, icon: 'loading' })
    return true
  }

  // The deed is fixed at setup, the record on each call. Both actions use the key 'dialog' on one
  // `once`.
  const offer = (deed: Deed) => (record: TransferRecord) =>
    once('dialog', () =>
      confirmOperation({ ...deed.question, details: detailsOf(record, deed.amountLabel) }, () => send(deed, record)),
    )

  return { arriveNow: offer(ARRIVE), cancelTransfer: offer(WITHDRAW) }
}
