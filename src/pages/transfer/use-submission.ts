import { reactive, ref, shallowRef } from 'vue'
import { writeYuan, type Fen } from '@/api/money'
import { readList } from '@/api/read'
import { callApi, callApiOrNull, isErrorPage } from '@/api/request'
import { readTransferRecord, readTransferResult, type TransferRecord, type TransferResult } from '@/api/transfers'
import { confirmOperation, showToast } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import { useDangerousOperation } from '@/utils/account/danger'
import { mindSignIn } from '@/utils/account/mind-sign-in'
import { push } from '@/utils/page/navigation'
import { useOnce } from '@/utils/request/once'
import { confirmQuestion, dangerMessage, successQuestion, type Draft } from './questions'
import { isOutcome, requestIdOf } from './request-ids'

/** A transfer that got no answer, and the newest one in the records that looks like it. */
export interface Doubt { draft: Draft, checked: boolean, found?: TransferRecord }

interface Form {
  /** The money has left. Its balance is undefined when the reply doesn't tell it for sure. */
  sent: (draft: Draft, balance: Fen | undefined) => void
  reload: () => Promise<unknown>
}

export const goRecords = () => push('/pages/transfer/records')

/** The way of a transfer from its confirmation to its outcome. The form is `locked` all along. */
export function useSubmission(form: Form) {
  const page = usePage()
  const dangerously = useDangerousOperation()
  const { busy: locked, once } = useOnce()
  const submitting = ref(false)
  const lastSuccess = shallowRef<TransferResult>()
  const doubt = shallowRef<Doubt>()

  async function submitTransfer(draft: Draft, danger_ticket: string) {
    const { receiver, type, typed, amount, delay } = draft
    const id = requestIdOf(receiver.uid, type, amount)
    const reply = await mindSignIn(callApi('app_transfer_submit', {
      receiver_username: receiver.username, receiver_uid: receiver.uid, balance_type: type, amount: typed, delay_minutes: delay, request_id: id.take(), danger_ticket,
    })).catch(() => undefined)

    if (!isOutcome(reply, id.isRetry)) {
      await lookInto(draft)
      return void showToast({ title: !reply || isErrorPage(reply) ? '网络错误，可点击确认转账重试' : reply.msg || '请求失败' })
    }
    id.settle()
    doubt.value = undefined
    if (reply?.code !== 0) return void showToast({ title: reply?.msg || '请求失败' })
    const result = readTransferResult(reply.data)
    result.amount ||= writeYuan(amount)
    // A first answer that is given again tells the balance of back then.
    if (id.isRetry) result.current_balance = undefined
    form.sent(draft, result.current_balance)
    return result
  }

  /** Loads what tells whether the money has moved. */
  async function lookInto(draft: Draft) {
    const [records] = await Promise.all([
      callApiOrNull('app_transfer_records', { page: 1, limit: 15, direction: 'out', balance_type: draft.type }),
      form.reload(),
    ])
    const found = readList(records?.data?.list, readTransferRecord)
      .find(({ counterparty_username, amount }) => counterparty_username === draft.receiver.username && Number(amount) === Number(draft.typed))
    doubt.value = { draft, checked: records?.code === 0, found }
  }

  async function report(result: TransferResult, isRetry: boolean) {
    if (!page.isOnTop) showToast({ title: successQuestion(result, isRetry).title })
    else if (await confirmOperation(successQuestion(result, isRetry))) void goRecords()
    lastSuccess.value = result
  }

  const submit = (draft: Draft) => once('transfer', async () => {
    const { isRetry } = requestIdOf(draft.receiver.uid, draft.type, draft.amount)
    const operation = { ask: () => confirmOperation(confirmQuestion(draft, isRetry)), message: dangerMessage(draft), purpose: 'transfer' }
    const result = await dangerously(operation, ticket => {
      submitting.value = true
      return submitTransfer(draft, ticket).finally(() => submitting.value = false)
    })
    if (result) void report(result, isRetry)
  })

  return reactive({ locked, submitting, lastSuccess, doubt, submit })
}
