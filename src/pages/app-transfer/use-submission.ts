import { reactive, ref } from 'vue'
import { readAppTransferResult } from '@/api/apps/app-transfers'
import { callApiOrNull, isErrorPage } from '@/api/request'
import { confirmOperation, showToast } from '@/platform/dialogs'
import { emit, useEvent } from '@/platform/events'
import { usePage } from '@/platform/pages'
import { useDangerousOperation } from '@/utils/account/danger'
import { backOrHome, push } from '@/utils/page/navigation'
import { useOnce } from '@/utils/request/once'
import { randomText } from '@/utils/text/random'
import { apiError } from './api-error'
import { confirmQuestion, dangerMessage, successQuestion, type TransferOrder } from './transfer-dialogs'

declare module '@/platform/events' {
  interface AppEvents {
    /** A transfer of this APPID was withdrawn, or may have been. */
    'app-transfer-withdrawn': number
  }
}

/** Messages by which the service says that the outcome isn't known yet. */
const UNDECIDED = /处理中|稍后重试|结果确认/

const generateRequestId = () => `AT${Date.now()}_${randomText(10, '0123456789abcdefghijklmnopqrstuvwxyz')}`

export const goRecords = () => push('/pages/app-transfer/records')

/**
 * Confirmation, verification, request, result. While the outcome is unknown a retry sends the same id, so the service
 * transfers only once.
 */
export function useSubmission(appid: number, onSuccess: () => unknown) {
  const page = usePage()
  const dangerously = useDangerousOperation()
  const { busy, once } = useOnce()
  const submitting = ref(false)
  let requestId = ''
  const clearRequestId = () => void (requestId = '')
  // Under its old id the service would only repeat its reply to the withdrawn transfer.
  useEvent('app-transfer-withdrawn', withdrawn => withdrawn === appid && clearRequestId())

  async function submitTransfer({ app, receiver, minutes }: TransferOrder, danger_ticket: string) {
    requestId ||= generateRequestId()
    submitting.value = true
    const reply = await callApiOrNull('app_application_transfer_submit', {
      appid: app.id,
      receiver_username: receiver.username,
      receiver_uid: receiver.uid,
      delay_minutes: minutes,
      request_id: requestId,
      danger_ticket,
    })
    submitting.value = false
    // After a failure too: the transfer may have gone through anyway.
    emit('app-list-refresh')
    if (!reply || isErrorPage(reply)) return apiError('网络错误，可使用原请求重试')
    if (reply.code === 0 || !UNDECIDED.test(reply.msg)) requestId = ''
    if (reply.code !== 0) return apiError(reply.msg || '转让失败')
    const success = successQuestion(readAppTransferResult(reply.data), app.id)
    if (!page.isOnTop) return showToast({ title: success.title, icon: 'success' })
    onSuccess()
    if (await confirmOperation(success)) await goRecords()
    else if (page.isOnTop) backOrHome()
  }

  const submit = (order: TransferOrder) =>
    once('transfer', () =>
      dangerously(
        {
          ask: () => confirmOperation(confirmQuestion(order)),
          message: dangerMessage(order),
          purpose: 'app_transfer',
          mindsSignIn: true,
        },
        ticket => submitTransfer(order, ticket),
      ),
    )

  return reactive({ busy, submitting, submit, clearRequestId })
}
