/*
 * Loads and stores an owner's conversations as a list of copies under one database key. Loading
 * joins the copies into one state, or reads the former storage keys if there are none. Writing
 * puts this tab's state in front and drops the copies it has already merged, which `takenIn`
 * remembers by stamp. Loading should therefore come before the first write. A guest's
 * conversations are not written.
 */
import { readMessages } from '@/api/assistant/conversations'
import { readText } from '@/api/read'
import { database } from '@/platform/database'
import { storage } from '@/platform/storage'
import { isLogin } from '@/utils/account/session'
import {
  COPIES_PREFIX,
  dropSavedCopies,
  hasUnsaved,
  MAX_DELETIONS,
  readCopies,
  readKept,
  type KeptConversations,
} from '@/utils/app/conversation-copies'
import { makeConversation, makeId, mergeConversations, mergeConversationSnapshots } from './records'

/** Where earlier versions of the app kept them. */
const FORMER_KEYS = [
  'norv_ai_chat_messages',
  'norv_ai_conversations',
  'norv_ai_active_conversation',
  'norv_ai_conversation_version',
  'norv_ai_conversation_owner',
  'norv_ai_pending_conversation_deletions',
] as const

/**
 * The values are unknown because they must pass through the readers before use.
 */
declare module '@/platform/storage' {
  interface StoredValues extends Record<(typeof FORMER_KEYS)[number], unknown> {}
}

export const GUEST = 'guest'

export function getConversationOwner() {
  if (!isLogin()) return GUEST
  const uid = readText(storage.get('user_uid'))
  // Without a uid, the end of the token tells owners apart, so another token can mean another
  // owner.
  return uid ? `uid_${uid}` : `token_${readText(storage.get('user_token')).slice(-32)}`
}

function readFormer(owner: string): KeptConversations {
  // Conversations recorded for another owner are not taken over.
  if (readText(storage.get('norv_ai_conversation_owner'), owner) !== owner) return readKept({})
  const kept = readKept({
    conversations: storage.get('norv_ai_conversations'),
    activeConversationId: storage.get('norv_ai_active_conversation'),
    version: storage.get('norv_ai_conversation_version'),
    deletions: storage.get('norv_ai_pending_conversation_deletions'),
  })
  const messages = readMessages(storage.get('norv_ai_chat_messages'))
  if (kept.conversations.length || !messages.length) return kept
  // A bare list of messages becomes one conversation, marked as unsaved so that it reaches the
  // cloud.
  const only = makeConversation(messages)
  return { ...kept, conversations: [only], activeConversationId: only.id, unsaved: [only.id] }
}

/** Applies one copy's unsaved changes to another that is based on the same or a later cloud version. */
function joinCopies(base: KeptConversations, other: KeptConversations): KeptConversations {
  const changed = other.conversations
    .filter(({ id }) => other.unsaved.includes(id))
    .map(conversation => {
      const known = base.conversations.find(({ id }) => id === conversation.id)
      // At the same version, with no edits in `base`, the other record is simply the later one and
      // is taken whole. Merging would bring back messages that were removed from it.
      if (!known || (base.version === other.version && !base.unsaved.includes(known.id))) return conversation
      // The newer record goes second, because its version of a shared message wins.
      return known.updatedAt > conversation.updatedAt
        ? mergeConversations(conversation, known)
        : mergeConversations(known, conversation)
    })
  const deletions = [
    ...new Map([...other.deletions, ...base.deletions].map(event => [event.eventId, event])).values(),
  ].slice(-MAX_DELETIONS)
  // Without the changed records, as the snapshot merge would otherwise combine them with their old
  // versions again.
  const rest = {
    ...base,
    conversations: base.conversations.filter(({ id }) => !changed.some(conversation => conversation.id === id)),
  }
  const snapshot = mergeConversationSnapshots(rest, { ...base, conversations: changed }, deletions)
  return { ...base, ...snapshot, unsaved: [...base.unsaved, ...other.unsaved], deletions }
}

/**
 * Browser tabs share one database. Each writes its own copy, and the next tab to start merges the others' unsaved
 * changes.
 */
export function createKeeper(owner: string) {
  const key = `${COPIES_PREFIX}${owner}` as const
  /** The stamps of the copies already merged into ours. */
  const takenIn = new Set<string>()

  /** Without a database, fall back to the cloud's copy; the first write then warns that nothing is stored. */
  async function loadKept() {
    const copies = readCopies(await database.get(key).catch(() => undefined))
    await dropSavedCopies(owner).catch(() => undefined)
    if (!copies.length) return owner === GUEST ? readKept({}) : readFormer(owner)
    for (const { stamp } of copies) takenIn.add(stamp)
    // `joinCopies` needs the latest version as its base: versions 5, 7 and 6 are joined as 7, then
    // 6, then 5.
    return copies
      .sort((one, other) => other.version - one.version)
      .map(readKept)
      .reduce(joinCopies)
  }

  async function writeKept(kept: KeptConversations) {
    if (owner === GUEST) return
    const stamp = makeId('copy', 8)
    // Our own stamp counts as taken in, so the next write replaces this copy instead of keeping it
    // beside the new one.
    takenIn.add(stamp)
    await database.update(key, stored => [
      { ...kept, stamp },
      ...readCopies(stored).filter(copy => !takenIn.has(copy.stamp) && hasUnsaved(copy)),
    ])
    // Reached only after a successful write; until then the former keys remain the source.
    storage.remove(...FORMER_KEYS)
  }

  return { loadKept, writeKept }
}
