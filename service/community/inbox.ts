import type { InboxOperations } from '../../src/api/inbox'
import { ok, type Area } from '../handlers'
import { store, type Account } from '../world'

interface Inbox { room: number, conversations: number[], interactions: number }

/** What each developer has not read yet. */
export const inboxes = store(() => new Map<Account, Inbox>())

const ROOM_PAUSE_MS = 25_000

export const inbox: Area<InboxOperations> = world => {
  let nextWord = Date.now() + ROOM_PAUSE_MS

  function inboxOf(account: Account) {
    const found = inboxes(world).get(account) ?? { room: 2, conversations: [1, 0, 1], interactions: 1 }
    inboxes(world).set(account, found)
    return found
  }

  return {
    chat_list(_fields, { account }) {
      const mine = inboxOf(account)
      // Now and then somebody says something in the room, ever more rarely.
      if (Date.now() > nextWord) {
        mine.room++
        nextWord = Date.now() + ROOM_PAUSE_MS * mine.room
      }
      return ok({ unread_count: mine.room })
    },

    chat_conversation_list: (_fields, { account }) => ok({ list: inboxOf(account).conversations.map(unread_count => ({ unread_count })) }),

    chat_interaction_list({ mark_read }, { account }) {
      const mine = inboxOf(account)
      if (mark_read === '1') mine.interactions = 0
      return ok({ unread_count: mine.interactions })
    },
  }
}
