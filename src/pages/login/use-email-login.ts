/*
 * Holds the form and the two requests of a sign-in by mailed code. Both the sending of the code
 * and the login first ask the captcha gate, which is told the step it interrupts, `sendCode` or
 * `submit`. Results that end the attempt go to `outcome`, either as a sign-in or as an error
 * alert.
 */
import { reactive, ref } from 'vue'
import { readSignIn } from '@/api/account/accounts'
import { actQueryPost } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import type { CaptchaGate } from '@/utils/sign-in/captcha-gate'
import { useMailedCode } from '@/utils/sign-in/mailed-code'
import { buildLoginDeviceData, emailProblem } from '@/utils/account/session'
import type { Outcome } from './use-outcome'

/** Signs in with a code that goes to the account's address. */
export function useEmailLogin(gate: CaptchaGate, outcome: Outcome) {
  const form = reactive({ email: '', code: '' })
  const loading = ref(false)
  const mail = useMailedCode()

  // Gives the first gap as a message, or undefined once both fields hold more than spaces.
  function missing() {
    if (!form.email.trim()) return '请输入邮箱'
    if (!form.code.trim()) return '请输入验证码'
  }

  function sendEmailCode() {
    const email = form.email.trim()
    const problem = emailProblem(email)
    if (problem) return showToast({ title: problem })
    if (gate.need()) return gate.open('sendCode')
    void mail.send(() => actQueryPost('send_email_code', { email, local_captcha_token: gate.token }), {
      sent: '发送成功',
      onRefusal(reply) {
        if (gate.demand(reply, 'sendCode')) return true
        // A frozen account is recognised by the wording of the message alone, so a change of that
        // text would turn the alert into an ordinary refusal.
        if (!reply.msg.includes('冻结')) return false
        outcome.showLoginError(reply.msg, { user: email, email })
        return true
      },
    })
  }

  async function doEmailLogin() {
    if (gate.need()) return gate.open('submit')
    const email = form.email.trim()
    loading.value = true
    const device = await buildLoginDeviceData()
    // A rejected request becomes undefined, so `loading` is still cleared and the missing reply is
    // reported below.
    const reply = await actQueryPost('email_login', {
      email,
      code: form.code.trim(),
      ...device,
      local_captcha_token: gate.token,
    }).catch(() => undefined)
    loading.value = false

    if (!reply) return outcome.showLoginError('网络请求失败')
    const signIn = readSignIn(reply)
    if (signIn) outcome.succeed(signIn, email)
    else if (!gate.demand(reply, 'submit')) outcome.showLoginError(reply.msg, { user: email, email })
  }

  return reactive({ form, loading, mail, missing, sendEmailCode, doEmailLogin })
}
