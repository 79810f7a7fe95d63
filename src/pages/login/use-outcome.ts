import { reactive, ref, shallowRef } from 'vue'
import type { SignInReply } from '@/api/account/accounts'
import { usePage } from '@/platform/pages'
import { saveLoginResult } from '@/utils/account/session'
import { troubleOf, type FrozenAccount, type SignInTrouble } from '@/utils/sign-in/sign-in-trouble'

/** The end of every sign-in method: a greeting and the personal centre, or an alert with the reason. */
export function useOutcome() {
  const page = usePage()
  const welcome = ref<string>()
  const trouble = shallowRef<SignInTrouble>({ kind: 'normal', title: '', message: '' })
  const alertOpen = ref(false)

  /** Ignored if the user has left the page meanwhile, perhaps to sign in elsewhere. */
  function succeed(reply: SignInReply, accountKey: string) {
    if (page.gone) return
    saveLoginResult(reply, accountKey)
    welcome.value = reply.name || reply.user || reply.email || accountKey
  }

  function alert(found: SignInTrouble) {
    trouble.value = found
    alertOpen.value = true
  }

  const showLoginError = (message = '', frozen?: FrozenAccount) => alert(troubleOf(message, frozen))

  /** Offers to unfreeze a frozen account; any other refusal shows its message. */
  function refuse(reply: Refusal, frozen: FrozenAccount, fallback = '') {
    if (reply.code !== -4 || !reply.unlock) return showLoginError(reply.msg || fallback, frozen)
    const { user, email } = reply
    alert({
      kind: 'freeze',
      title: '账号已冻结',
      message: reply.msg || '当前账号已被冻结，请完成邮箱验证后自助解冻',
      frozen: { user: frozen.user, account: user, maskedEmail: email },
    })
  }

  return reactive({ welcome, trouble, alertOpen, succeed, refuse, showLoginError })
}

interface Refusal {
  code: number
  msg: string
  unlock?: boolean
  user?: string
  email?: string
}

export type Outcome = ReturnType<typeof useOutcome>
