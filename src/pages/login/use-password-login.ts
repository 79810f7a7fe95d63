import { computed, reactive, ref } from 'vue'
import { readSignIn } from '@/api/account/accounts'
import { actQueryPost } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import type { CaptchaGate } from '@/utils/sign-in/captcha-gate'
import { useMailedCode } from '@/utils/sign-in/mailed-code'
import type { Outcome } from './use-outcome'

/** What the service wants beside the password: a code that it has mailed, or something that only its web page can do. */
type Demand = { kind: 'code'; message: string; email: string; reason: string } | { kind: 'web'; message: string }

/** Force the neutral style: by its words, "请完成验证" would get the success style. */
const ask = (title: string) => showToast({ title, icon: 'loading', duration: 3000 })

/** Signs in with an account name or address and its password. */
export function usePasswordLogin(gate: CaptchaGate, outcome: Outcome) {
  const form = reactive({ user: '', pass: '', code: '' })
  const demand = ref<Demand>()
  const wantsCode = computed(() => demand.value?.kind === 'code')
  const loading = ref(false)
  const mail = useMailedCode()

  /** What is still to be filled in. */
  function missing() {
    if (!form.user.trim()) return '请输入账号或邮箱'
    if (!form.pass.trim()) return '请输入密码'
    if (!wantsCode.value) return undefined
    if (!form.code.trim()) return '请输入邮箱验证码'
    if (form.code.trim().length !== 6) return '验证码应为6位数字'
  }

  async function doLogin() {
    if (gate.need()) return gate.open('submit')
    const { user, pass, code } = form
    loading.value = true
    const reply = await actQueryPost('login', {
      act: 'login',
      user,
      pass,
      code: (wantsCode.value && code.trim()) || undefined,
      local_captcha_token: gate.token,
    }).catch(() => undefined)
    loading.value = false

    if (!reply) return outcome.showLoginError('网络请求失败')
    const signIn = readSignIn(reply)
    if (signIn) outcome.succeed(signIn, signIn.email || user.trim())
    else if (reply.code === -3) {
      demand.value = {
        kind: 'code',
        message: reply.msg || '新设备登录，需要进行安全验证',
        email: reply.email || '绑定邮箱',
        reason: reply.reason ?? '',
      }
      form.code = ''
      ask(reply.msg || '请输入邮箱验证码')
    } else if (gate.demand(reply, 'submit')) {
      // A mailed code stays valid, and is sent again once the captcha is passed.
      if (!wantsCode.value) demand.value = undefined
      ask(reply.msg || '需要完成验证')
    } else if (reply.code === 2) {
      demand.value = { kind: 'web', message: reply.msg || '请先完成验证' }
      ask(reply.msg || '需要完成验证')
    } else outcome.refuse(reply, { user })
  }

  function sendSecurityCode() {
    const { user, pass } = form
    if (!user.trim() || !pass.trim()) return showToast({ title: '请输入账号和密码' })
    const reason = demand.value?.kind === 'code' ? demand.value.reason : ''
    void mail.send(() => actQueryPost('app_login_sendcode', { user, pass, reason }))
  }

  function reset() {
    demand.value = undefined
    form.code = ''
    mail.reset()
  }

  return reactive({ form, demand, loading, mail, missing, doLogin, sendSecurityCode, reset })
}
