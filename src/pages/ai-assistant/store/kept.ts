import { readDeletion, readMessages, readSnapshot, type ConversationDeletionEvent, type ConversationSnapshot } from '@/api/assistant/conversations'
import { readFields, readList, readNumber, readText } from '@/api/read'
import { database } from '@/platform/database'
import { storage } from '@/platform/storage'
import { isLogin } from '@/utils/account/session'
import { makeConversation, makeId, mergeConversations, mergeConversationSnapshots } from './records'

/** What the phone keeps for one owner. */
export interface KeptConversations extends ConversationSnapshot {
  /** Of the cloud's copy, when it was last loaded or saved. */
  version: number
  /** The ids of the conversations whose changes the service doesn't have yet. */
  unsaved: string[]
  deletions: ConversationDeletionEvent[]
}

/** Every write has a stamp of its own. */
interface TabCopy extends KeptConversations { stamp: string }

declare module '@/platform/database' {
  interface DatabaseValues { [key: `ai_conversations_${string}`]: TabCopy[] }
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

const readCopies = (value: unknown) => readList(value, (copy): TabCopy => ({ ...readKept(copy), stamp: readText(readFields(copy).stamp) }))

/** What the service has of other owners needn't stay on the phone. */
async function forgetOthers(owner: string) {
  for (const key of await database.keys()) {
    if (!key.startsWith(PREFIX) || key === PREFIX + owner) continue
    await database.update(key, stored => readCopies(stored).some(hasUnsaved) ? readCopies(stored) : undefined)
  }
}

/** Lays the unsaved changes of a copy over one that knows the same or a later version of the cloud's. */
function joinCopies(base: KeptConversations, other: KeptConversations): KeptConversations {
  const changed = other.conversations.filter(({ id }) => other.unsaved.includes(id)).map(conversation => {
    const known = base.conversations.find(({ id }) => id === conversation.id)
    if (!known || (base.version === other.version && !base.unsaved.includes(known.id))) return conversation
    return known.updatedAt > conversation.updatedAt ? mergeConversations(conversation, known) : mergeConversations(known, conversation)
  })
  const deletions = [...new Map([...other.deletions, ...base.deletions].map(event => [event.eventId, event])).values()].slice(-MAX_DELETIONS)
  const rest = { ...base, conversations: base.conversations.filter(({ id }) => !changed.some(conversation => conversation.id === id)) }
  const snapshot = mergeConversationSnapshots(rest, { ...base, conversations: changed }, deletions)
  return { ...snapshot, version: base.version, unsaved: [...base.unsaved, ...other.unsaved], deletions }
}

/** The tabs of a browser share one database. Each writes a copy of its own, and the next to start takes in what the others left unsaved. */
export function createKeeper(owner: string) {
  const key = `${PREFIX}${owner}` as const
  /** The stamps of the copies that ours holds all of. */
  const takenIn = new Set<string>()

  /** Without a database the cloud's copy will do; the first write says that nothing is kept. */
  async function loadKept() {
    const copies = readCopies(await database.get(key).catch(() => undefined))
    await forgetOthers(owner).catch(() => undefined)
    if (!copies.length) return owner === GUEST ? readKept({}) : readFormer(owner)
    for (const { stamp } of copies) takenIn.add(stamp)
    return copies.sort((one, other) => other.version - one.version).map(readKept).reduce(joinCopies)
  }

  async function writeKept(kept: KeptConversations) {
    if (owner === GUEST) return
    const stamp = makeId('copy', 8)
    takenIn.add(stamp)
    await database.update(key, stored => [{ ...kept, stamp }, ...readCopies(stored).filter(copy => !takenIn.has(copy.stamp) && hasUnsaved(copy))])
    storage.remove(...FORMER_KEYS)
  }

  return { loadKept, writeKept }
}
