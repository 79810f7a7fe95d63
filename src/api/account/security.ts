import type { DangerMode, MailedProof, Proof } from './danger'
import type { Operation } from '../operations'
import { readList, readNumber, readOptionalNumber, readText, recordReader } from '../read'

const readNoticeOption = recordReader({ value: '', label: '', desc: '' })
export type SecurityNoticeOption = ReturnType<typeof readNoticeOption>

const LOGIN_NOTICE: SecurityNoticeOption = { value: 'login', label: '登录提醒', desc: '账号登录成功' }
const orElse = <Item>(items: Item[], fallback: Item) => (items.length ? items : [fallback])

/** The selection can't be empty: it falls back to sign-in notices. */
export const readNoticeTypes = (value: unknown) =>
  orElse(
    readList(value, type => readText(type) || undefined),
    LOGIN_NOTICE.value,
  )

/** The fields shared by all channels of security notices; spread them into a record's reader. */
export const SECURITY_NOTICE_FIELDS = {
  security_notify: (value: unknown) => Number(readNumber(value) === 1),
  security_notify_types: readNoticeTypes,
  security_notify_options: (value: unknown) =>
    orElse(
      readList(value, readNoticeOption).filter(option => option.value),
      LOGIN_NOTICE,
    ),
}
export const readNoticeSettings = recordReader(SECURITY_NOTICE_FIELDS)
export type SecurityNoticeSettings = ReturnType<typeof readNoticeSettings>

export const readEmailNotice = recordReader({ ...SECURITY_NOTICE_FIELDS, email_bound: false, masked_email: '' })
export type EmailNotice = ReturnType<typeof readEmailNotice>

/** `types` are joined by commas. */
export interface NoticeFields {
  enabled: number
  types: string
}

const readLimit = (value: unknown) => readOptionalNumber(value) ?? null

/** How many devices may be signed in at once: 0 is unlimited, null is not set. */
export const readLoginLimit = recordReader({
  user_custom_enabled: false,
  user_limit: readLimit,
  admin_limit: readLimit,
  effective_limit: 0,
})
export type LoginLimit = ReturnType<typeof readLoginLimit>

export interface SecurityOperations {
  app_secondary_password_send_code: Operation<object, MailedProof | null>
  app_secondary_password_set: Operation<{
    password: string
    confirm_password: string
    old_password?: string
    email_code?: string
  }>
  app_secondary_password_disable: Operation<{ email_code: string }, { danger_verify_enabled?: boolean } | null>
  /** Needs the proof of the current mode; when switching on, that of the new one. */
  app_danger_verify_config_set: Operation<{ enabled: number; mode: DangerMode } & Proof>

  login_session_limit_get: Operation<object, LoginLimit>
  /** An empty limit means the system's default. */
  login_session_limit_set: Operation<{ limit: string }>
  app_email_security_notice_info: Operation<object, EmailNotice>
  app_email_security_notice_set: Operation<NoticeFields, EmailNotice | null>
}
