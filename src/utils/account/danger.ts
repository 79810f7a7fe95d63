import { shallowRef } from 'vue'
import { readDangerStatus, type DangerMode } from '@/api/account/danger'
import { isRecord, readText } from '@/api/read'
import { callApi, formPost } from '@/api/request'
import { showFailure, whileLoading } from '@/platform/dialogs'
import { onUnload } from '@/platform/pages'
import { attempt } from '@/utils/request/attempt'
import { mindSignIn } from './mind-sign-in'
import type { ProofMail } from './proof-mail'
import { isLogin } from './session'

/**
 * For an operation that needs verification even while it is switched off. It brings its own texts, and a resend
 * countdown that outlives the dialog.
 */
export interface Insistence {
  title: string
  confirmText: string
  loading: string
  refused: string
  network: string
  mail: ProofMail
  /** Called when the account has neither a secondary password nor an e-mail address. */
  withoutMeans: () => unknown
}

/** The verification in progress, shown by the dialog at the app's root. */
export interface DangerCheck {
  message: string
  purpose: string
  /** 'slide' while the account has verification switched off. */
  mode: DangerMode | 'slide'
  maskedEmail: string
  insist?: Insistence
  /** A ticket, '' after a slide, or undefined on cancel. */
  answer: (proof: string | undefined) => void
}

export const dangerCheck = shallowRef<DangerCheck>()

interface TicketOptions {
  slideTicket?: boolean
  insist?: Insistence
  /** An ended sign-in leads to signing in again, instead of reading as one more failure. */
  mindsSignIn?: boolean
  /** Shows the service's own reason when it refuses to start the check. */
  tellsReason?: boolean
}

const postMindingSignIn: typeof formPost = (act, fields, options) => mindSignIn(callApi(act, fields, options))

/** Which verification to ask for. An insisting operation takes the strongest that the account has, if any. */
function modeOf(data: Record<string, unknown>, insisting: boolean): DangerCheck['mode'] | undefined {
  const { danger_verify_enabled, danger_verify_mode, is_set, email_bound } = readDangerStatus(data)
  if (danger_verify_enabled) return insisting && data.danger_verify_mode === 'slide' ? 'slide' : danger_verify_mode
  if (!insisting) return 'slide'
  return is_set ? 'secondary' : email_bound ? 'email' : undefined
}

/**
 * One verification at a time, from the status request to the ticket, so that a second operation can't use an open
 * confirmation.
 */
let checking: AbortController | undefined

const TICKET_MS = 15_000

/**
 * Returns the function that verifies a dangerous operation. It resolves to the `danger_ticket` to send, or to undefined
 * when the user cancels, leaves the page, or a step fails (a toast says why).
 */
export function useDangerTicket() {
  const life = new AbortController()
  const { signal } = life
  let own: DangerCheck | undefined
  onUnload(() => {
    life.abort()
    own?.answer(undefined)
    hide()
  })

  const ask = (check: Omit<DangerCheck, 'answer'>) =>
    new Promise<string | undefined>(answer => (dangerCheck.value = own = { ...check, answer }))

  function hide() {
    if (dangerCheck.value === own) dangerCheck.value = undefined
    own = undefined
  }

  async function readStatus(post: typeof formPost, { insist, tellsReason = insist !== undefined }: TicketOptions) {
    const wasSignedIn = isLogin()
    const reply = await whileLoading(
      post('app_secondary_password_status', {}, { signal }).catch(() => undefined),
      insist?.loading,
    )
    if (signal.aborted || (wasSignedIn && !isLogin())) return undefined
    if (reply?.code === 0 && isRecord(reply.data)) return reply.data
    const refused = insist ? '安全状态获取失败' : '安全状态获取失败，请重试'
    showFailure(reply ? (tellsReason && reply.msg) || refused : (insist?.network ?? refused))
  }

  /** `slideTicket: false` for operations that take an empty ticket after a slide. */
  return async function requestDangerTicket(
    message: string,
    purpose: string,
    options: TicketOptions = {},
  ): Promise<string | undefined> {
    if (signal.aborted || (checking && !checking.signal.aborted)) return undefined
    checking = life
    const { slideTicket = true, insist, mindsSignIn } = options
    const post = mindsSignIn ? postMindingSignIn : insist ? callApi : formPost
    try {
      const status = await readStatus(post, options)
      if (!status) return undefined
      const mode = modeOf(status, insist !== undefined)
      if (!mode) return void insist?.withoutMeans()
      const proof = await ask({ message, purpose, mode, maskedEmail: readText(status.masked_email), insist })
      if (proof !== '' || !slideTicket) return proof
      // The sheet stays until the ticket is there: without one, nothing is sent.
      const confirmed = await attempt(post('app_danger_slide_confirm', { purpose }, { timeout: TICKET_MS }), {
        refused: '危险操作确认失败',
        network: '危险操作确认失败，请重试',
      })
      if (signal.aborted) return undefined
      if (confirmed && !confirmed.data?.ticket) showFailure(confirmed.msg || '危险操作确认失败')
      return confirmed?.data?.ticket || undefined
    } finally {
      hide()
      if (checking === life) checking = undefined
    }
  }
}

export interface DangerousOperation extends TicketOptions {
  /** The page's own confirmation, asked first. */
  ask: () => Promise<boolean>
  message: string
  purpose: string
}

/**
 * Runs a dangerous operation: confirmation, verification, request. Resolves to the result of `send`, or to undefined if
 * it was never sent.
 *
 *     await dangerously({ ask: () => confirm('…'), message: '…', purpose: 'kami_clear' }, danger_ticket => attempt(formPost('kami_clear', { danger_ticket })))
 */
export function useDangerousOperation() {
  const requestDangerTicket = useDangerTicket()
  return async function dangerously<Result>(
    { ask, message, purpose, ...options }: DangerousOperation,
    send: (ticket: string) => Promise<Result>,
  ) {
    const ticket = (await ask()) ? await requestDangerTicket(message, purpose, options) : undefined
    return ticket === undefined ? undefined : send(ticket)
  }
}
