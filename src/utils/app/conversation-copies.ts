import {
  readDeletion,
  readSnapshot,
  type ConversationDeletionEvent,
  type ConversationSnapshot,
} from '@/api/assistant/conversations'
import { readFields, readList, readNumber, readText } from '@/api/read'
import { database } from '@/platform/database'

/** The assistant's conversations that the phone keeps for one owner. */
export interface KeptConversations extends ConversationSnapshot {
  /** Of the cloud's copy, when it was last loaded or saved. */
  version: number
  /** The ids of the conversations whose changes the service doesn't have yet. */
  unsaved: string[]
  deletions: ConversationDeletionEvent[]
  /** The service has switched synchronisation off, so even saved conversations can't be loaded again. */
  syncOff: boolean
}

/** Every write has a stamp of its own. */
interface TabCopy extends KeptConversations {
  stamp: string
}

declare module '@/platform/database' {
  interface DatabaseValues {
    [key: `ai_conversations_${string}`]: TabCopy[]
  }
}

export const MAX_DELETIONS = 50
export const COPIES_PREFIX = 'ai_conversations_'

export function readKept(value: unknown): KeptConversations {
  const { version, unsaved, deletions, syncOff } = readFields(value)
  return {
    ...readSnapshot(value),
    version: Math.max(0, readNumber(version)),
    unsaved: readList(unsaved, readText),
    deletions: readList(deletions, readDeletion).slice(-MAX_DELETIONS),
    syncOff: syncOff === true,
  }
}

export const readCopies = (value: unknown) =>
  readList(value, (copy): TabCopy => ({ ...readKept(copy), stamp: readText(readFields(copy).stamp) }))

export const hasUnsaved = ({ unsaved, deletions }: KeptConversations) => unsaved.length > 0 || deletions.length > 0

/**
 * Removes the conversations of every owner who can load them again from the service. The others' stay whole: a save
 * sends the whole list, so a copy cut down to its unsaved part would erase the rest from the cloud.
 */
export async function dropSavedCopies(exceptOwner?: string) {
  for (const key of await database.keys()) {
    if (!key.startsWith(COPIES_PREFIX) || key.slice(COPIES_PREFIX.length) === exceptOwner) continue
    await database.update(key, stored => {
      const copies = readCopies(stored)
      return copies.some(copy => copy.syncOff || hasUnsaved(copy)) ? copies : undefined
    })
  }
}
