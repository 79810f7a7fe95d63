import { readAgentProfile, type AgentProfile, type AgentSignInReply } from '@/api/resellers/agent-console'
import { isRecord, readText } from '@/api/read'
import { storage } from '@/platform/storage'

declare module '@/platform/storage' {
  interface StoredValues {
    agent_name: string
    agent_user: string
    agent_profile: AgentProfile
    agent_manual_logout: 1
  }
}

/** The reseller's sign-in, stored separately from the developer's. */
export const AGENT_SESSION_KEYS = ['agent_token', 'agent_uid', 'agent_name', 'agent_user', 'agent_profile'] as const

export const getAgentToken = () => readText(storage.get('agent_token'))
export const hasAgentToken = () => getAgentToken() !== ''

export function getAgentProfile() {
  const stored = storage.get('agent_profile')
  return isRecord(stored) ? readAgentProfile(stored) : null
}

/** Empty fields of the reply keep their stored values; only the profile is replaced whole. */
export function saveAgentSession(reply: Partial<AgentSignInReply>) {
  const profile = readAgentProfile(reply)
  if (reply.token) storage.set('agent_token', reply.token)
  if (reply.uid) storage.set('agent_uid', reply.uid)
  if (profile.name) storage.set('agent_name', profile.name)
  if (profile.user) storage.set('agent_user', profile.user)
  storage.set('agent_profile', profile)
  storage.remove('agent_manual_logout')
}

export function clearAgentSession() {
  storage.remove(...AGENT_SESSION_KEYS)
  storage.set('agent_manual_logout', 1)
}
