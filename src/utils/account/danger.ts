import { shallowRef } from 'vue'
import { readDangerStatus, type DangerMode } from '@/api/account/danger'
import { isRecord, readText } from '@/api/read'
import { callApi, formPost } from '@/api/request'
import { showToast, whileLoading } from '@/platform/dialogs'
import { onUnload } from '@/platform/pages'
import { attempt } from '@/utils/request/attempt'
import { mindSignIn } from './mind-sign-in'
import type { ProofMail } from './proof-mail'
import { isLogin } from './session'

/** For an operation that wants a proof even while verification is off. It has its own words, and a code's pause that outlasts the dialog. */
export interface Insistence {
  title: string
  confirmText: string
  loading: string
  refused: string
  network: string
  mail: ProofMail
  /** The account has neither a secondary password nor an address. */
  withoutMeans: () => unknown
}

/** The proof that the user is being asked for; the one dialog at the app's root shows it. */
export interface DangerCheck {
  message: string
  purpose: string
  /** 'slide' while the account has no verification switched on. */
  mode: DangerMode | 'slide'
  maskedEmail: string
  insist?: Insistence
  /** A ticket, '' after a slide, or nothing when the user gave up. */
  answer: (proof: string | undefined) => void
}

export const dangerCheck = shallowRef<DangerCheck>()

interface TicketOptions {
  slideTicket?: boolean
  insist?: Insistence
  /** An ended sign-in leads to signing in again, instead of reading as one more failure. */
  mindsSignIn?: boolean
}

const postMindingSignIn: typeof formPost = (act, fields, options) => mindSignIn(callApi(act, fields, options))

/** The proof to ask for; an insisting operation takes the best that the account has, and that may be none. */
function modeOf(data: Record<string, unknown>, insisting: boolean): DangerCheck['mode'] | undefined {
  const { danger_verify_enabled, danger_verify_mode, is_set, email_bound } = readDangerStatus(data)
  if (danger_verify_enabled) return insisting && data.danger_verify_mode === 'slide' ? 'slide' : danger_verify_mode
  if (!insisting) return 'slide'
  return is_set ? 'secondary' : email_bound ? 'email' : undefined
}

/** One check at a time, from the first request to the last answer: a second operation can't slip under an open confirmation. */
let checking: AbortController | undefined

/**
 * Gives a page the one call that guards its dangerous operations: a ticket to send as `danger_ticket`, or nothing when
 * the user gave up or a step failed (he has been told). Leaving the page gives up.
 */
export function useDangerTicket() {
  const life = new AbortController()
  const { signal } = life
  let own: DangerCheck | undefined
  onUnload(() => {
    life.abort()
    own?.answer(undefined)
  })

  function ask(check: Omit<DangerCheck, 'answer'>) {
    return new Promise<string | undefined>(resolve => {
      own = {
        ...check,
        answer(proof) {
          if (dangerCheck.value === own) dangerCheck.value = undefined
          own = undefined
          resolve(proof)
        },
      }
      dangerCheck.value = own
    })
  }

  async function readStatus(post: typeof formPost, insist?: Insistence) {
    const wasSignedIn = isLogin()
    const reply = await whileLoading(post('app_secondary_password_status', {}, { signal }).catch(() => undefined), insist?.loading)
    if (signal.aborted || (wasSignedIn && !isLogin())) return undefined
    if (reply?.code === 0 && isRecord(reply.data)) return reply.data
    showToast({ title: !insist ? '安全状态获取失败，请重试' : reply ? reply.msg || '安全状态获取失败' : insist.network })
  }

  /** `slideTicket: false` for operations that take an empty ticket after a slide. */
  return async function requestDangerTicket(message: string, purpose: string, { slideTicket = true, insist, mindsSignIn }: TicketOptions = {}): Promise<string | undefined> {
    if (signal.aborted || (checking && !checking.signal.aborted)) return undefined
    checking = life
    const post = mindsSignIn ? postMindingSignIn : insist ? callApi : formPost
    try {
      const status = await readStatus(post, insist)
      if (!status) return undefined
      const mode = modeOf(status, insist !== undefined)
      if (!mode) return void insist?.withoutMeans()
      const proof = await ask({ message, purpose, mode, maskedEmail: readText(status.masked_email), insist })
      if (proof !== '' || !slideTicket) return proof
      const confirmed = await attempt(post('app_danger_slide_confirm', { purpose }), { refused: '危险操作确认失败', network: '危险操作确认失败，请重试' })
      if (signal.aborted) return undefined
      if (confirmed && !confirmed.data?.ticket) showToast({ title: confirmed.msg || '危险操作确认失败' })
      return confirmed?.data?.ticket || undefined
    }
    finally {
      if (checking === life) checking = undefined
    }
  }
}

export interface DangerousOperation extends TicketOptions {
  /** The page's own question, which comes first. */
  ask: () => Promise<boolean>
  message: string
  purpose: string
}

/**
 * The whole way of a dangerous operation: question, proof, request. Gives what `send` gives, or nothing when it didn't get that far.
 *
 *     await dangerously({ ask: () => confirm('…'), message: '…', purpose: 'kami_clear' }, danger_ticket => attempt(formPost('kami_clear', { danger_ticket })))
 */
export function useDangerousOperation() {
  const requestDangerTicket = useDangerTicket()
  return async function dangerously<Result>({ ask, message, purpose, ...options }: DangerousOperation, send: (ticket: string) => Promise<Result>) {
    const ticket = await ask() ? await requestDangerTicket(message, purpose, options) : undefined
    return ticket === undefined ? undefined : send(ticket)
  }
}
