import type { CardKeyRecord } from '../keys/card-keys'
import type { Operation } from '../operations'
import { readFields, readText, recordReader } from '../read'
import type { CodeRequestFields, RegistrationFields, ResetFields } from '../account/registration'

/** An empty value and the number 0 both give the fallback. */
const filled =
  (fallback = '') =>
  (value: unknown) =>
    readText(value || '', fallback)

const readProfile = recordReader({
  uid: filled(),
  user: '',
  name: '',
  email: '',
  qq: filled(),
  avatar: '',
  rmb: filled('0'),
  /** The balance for buying keys, topped up by the developer. */
  kmrmb: filled('0'),
  power: 0,
  upuid: 0,
})

/** A reseller's own profile. */
export type AgentProfile = ReturnType<typeof readProfile>

export function readAgentProfile(value: unknown): AgentProfile {
  const { name, user } = readFields(value)
  return readProfile({ ...readFields(value), name: name || user })
}

/** The profile's fields are at the top level of the reply; `type` is the captcha that a refusal demands. */
export type AgentSignInReply = Omit<AgentProfile, 'uid'> & { uid: number | string; token?: string; type?: number }

/** An application whose keys the reseller sells. */
export const readAgentApp = recordReader({
  id: 0,
  name: '',
  img: '',
  version: '1.0',
  note: '',
  appkey: '',
  qq: '',
  groupchat: '',
  date: '',
})
export type AgentAppRecord = ReturnType<typeof readAgentApp>

export interface AgentSignInOperations {
  agent_login: Operation<
    { act: 'agent_login'; user: string; pass: string; local_captcha_token?: string },
    null,
    AgentSignInReply
  >
  agent_register_sendcode: Operation<CodeRequestFields>
  agent_register: Operation<RegistrationFields, null, AgentSignInReply>
  agent_send_reset_code: Operation<CodeRequestFields, null, { type?: number }>
  agent_reset_password: Operation<ResetFields>
}

/** The operations sent with the reseller's token. */
export interface AgentConsoleOperations {
  agent_check: Operation<object, null, AgentSignInReply>
  agent_app_list: Operation<{ kw?: string; page: number; pagesize: number }, { total: number; list: AgentAppRecord[] }>
  agent_kami_list: Operation<
    { appid: number; use: number; kw: string; search_type: number; page: number; limit: number },
    { total: number; list: CardKeyRecord[] }
  >
  /** Bans the key, or lifts its ban. */
  agent_kami_toggle: Operation<{ id: number }>
  agent_kami_unbind: Operation<{ id: number }>
  agent_kami_edit_note: Operation<{ id: number; note: string }>
}
