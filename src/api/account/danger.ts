import type { Operation } from '../operations'
import { choiceReader, recordReader } from '../read'

export type DangerMode = 'secondary' | 'email' | 'both'

/** Which verification the service requires before a dangerous operation. */
export const readDangerStatus = recordReader({
  is_set: false,
  email_bound: false,
  masked_email: '',
  danger_verify_enabled: false,
  danger_verify_mode: choiceReader<DangerMode>('secondary', 'email', 'both'),
})
export type DangerVerifyStatus = ReturnType<typeof readDangerStatus>

/** Both are always sent; the unused one is empty. */
export interface Proof {
  secondary_password: string
  email_code: string
}

/** The reply to mailing a code; `cooldown` is the seconds until the next may be requested. */
export interface MailedProof {
  cooldown?: number
  masked_email?: string
}

export const isSixDigits = (text: string) => /^\d{6}$/.test(text)
export const needsSecondary = (mode: string) => mode === 'secondary' || mode === 'both'
export const needsEmail = (mode: string) => mode === 'email' || mode === 'both'

export interface DangerOperations {
  app_secondary_password_status: Operation<object, DangerVerifyStatus>
  app_danger_verify_send_code: Operation<object, MailedProof | null>
  app_danger_verify_confirm: Operation<{ purpose: string } & Proof, { ticket?: string }>
  app_danger_slide_confirm: Operation<{ purpose: string }, { ticket?: string }>
}
