import { reactive, ref, shallowRef } from 'vue'
import { readUserInfo } from '@/api/account/accounts'
import type { FieldsOf } from '@/api/operations'
import { readText } from '@/api/read'
import { formPost } from '@/api/request'
import { showModal, showToast } from '@/platform/dialogs'
import { emit } from '@/platform/events'
import { useLater, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { account, loadUserInfo } from '@/utils/account/account'
import {
  addLoginHistory,
  EMAIL_PATTERN,
  forgetAccount,
  removeLoginHistory,
  saveAccountToken,
} from '@/utils/account/session'
import { leaveNotices } from '@/utils/notices'
import { redirect } from '@/utils/page/navigation'
import { attempt } from '@/utils/request/attempt'
import { useToldState } from '@/utils/request/told-state'

/** One dialog that asks for one text. */
interface Prompt {
  title: string
  placeholder: string
  kind: 'password' | 'number' | 'email'
  problem: (text: string) => string | false
  /** The dialog stays, with its text, unless this closes it. */
  submit: (text: string) => unknown
}

const NO_QQ = '0'
const boundQq = (value: unknown) => (readText(value) === NO_QQ ? '' : readText(value))

/**
 * The account's QQ, e-mail address and password. They are saved together, so a change waits until the others have
 * loaded.
 */
export function useBindings(onEmailBound: () => void) {
  const page = usePage()
  const later = useLater()
  // A sign-in leaves neither of them stored, but the personal centre has loaded both.
  const qq = ref(boundQq(storage.get('user_qq') ?? account.userInfo.qq))
  const email = ref(readText(storage.get('user_email') ?? account.userInfo.email))
  /** From the cache or from the service; until then an empty binding says nothing. */
  const known = ref(storage.get('user_email') !== undefined || account.userInfo.uid > 0)
  const prompt = shallowRef<Prompt>()
  const open = ref(false)
  const text = ref('')
  const saving = ref(false)

  const record = useToldState(
    () => formPost('get_info', {}),
    data => {
      const { name, user, uid, ...bound } = readUserInfo(data)
      if (name || user) storage.set('user_name', name || user)
      if (user) storage.set('user_account', user)
      if (uid) storage.set('user_uid', uid)
      remember(bound)
    },
  )

  function remember(bound: { qq: string; email: string }) {
    storage.set('user_qq', (qq.value = boundQq(bound.qq)))
    storage.set('user_email', (email.value = bound.email))
    known.value = true
  }

  function openInputDialog(wanted: Prompt) {
    prompt.value = wanted
    text.value = ''
    open.value = true
  }

  function confirm() {
    if (!open.value || !prompt.value || saving.value) return
    // Don't trim a password: the sign-in doesn't either.
    const given = prompt.value.kind === 'password' ? text.value : text.value.trim()
    const problem = prompt.value.problem(given)
    if (problem) showToast({ title: problem })
    else prompt.value.submit(given)
  }

  /** True when it was saved and the same account is still signed in. */
  async function requestUpdate(changes: Partial<FieldsOf<'update_user'>>) {
    const token = storage.get('user_token')
    saving.value = true
    try {
      if (!(await record.ensure())) return false
      const fields = { qq: qq.value || NO_QQ, email: email.value, ...changes }
      if (!(await attempt(formPost('update_user', fields), { loading: '提交中...', network: '网络错误' }))) {
        // It may have been saved all the same.
        void record.refresh()
        return false
      }
      if (token !== storage.get('user_token')) return false
      remember(fields)
      open.value = false
      return true
    } finally {
      saving.value = false
    }
  }

  async function bind(changes: { qq: string } | { email: string }, title: string) {
    if (!(await requestUpdate(changes))) return
    showToast({ title, icon: 'success' })
    if ('email' in changes) {
      rememberUnder(changes.email)
      onEmailBound()
    }
    void record.load()
    void loadUserInfo({ quiet: true })
  }

  async function submitPwd(pwd: string) {
    if (!(await requestUpdate({ pwd }))) return
    // The old token is invalid now: clear it before a poll uses it while the message is on screen.
    clearLoginState()
    await showModal({ title: '修改成功', content: '密码已修改，需要重新登录', showCancel: false })
    if (page.isOnTop) void redirect('/pages/login/login')
  }

  const goBindQQ = () =>
    openInputDialog({
      title: '绑定QQ',
      placeholder: '输入QQ号',
      kind: 'number',
      problem: number => (number ? !/^\d{5,11}$/.test(number) && 'QQ格式不正确' : 'QQ不能为空'),
      submit: number => bind({ qq: number }, 'QQ绑定成功'),
    })

  const goBindEmail = () =>
    openInputDialog({
      title: '绑定邮箱',
      placeholder: '输入邮箱地址',
      kind: 'email',
      problem: address => (address ? !EMAIL_PATTERN.test(address) && '邮箱格式不正确' : '邮箱不能为空'),
      submit: address => bind({ email: address }, '邮箱绑定成功'),
    })

  const goChangePassword = () =>
    openInputDialog({
      title: '修改密码',
      placeholder: '输入新密码',
      kind: 'password',
      // The sign-in takes no password of blanks alone.
      problem: pwd => (pwd.length < 6 || !pwd.trim()) && '密码不能少于6位',
      submit(pwd) {
        open.value = false
        later(200, () =>
          openInputDialog({
            title: '确认密码',
            placeholder: '再次输入新密码',
            kind: 'password',
            problem: repeated => (repeated ? repeated !== pwd && '两次密码输入不一致' : '请再次输入新密码'),
            submit: submitPwd,
          }),
        )
      },
    })

  return reactive({
    qq,
    email,
    known,
    prompt,
    open,
    text,
    saving,
    confirm,
    goBindQQ,
    goBindEmail,
    goChangePassword,
    loading: record.loading,
    ensure: record.ensure,
    refresh: record.refresh,
  })
}

/** The quick sign-in knows an account by its address, and codes no longer go to the old one. */
function rememberUnder(email: string) {
  removeLoginHistory(readText(storage.get('last_login_email')))
  addLoginHistory({
    email,
    userName: storage.get('user_name'),
    account: storage.get('user_account'),
    qq: storage.get('user_qq'),
  })
  saveAccountToken(email, readText(storage.get('user_token')))
  storage.set('last_login_email', email)
}

function clearLoginState() {
  leaveNotices(() => {
    storage.remove('user_token', 'user_uid', 'user_name')
    storage.set('manual_logout', '1')
  })
  forgetAccount()
  emit('account-changed')
}

export type Bindings = ReturnType<typeof useBindings>
