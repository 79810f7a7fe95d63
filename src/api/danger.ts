import type { Operation } from './operations'

export type DangerMode = 'secondary' | 'email' | 'both'

/** Which proof the service wants before a dangerous operation. */
export interface DangerVerifyStatus {
  is_set: boolean
  email_bound: boolean
  masked_email: string
  danger_verify_enabled: boolean
  danger_verify_mode: DangerMode
}

export interface DangerOperations {
  app_secondary_password_status: Operation<object, DangerVerifyStatus>
  app_danger_verify_send_code: Operation<object, { cooldown?: number, masked_email?: string } | null>
  app_danger_verify_confirm: Operation<{ purpose: string, secondary_password: string, email_code: string }, { ticket?: string }>
  app_danger_slide_confirm: Operation<{ purpose: string }, { ticket?: string }>
}
