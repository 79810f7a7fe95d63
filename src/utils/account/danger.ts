import { shallowRef } from 'vue'
import { readDangerStatus, type DangerMode } from '@/api/danger'
import { isRecord } from '@/api/read'
import { formPost } from '@/api/request'
import { showLoading, showToast } from '@/platform/dialogs'
import { onUnload } from '@/platform/pages'
import { attempt } from '@/utils/request/attempt'

/** The proof that the user is being asked for; the one dialog at the app's root shows it. */
export interface DangerCheck {
  message: string
  purpose: string
  /** 'slide' while the account has no verification switched on. */
  mode: DangerMode | 'slide'
  maskedEmail: string
  /** A ticket, '' after a slide, or nothing when the user gave up. */
  answer: (proof: string | undefined) => void
}

export const dangerCheck = shallowRef<DangerCheck>()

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

  /** `slideTicket: false` for operations that take an empty ticket after a slide. */
  return async function requestDangerTicket(message: string, purpose: string, { slideTicket = true } = {}): Promise<string | undefined> {
    if (signal.aborted || (checking && !checking.signal.aborted)) return undefined
    checking = life
    try {
      const reply = await formPost('app_secondary_password_status', {}, { signal }).catch(() => undefined).finally(showLoading())
      if (signal.aborted) return undefined
      if (reply?.code !== 0 || !isRecord(reply.data)) {
        showToast({ title: '安全状态获取失败，请重试' })
        return undefined
      }
      const { danger_verify_enabled, danger_verify_mode, masked_email } = readDangerStatus(reply.data)
      const proof = await ask({ message, purpose, mode: danger_verify_enabled ? danger_verify_mode : 'slide', maskedEmail: masked_email })
      if (proof !== '' || !slideTicket) return proof
      const confirmed = await attempt(formPost('app_danger_slide_confirm', { purpose }), { refused: '危险操作确认失败', network: '危险操作确认失败，请重试' })
      if (signal.aborted) return undefined
      if (confirmed && !confirmed.data?.ticket) showToast({ title: confirmed.msg || '危险操作确认失败' })
      return confirmed?.data?.ticket || undefined
    }
    finally {
      if (checking === life) checking = undefined
    }
  }
}

export interface DangerousOperation {
  /** The page's own question, which comes first. */
  ask: () => Promise<boolean>
  message: string
  purpose: string
  slideTicket?: boolean
}

/**
 * The whole way of a dangerous operation: question, proof, request. Gives what `send` gives, or nothing when it didn't get that far.
 *
 *     await dangerously({ ask: () => confirm('…'), message: '…', purpose: 'kami_clear' }, danger_ticket => attempt(formPost('kami_clear', { danger_ticket })))
 */
export function useDangerousOperation() {
  const requestDangerTicket = useDangerTicket()
  return async function dangerously<Result>({ ask, message, purpose, slideTicket }: DangerousOperation, send: (ticket: string) => Promise<Result>) {
    const ticket = await ask() ? await requestDangerTicket(message, purpose, { slideTicket }) : undefined
    return ticket === undefined ? undefined : send(ticket)
  }
}
