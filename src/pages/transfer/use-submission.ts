import { reactive, ref, shallowRef } from 'vue'
import { readFen, writeYuan, type Fen } from '@/api/money'
import { readList } from '@/api/read'
import { callApi, callApiOrNull, isErrorPage } from '@/api/request'
import { readServiceTime } from '@/api/time'
import {
  readTransferRecord,
  readTransferResult,
  TransferStatus,
  type TransferRecord,
  type TransferResult,
} from '@/api/wallet/transfers'
import { confirmOperation, showFailure, showToast } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import { useDangerousOperation } from '@/utils/account/danger'
import { mindSignIn } from '@/utils/account/mind-sign-in'
import { push } from '@/utils/page/navigation'
import { useOnce } from '@/utils/request/once'
import { confirmQuestion, dangerMessage, successQuestion, type Draft, type Success } from './questions'
import { isOutcome, requestIdOf, type RequestId } from './request-ids'

/** A transfer that got no answer, and the newest one in the records that looks like it. */
export interface Doubt {
  name: string
  draft: Draft
  checked: boolean
  found?: TransferRecord
}

interface Form {
  /** The money has left. Its balance is undefined when the reply doesn't tell it for sure. */
  sent: (draft: Draft, balance: Fen | undefined) => void
  reload: () => Promise<unknown>
}

export const goRecords = () => push('/pages/transfer/records')

/** How far the phone's clock may be ahead of the service's. */
const CLOCK_SLACK_MS = 600_000

const RECORD_LIMIT = 15

/** The newest transfers that left the draft's balance; undefined when they can't be had. */
async function loadSent({ type }: Draft) {
  const reply = await callApiOrNull('app_transfer_records', {
    page: 1,
    limit: RECORD_LIMIT,
    direction: 'out',
    balance_type: type,
  })
  return reply?.code === 0 ? readList(reply.data?.list, readTransferRecord) : undefined
}

/**
 * A retry gets the same reply whether it moved the money or an earlier try did. The records from before and after it
 * tell which, however wrong the phone's clock is.
 */
async function traceRetry(
  draft: Draft,
  result: TransferResult,
  before: TransferRecord[] | undefined,
): Promise<Success> {
  const after = await loadSent(draft)
  const [old, fresh] = [before, after].map(records =>
    records?.find(({ transfer_no }) => transfer_no === result.transfer_no),
  )
  // A transfer made just now would be among the newest.
  if (old || (!fresh && after?.length === RECORD_LIMIT)) return { result, paid: 'earlier', record: fresh ?? old }
  return { result, paid: before && fresh ? 'now' : 'unknown', record: fresh }
}

/** A repeated reply doesn't say that the money has come back since. */
const cameBack = ({ record }: Success) =>
  record?.status === TransferStatus.withdrawn
    ? '已撤回'
    : record?.status === TransferStatus.rejected
      ? '已被拒收'
      : undefined

/** A transfer from its confirmation to its outcome. The form is `locked` throughout. */
export function useSubmission(form: Form) {
  const page = usePage()
  const dangerously = useDangerousOperation()
  const { busy: locked, once } = useOnce()
  const submitting = ref(false)
  const lastSuccess = shallowRef<TransferResult>()
  const doubt = shallowRef<Doubt>()

  async function submitTransfer(
    draft: Draft,
    id: RequestId,
    danger_ticket: string,
    before: TransferRecord[] | undefined,
  ) {
    const { receiver, type, typed, amount, delay } = draft
    const reply = await mindSignIn(
      callApi('app_transfer_submit', {
        receiver_username: receiver.username,
        receiver_uid: receiver.uid,
        balance_type: type,
        amount: typed,
        delay_minutes: delay,
        request_id: id.take(),
        danger_ticket,
      }),
    ).catch(() => undefined)

    if (!isOutcome(reply, id.isRetry)) {
      await lookInto(draft, id)
      return void showFailure(!reply || isErrorPage(reply) ? '网络错误，可点击确认转账重试' : reply.msg || '请求失败')
    }
    const result = readTransferResult(reply?.data)
    // The id is kept until the user can be told.
    const success: Success =
      id.isRetry && reply?.code === 0 ? await traceRetry(draft, result, before) : { result, paid: 'now' }
    const fate = cameBack(success)
    id.settle()
    if (doubt.value?.name === id.name) doubt.value = undefined
    if (reply?.code !== 0) return void showFailure(reply?.msg || '请求失败')
    if (fate) return void showToast({ title: `上次的转账${fate}，本次没有转出。如需转账，请再次确认`, duration: 5000 })
    result.amount ||= writeYuan(amount)
    // A replayed reply has the balance from back then.
    if (success.paid !== 'now') result.current_balance = undefined
    form.sent(draft, result.current_balance)
    return success
  }

  /** Loads the records to find out whether the money has moved. */
  async function lookInto(draft: Draft, { name, since }: RequestId) {
    const [records] = await Promise.all([loadSent(draft), form.reload()])
    // Match by time too, so that an earlier payment to the same person isn't taken for this one.
    const found = records?.find(
      ({ counterparty_username, amount, time }) =>
        counterparty_username === draft.receiver.username &&
        readFen(amount) === draft.amount &&
        (readServiceTime(time) ?? since) > since - CLOCK_SLACK_MS,
    )
    doubt.value = { name, draft, checked: records !== undefined, found }
  }

  async function report(success: Success, id: RequestId) {
    const question = successQuestion(success, id)
    if (!page.isOnTop) showToast({ title: question.title })
    else if (await confirmOperation(question)) void goRecords()
    lastSuccess.value = success.result
  }

  const submit = (draft: Draft) =>
    once('transfer', async () => {
      const id = requestIdOf(draft.receiver.uid, draft.type, draft.amount)
      const operation = {
        ask: () => confirmOperation(confirmQuestion(draft, id)),
        message: dangerMessage(draft),
        purpose: 'transfer',
        mindsSignIn: true,
      }
      // Loads while the user confirms.
      const before = id.isRetry ? loadSent(draft) : undefined
      const success = await dangerously(operation, async ticket => {
        submitting.value = true
        return submitTransfer(draft, id, ticket, await before).finally(() => (submitting.value = false))
      })
      if (success) void report(success, id)
    })

  return reactive({ locked, submitting, lastSuccess, doubt, submit })
}
