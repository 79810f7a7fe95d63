import type { Operation } from './operations'
import { choiceReader, recordReader } from './read'

export type DangerMode = 'secondary' | 'email' | 'both'

/** Which proof the service wants before a dangerous operation. */
export const readDangerStatus = recordReader({
  is_set: false,
  email_bound: false,
  masked_email: '',
  danger_verify_enabled: false,
  danger_verify_mode: choiceReader<DangerMode>('secondary', 'email', 'both'),
})
export type DangerVerifyStatus = ReturnType<typeof readDangerStatus>

export interface DangerOperations {
  app_secondary_password_status: Operation<object, DangerVerifyStatus>
  app_danger_verify_send_code: Operation<object, { cooldown?: number, masked_email?: string } | null>
  app_danger_verify_confirm: Operation<{ purpose: string, secondary_password: string, email_code: string }, { ticket?: string }>
  app_danger_slide_confirm: Operation<{ purpose: string }, { ticket?: string }>
}
