import { computed, reactive, ref } from 'vue'
import { readSignIn, type QrCodeState } from '@/api/account/accounts'
import { readText } from '@/api/read'
import { formPost } from '@/api/request'
import { onUnload, useLater, usePoll } from '@/platform/pages'
import { drawQr } from '@/platform/qr'
import { useCountdown } from '@/utils/page/countdown'
import type { Outcome } from './use-outcome'

const REFRESH = '请刷新二维码'
const EXPIRED = '二维码已过期，请刷新'
const LIFE_S = 180
const POLL_S = 2
/** How often to check whether the next poll is due. */
const BEAT_MS = 250
/** A lost poll must not delay the next one for long. */
const POLL_TIMEOUT_MS = 10_000

type State = 'scanned' | 'confirmed' | 'expired' | 'cancelled'
const STATES: Record<number, State> = { 5: 'scanned', 1: 'confirmed', 2: 'expired', 3: 'cancelled' }
const stateOf = ({ status_code, status }: QrCodeState) => STATES[Number(status_code)] ?? status

/** Shows a code that somebody signed in scans and confirms; this phone is then signed in as well. */
export function useQrLogin(outcome: Outcome, checkAgreement: () => boolean) {
  const status = ref<'idle' | 'loading' | 'waiting' | 'scanned'>('idle')
  const image = ref('')
  const note = ref(REFRESH)
  const { left, start, stop } = useCountdown()
  const later = useLater()
  let cancelRestart = () => {}

  /** A new object for every code, so that replies for an earlier one can be ignored. */
  let live: { token: string; interval: number; nextPoll: number } | undefined

  const statusText = computed(() => {
    if (status.value !== 'waiting' && status.value !== 'scanned') return note.value
    if (!left.value) return EXPIRED
    return `${status.value === 'scanned' ? '等待确认' : '请在网页端扫码确认'}（${left.value}s）`
  })

  async function startQrLogin() {
    if (!checkAgreement()) return
    stopQrLogin('正在生成二维码...')
    const code = (live = { token: '', interval: 0, nextPoll: 0 })
    image.value = ''
    status.value = 'loading'
    const reply = await formPost('app_qr_create', { device_name: 'App扫码登录' }, { token: false }).catch(
      () => undefined,
    )
    if (code !== live) return
    const data = reply?.code === 0 ? reply.data : undefined
    if (!data?.token) return stopQrLogin(reply ? reply.msg || '二维码生成失败' : '网络错误，请重试')

    try {
      image.value = drawQr(readText(data.qr_content) || readText(data.token))
    } catch {
      // Too long for a QR code.
      return stopQrLogin('二维码生成失败')
    }
    code.token = data.token
    code.interval = (Number(data.poll_interval) || POLL_S) * 1000
    status.value = 'waiting'
    start(Number(data.expire_in) || LIFE_S)
  }

  /** The last QR code stays visible, under the reason why it no longer works. */
  function stopQrLogin(because = REFRESH) {
    live = undefined
    status.value = 'idle'
    note.value = because
    stop()
    cancelRestart()
  }

  async function pollQrLogin() {
    const code = live
    // Poll once more after it has expired: it may have been confirmed while the app was in the background.
    const isOver = !left.value
    if (!code?.token || (Date.now() < code.nextPoll && !isOver)) return
    code.nextPoll = Date.now() + code.interval
    const reply = await formPost(
      'app_qr_status',
      { token: code.token },
      { token: false, timeout: POLL_TIMEOUT_MS },
    ).catch(() => undefined)
    if (code !== live) return

    const data = reply?.code === 0 ? reply.data : undefined
    const state = data && stateOf(data)
    if (state === 'confirmed') {
      const login = readSignIn({ code: 0, ...data?.login })
      if (!login) return stopQrLogin('登录凭证无效，请刷新重试')
      stopQrLogin()
      outcome.succeed(login, login.email || login.user || (login.uid ? `uid_${login.uid}` : '扫码登录'))
    } else if (state === 'cancelled') {
      stopQrLogin('扫码已取消，正在重新生成...')
      cancelRestart = later(600, startQrLogin)
    } else if (state === 'expired' || isOver) stopQrLogin(EXPIRED)
    else if (state === 'scanned') status.value = 'scanned'
  }

  usePoll(BEAT_MS, pollQrLogin)
  onUnload(() => stopQrLogin())

  return reactive({ status, image, statusText, startQrLogin, stopQrLogin })
}
