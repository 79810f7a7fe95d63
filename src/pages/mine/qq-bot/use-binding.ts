/*
 * Manages the binding of a QQ number to the bot, which needs two codes: a challenge that the user
 * sends as a command, and an auth code that he types or scans. Loading the state prepares a
 * challenge when one is needed, and submitting sends both codes together. The security notices
 * work on the same binding state, so a change made by either shows in both.
 */
import { computed, reactive, ref } from 'vue'
import { readBindChallenge, readQqBotBindInfo } from '@/api/account/qq-bot'
import { isRecord } from '@/api/read'
import { formPost } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { useSecurityNotices } from '@/utils/account/security-notices'
import { attempt } from '@/utils/request/attempt'
import { useLatest } from '@/utils/request/latest'
import { orEmpty } from '@/utils/request/loaded'
import { useOnce } from '@/utils/request/once'
import { extractAuthCode } from './auth-code'

const network = '网络错误'

export function useBinding() {
  const source = useLatest(() => formPost('app_qq_bind_info', {}).then(orEmpty), readQqBotBindInfo, {
    refused: '获取绑定状态失败',
  })
  // Gives an empty binding until the first load, so readers need no check; assigning to it changes
  // the loaded data.
  const bindInfo = computed({ get: () => source.data ?? readQqBotBindInfo({}), set: source.change })
  const prepared = ref(readBindChallenge({}))
  // Stays falsy without a challenge, which the checks below take as having no command.
  const bindCommand = computed(() => prepared.value.challenge && `绑定 ${prepared.value.challenge}`)
  const authCode = ref('')
  const { running, once } = useOnce<'prepare' | 'submit'>()

  /** Coming back from QQ must not replace the command that the user has just sent there. */
  async function loadBindInfo() {
    // Read before loading, to be compared afterwards: a challenge prepared for another QQ number
    // is dropped.
    const { qq } = bindInfo.value
    if (!(await source.load())) return false
    if (qq !== bindInfo.value.qq) prepared.value = readBindChallenge({})
    // Passes 0 to ask without forcing a new code, and without a loading text, as the user didn't
    // request it.
    if (!bindInfo.value.bound && bindInfo.value.has_qq && !bindCommand.value) await refreshChallenge(0)
    return true
  }

  const refreshChallenge = (refresh: 0 | 1) =>
    once('prepare', async () => {
      if (!bindInfo.value.has_qq) return showToast({ title: '请先完善QQ号码' })
      const reply = await attempt(formPost('app_qq_bind_prepare', { refresh }), {
        loading: refresh ? '生成中...' : '',
        refused: '生成绑定码失败',
        network,
      })
      if (reply) prepared.value = readBindChallenge(reply.data)
    })

  function takeScanned(text: string) {
    const code = extractAuthCode(text)
    // An unrecognised scan leaves the code that was entered before.
    if (code) authCode.value = code
    else showToast({ title: '未识别到认证码' })
  }

  const submitBind = () =>
    once('submit', async () => {
      const auth_code = authCode.value.trim()
      if (!bindCommand.value) return showToast({ title: '请先获取绑定码' })
      if (!auth_code) return showToast({ title: '请输入认证码' })
      // Kept in a variable because `attempt` gives nothing both for a refusal and for a lost
      // reply; only the latter rejects this promise.
      const request = formPost('app_qq_bind_submit', { auth_code, bind_challenge: prepared.value.challenge })
      const reply = await attempt(request, { loading: '绑定中...', refused: '绑定失败', network })
      // Without a reply the binding may have succeeded anyway, so reload.
      if (!reply) return void request.catch(source.load)
      showToast({ title: reply.msg || '绑定成功', icon: 'success' })
      // Without usable data in the reply, the two facts known from the success itself are
      // recorded.
      source.change(isRecord(reply.data) ? readQqBotBindInfo(reply.data) : { bound: true, auth_code })
      // The challenge has been used, so its command must not be offered again.
      prepared.value = readBindChallenge({})
    })

  const notices = useSecurityNotices(bindInfo, {
    send: fields => formPost('app_qq_security_notice_set', fields),
    read: readQqBotBindInfo,
    switchedOn: '已开启安全提醒',
    switchedOff: '已关闭安全提醒',
  })

  return reactive({
    source,
    bindInfo,
    prepared,
    bindCommand,
    authCode,
    running,
    notices,
    loadBindInfo,
    refreshChallenge,
    takeScanned,
    submitBind,
  })
}

export type Binding = ReturnType<typeof useBinding>
