import { readDeletion, readMessages, readSnapshot, type ConversationDeletionEvent, type ConversationSnapshot } from '@/api/conversations'
import { readFields, readList, readNumber, readText } from '@/api/read'
import { database } from '@/platform/database'
import { storage } from '@/platform/storage'
import { isLogin } from '@/utils/account/session'
import { makeConversation } from './records'

/** What the phone keeps for one owner. */
export interface KeptConversations extends ConversationSnapshot {
  /** Of the cloud's copy, when it was last loaded or saved. */
  version: number
  /** The ids of the conversations whose changes the service doesn't have yet. */
  unsaved: string[]
  deletions: ConversationDeletionEvent[]
}

declare module '@/platform/database' {
  interface DatabaseValues { [key: `ai_conversations_${string}`]: KeptConversations }
}

/** Where earlier versions of the app kept them. */
const FORMER_KEYS = [
  'norv_ai_chat_messages', 'norv_ai_conversations', 'norv_ai_active_conversation', 'norv_ai_conversation_version', 'norv_ai_conversation_owner',
  'norv_ai_pending_conversation_deletions',
] as const

declare module '@/platform/storage' {
  interface StoredValues extends Record<typeof FORMER_KEYS[number], unknown> {}
}

export const GUEST = 'guest'
export const MAX_DELETIONS = 50
const PREFIX = 'ai_conversations_'

export function getConversationOwner() {
  if (!isLogin()) return GUEST
  const uid = readText(storage.get('user_uid'))
  return uid ? `uid_${uid}` : `token_${readText(storage.get('user_token')).slice(-32)}`
}

export function readKept(value: unknown): KeptConversations {
  const { version, unsaved, deletions } = readFields(value)
  return { ...readSnapshot(value), version: Math.max(0, readNumber(version)), unsaved: readList(unsaved, readText), deletions: readList(deletions, readDeletion).slice(-MAX_DELETIONS) }
}

export const hasUnsaved = ({ unsaved, deletions }: KeptConversations) => unsaved.length > 0 || deletions.length > 0

function readFormer(owner: string): KeptConversations {
  if (readText(storage.get('norv_ai_conversation_owner'), owner) !== owner) return readKept({})
  const kept = readKept({
    conversations: storage.get('norv_ai_conversations'),
    activeConversationId: storage.get('norv_ai_active_conversation'),
    version: storage.get('norv_ai_conversation_version'),
    deletions: storage.get('norv_ai_pending_conversation_deletions'),
  })
  const messages = readMessages(storage.get('norv_ai_chat_messages'))
  if (kept.conversations.length || !messages.length) return kept
  const only = makeConversation(messages)
  return { ...kept, conversations: [only], activeConversationId: only.id, unsaved: [only.id] }
}

/** What the service has of other owners needn't stay on the phone. */
async function forgetOthers(owner: string) {
  for (const key of await database.keys()) {
    if (key.startsWith(PREFIX) && key !== PREFIX + owner && !hasUnsaved(readKept(await database.get(key)))) await database.remove(key)
  }
}

/** Without a database the cloud's copy will do; the first write says that nothing is kept. */
export async function loadKept(owner: string) {
  const kept = await database.get(`${PREFIX}${owner}`).catch(() => undefined)
  await forgetOthers(owner).catch(() => undefined)
  return kept || owner === GUEST ? readKept(kept) : readFormer(owner)
}

export async function writeKept(owner: string, kept: KeptConversations) {
  if (owner === GUEST) return
  await database.set(`${PREFIX}${owner}`, kept)
  storage.remove(...FORMER_KEYS)
}
