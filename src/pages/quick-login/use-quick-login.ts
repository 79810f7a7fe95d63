/*
 * Drives the sign-in of an account picked from those remembered. Picking one makes a fresh
 * selection and, where a token is stored, has the service check it; a token that is refused or
 * gets no answer brings up the code input instead. Sending a code and logging in with one both
 * pass the captcha gate, which gets `sendCode` and `handleLogin` as its callbacks. Either way in
 * ends in `confirmAccountSwitch`, which stores the result and sets `welcome`, and from then on
 * `handleLogin` does nothing.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { isUsableAccount, readSignIn, readUserInfo, type SignInReply } from '@/api/account/accounts'
import { isRecord } from '@/api/read'
import { actQueryPost, isErrorPage, queryGet } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  addLoginHistory,
  buildLoginDeviceData,
  saveLoginResult,
  tokenOfAccount,
  type LoginHistoryEntry,
} from '@/utils/account/session'
import { resetAdminGiftReceiptState } from '@/utils/notices/admin-gift-receipts'
import { useAgreement } from '@/utils/sign-in/agreement'
import { useCaptchaGate } from '@/utils/sign-in/captcha-gate'
import { useMailedCode } from '@/utils/sign-in/mailed-code'
import { troubleOf, type SignInTrouble } from '@/utils/sign-in/sign-in-trouble'

/**
 * One selection of an account. Replies write into the selection that sent them, so a late one can't affect the next.
 */
interface Choice {
  email: string
  /** 'unanswered' is no refusal: the token may still be good. */
  tokenState: 'unknown' | 'valid' | 'invalid' | 'unanswered'
  /**
   * Filled once the token has passed its check. `handleLogin` then signs in from it without
   * another request or a code.
   */
  validated?: SignInReply
  code: string
  codeSent: boolean
  loading: boolean
}

/** Signs a remembered account in: with its token while the service takes that, else with a mailed code. */
export function useQuickLogin(onChecked: (entry: LoginHistoryEntry) => void) {
  const page = usePage()
  const choice = ref<Choice>()
  const showCodeInput = computed(
    () => choice.value?.tokenState === 'invalid' || choice.value?.tokenState === 'unanswered',
  )
  const welcome = ref<string>()
  const trouble = shallowRef<SignInTrouble>(troubleOf(''))
  const alertOpen = ref(false)
  const { agreed, checkAgreement } = useAgreement(true)
  const mail = useMailedCode()
  const gate = useCaptchaGate({ scene: 'user_login', sendCode, submit: handleLogin })

  // Compares objects, not addresses: picking A, then B, then A again makes a new selection, and
  // the first check of A stays past.
  const isPast = (chosen: Choice) => choice.value !== chosen || page.gone

  function selectAccount(email: string) {
    const present = choice.value?.email === email ? choice.value : undefined
    // Picking the same account again does nothing, unless its check went unanswered and no request
    // is running. Then the check is tried once more.
    if (present && (present.tokenState !== 'unanswered' || present.loading)) return
    const token = tokenOfAccount(email)
    // The order matters: `present` overrides the blank code fields, so a retry keeps what was
    // typed, while the two fields after it start anew.
    choice.value = {
      email,
      code: '',
      codeSent: false,
      ...present,
      tokenState: token ? 'unknown' : 'invalid',
      loading: Boolean(token),
    }
    // Pass `choice.value`, not the plain object assigned above. The ref wraps that in a reactive
    // proxy, and `isPast` would find the plain one unequal and drop each reply.
    if (token) void checkTokenStatus(choice.value, token)
  }

  async function checkTokenStatus(chosen: Choice, token: string) {
    const reply = await queryGet('get_info', {}, { token }).catch(() => undefined)
    if (isPast(chosen)) return
    const record = reply?.code === 0 && isRecord(reply.data) ? readUserInfo(reply.data) : undefined
    chosen.loading = false
    if (!record || !isUsableAccount(record)) {
      // Both states show the code input, but only 'unanswered' lets the user retry the token by
      // picking the account again.
      chosen.tokenState = !reply || isErrorPage(reply) ? 'unanswered' : 'invalid'
      return
    }
    const { uid, name, user, qq, avatar } = record
    chosen.tokenState = 'valid'
    chosen.validated = { token, uid, name, user, qq, avatar, email: chosen.email }
    const entry = { email: chosen.email, userName: name || user, account: user, qq }
    addLoginHistory(entry)
    onChecked(entry)
  }

  function showLoginError(message: string) {
    // A frozen account is unfrozen on the sign-in page.
    const found = troubleOf(message, undefined, '提示')
    trouble.value = found.kind === 'freeze' ? { ...found, kind: 'ban' } : found
    alertOpen.value = true
  }

  function sendCode() {
    const chosen = choice.value
    if (!chosen) return showToast({ title: '请选择账号' })
    if (gate.need()) return gate.open('sendCode')
    // A lost request is given the form of a refusal, so it carries a message that `onRefusal` can
    // show.
    const request = () =>
      actQueryPost('send_email_code', { email: chosen.email, local_captcha_token: gate.token }).catch(() => ({
        code: 1,
        msg: '网络请求失败',
      }))
    // Lowered first, so a resend that fails doesn't leave the earlier success standing.
    chosen.codeSent = false
    void mail.send<'send_email_code'>(request, {
      onSent() {
        chosen.codeSent = true
        return '验证码已发送'
      },
      onRefusal(reply) {
        // The gate looks at the refusal first; the message appears only if the gate doesn't take
        // it up.
        if (!gate.demand(reply, 'sendCode')) showLoginError(reply.msg || '发送失败')
        return true
      },
    })
  }

  function handleLogin() {
    const chosen = choice.value
    // The agreement is checked last, so it isn't brought up while a request runs or after the
    // sign-in is done.
    if (!chosen || chosen.loading || welcome.value !== undefined || !checkAgreement()) return
    if (chosen.validated) confirmAccountSwitch(chosen.validated, chosen.email)
    else if (!chosen.code.trim()) showToast({ title: '请输入验证码' })
    else void doLogin(chosen)
  }

  async function doLogin(chosen: Choice) {
    // Raised before the device data is awaited, so a second tap in that time can't send another
    // login.
    chosen.loading = true
    const fields = {
      email: chosen.email,
      code: chosen.code.trim(),
      ...(await buildLoginDeviceData()),
      local_captcha_token: gate.token,
    }
    const reply = await actQueryPost('email_login', fields).catch(() => undefined)
    // A late reply is dropped even if it is a success: the user has picked another account or
    // left, and must not be switched to this one.
    if (isPast(chosen)) return
    chosen.loading = false
    if (!reply) return showLoginError('网络请求失败')
    const signIn = readSignIn(reply)
    if (signIn) confirmAccountSwitch(signIn, chosen.email)
    else if (!gate.demand(reply, 'submit')) showLoginError(reply.msg || '登录失败')
  }

  function confirmAccountSwitch(signIn: SignInReply, email: string) {
    resetAdminGiftReceiptState({ clearStorage: true })
    saveLoginResult(signIn, email)
    storage.set('user_account', signIn.user || email)
    // Set last, when everything is stored. `||` passes over empty names too, so the address is the
    // final resort.
    welcome.value = signIn.name || signIn.user || email
  }

  return reactive({
    choice,
    showCodeInput,
    agreed,
    mail,
    gate,
    welcome,
    trouble,
    alertOpen,
    selectAccount,
    sendCode,
    handleLogin,
  })
}
