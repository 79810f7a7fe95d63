import { reactive, ref } from 'vue'
import type { ApiReply } from '@/api/operations'
import { readFields, readText } from '@/api/read'
import { useMailedCode } from '@/utils/sign-in/mailed-code'

interface ProofMailTexts {
  network?: string
  /** The button's text while sending. */
  sendingText?: string
  /** Comes before the address under the field. */
  goesTo?: string
  sent?: (address: string) => string
}

/** Mails a verification code to the account's own address. `ProofSheet` shows it. */
export function useProofMail(
  request: () => Promise<ApiReply<'app_danger_verify_send_code'>>,
  {
    network = '网络错误',
    sendingText = '发送中...',
    goesTo = '验证码将发送至',
    sent = () => '验证码已发送',
  }: ProofMailTexts = {},
) {
  const code = useMailedCode()
  /** The masked address, first from the status, then from the mail's reply. */
  const address = ref('')

  const sendCode = () =>
    code.send(request, {
      network,
      onSent({ data }) {
        address.value = readText(readFields(data).masked_email, address.value)
        return sent(address.value)
      },
    })

  return reactive({ code, address, sendingText, goesTo, sendCode })
}

export type ProofMail = ReturnType<typeof useProofMail>
