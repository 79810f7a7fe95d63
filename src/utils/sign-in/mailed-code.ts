import { reactive, ref } from 'vue'
import type { ApiReply, OperationName } from '@/api/operations'
import { readFields, readNumber } from '@/api/read'
import { showFailure, showToast } from '@/platform/dialogs'
import { useCountdown } from '@/utils/page/countdown'

const PAUSE_S = 60

/**
 * Requests a mailed code: one request at a time, then a countdown from the reply's `cooldown`, or a minute.
 *
 *     const mail = useMailedCode()
 *     const sendCode = () => mail.send(() => actQueryPost('send_reset_code', { email }))
 *     <CountdownButton :mail="mail" @click="sendCode">获取</CountdownButton>
 */
export function useMailedCode() {
  const { left, start, stop } = useCountdown()
  const sending = ref(false)

  /** Shows the result as a toast. `onRefusal` can return true to handle a refusal itself. */
  async function send<Name extends OperationName>(
    request: () => Promise<ApiReply<Name>>,
    { sent = '验证码已发送', refused = '发送失败', network = '网络请求失败', onSent, onRefusal }: MailTexts<Name> = {},
  ): Promise<boolean> {
    if (sending.value || left.value) return false
    sending.value = true
    try {
      const reply = await request()
      if (reply.code === 0) {
        start(Math.max(1, readNumber(readFields(reply.data).cooldown) || PAUSE_S))
        showToast({ title: onSent?.(reply) || reply.msg || sent, icon: 'success' })
        return true
      }
      if (!onRefusal?.(reply)) showFailure(reply.msg || refused)
    } catch {
      showToast({ title: network })
    } finally {
      sending.value = false
    }
    return false
  }

  return reactive({ left, sending, send, reset: stop })
}

interface MailTexts<Name extends OperationName> {
  sent?: string
  refused?: string
  network?: string
  /** May return a text to show instead of the service's message. */
  onSent?: (reply: ApiReply<Name>) => string | void
  onRefusal?: (reply: ApiReply<Name>) => boolean | void
}

export type MailedCode = ReturnType<typeof useMailedCode>
