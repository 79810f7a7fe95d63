import type { AiMemoryItem, AiPermissions } from '../../src/api/assistant/assistant-control'
import type {
  AiConversation,
  AiMessage,
  AiOfficialMessage,
  ConversationSnapshot,
} from '../../src/api/assistant/conversations'
import { store, type Account, type World } from '../world'
import { demoDesk } from './demo'

/** An operation that waits for the developer's word. */
export interface Prepared {
  purpose?: string
  expires: number
  run: () => string
  done?: string
}

/** All that the assistant keeps for one developer. */
export interface Desk {
  version: number
  snapshot?: ConversationSnapshot
  /** The conversations that he has deleted. */
  archive: AiConversation[]
  official: AiOfficialMessage[]
  /** The answers that were really given: only these can be shared by link. */
  answers: Set<string>
  lastAnswer?: string
  permissions: AiPermissions
  prepared: Map<string, Prepared>
  memoryEnabled: boolean
  memoryReview: boolean
  memories: AiMemoryItem[]
}

export interface SharedPage {
  owner: number
  title: string
  name: string
  messages: AiMessage[]
  expires: number
}

export const assistantStore = store(() => ({
  desks: new Map<number, Desk>(),
  /** By their tokens. */
  pages: new Map<string, SharedPage>(),
  syncEnabled: true,
}))

const emptyDesk = (): Desk => ({
  version: 0,
  archive: [],
  official: [],
  answers: new Set(),
  prepared: new Map(),
  memoryEnabled: true,
  memoryReview: true,
  memories: [],
  permissions: { ai_app_manage_enabled: true, ai_dangerous_action_enabled: false, review_mode: 'always' },
})

export function deskOf(world: World, account: Account) {
  const { desks } = assistantStore(world)
  const desk = desks.get(account.uid) ?? {
    ...emptyDesk(),
    ...(account === world.accounts[0] && demoDesk(world, account)),
  }
  desks.set(account.uid, desk)
  return desk
}

export const nameFor = ({ power }: Account) => (power > 1 ? '小诺' : '')

export const newToken = () => crypto.randomUUID().replaceAll('-', '')
