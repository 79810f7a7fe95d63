import type { Operation } from '../operations'
import { recordReader } from '../read'
import { SECURITY_NOTICE_FIELDS, type NoticeFields } from './security'

export const readQqBotBindInfo = recordReader({
  ...SECURITY_NOTICE_FIELDS,
  bound: false,
  has_qq: false,
  qq: '',
  auth_code: '',
  bindtime: '',
  disabled: false,
})
export type QqBotBindInfo = ReturnType<typeof readQqBotBindInfo>

/** The code that the user sends to the bot, and when it expires. */
export const readBindChallenge = recordReader({ challenge: '', expire: '' })
export type BindChallenge = ReturnType<typeof readBindChallenge>

export interface QqBotOperations {
  app_qq_bind_info: Operation<object, QqBotBindInfo>
  app_qq_bind_prepare: Operation<{ refresh: 0 | 1 }, BindChallenge>
  app_qq_bind_submit: Operation<{ auth_code: string; bind_challenge: string }, QqBotBindInfo | null>
  app_qq_security_notice_set: Operation<NoticeFields, QqBotBindInfo | null>
}
