import type { Operation } from './operations'

/** Milliseconds, so that no cache on the way answers. */
interface Fresh { _t: number }

export interface ConversationRecord { unread_count: number }

export interface InboxOperations {
  /** The public chat room. */
  chat_list: Operation<Fresh, { unread_count: number }>
  /** Direct and group conversations. */
  chat_conversation_list: Operation<Fresh, { list: ConversationRecord[] }>
  /** Reactions and mentions; 1 marks them read. */
  chat_interaction_list: Operation<Fresh & { mark_read: 0 | 1 }, { unread_count: number }>
}
