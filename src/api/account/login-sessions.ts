import type { Operation } from '../operations'
import { readFields, readList, recordReader } from '../read'

/** A session of the app or of the web page; only web sessions have a `device_name`. */
const readSession = recordReader({
  id: 0,
  /** 1 until it is signed out. */
  status: 0,
  /** 1 for this app on this phone. */
  current: 0,
  platform: '',
  device_id: '',
  device_name: '',
  user_agent: '',
  login_ip: '',
  created_at: '',
  last_active_at: '',
})
export type LoginSession = ReturnType<typeof readSession>

export const readSessions = (data: unknown) => readList(readFields(data).sessions, readSession).filter(({ id }) => id)
export const isActive = ({ status }: Pick<LoginSession, 'status'>) => status === 1

export const REVOKE_PURPOSE = 'login_device_revoke'

type SessionList = Operation<object, { sessions: LoginSession[] }>
type RevokeOne = Operation<{ danger_ticket: string; session_id: number }>
type RevokeAll = Operation<{ danger_ticket: string }>
/** The ids are joined by commas. */
type DeleteRecords = Operation<{ session_ids: string }>

export interface LoginSessionOperations {
  login_sessions: SessionList
  revoke_login_session: RevokeOne
  revoke_other_login_sessions: RevokeAll
  delete_login_session_records: DeleteRecords

  app_web_login_sessions: SessionList
  app_revoke_web_login_session: RevokeOne
  app_revoke_all_web_login_sessions: RevokeAll
  app_delete_web_login_session_records: DeleteRecords
}
