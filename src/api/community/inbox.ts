import { PERSON } from './community'
import type { Operation } from '../operations'
import { choiceReader, recordReader } from '../read'

/** A timestamp in milliseconds, to bypass HTTP caches. */
interface Fresh {
  _t?: number
}

/** `id` is the partner's or the group's. */
export const readConversation = recordReader({
  type: choiceReader('direct', 'group'),
  id: 0,
  user: '',
  avatar: '',
  qq: '',
  online: false,
  date: '',
  content: '',
  sender_user: '',
  member_count: 0,
  unread_count: 0,
  is_pinned: false,
})
export type ConversationEntry = ReturnType<typeof readConversation>
export type ConversationAction = 'read' | 'unread' | 'pin' | 'unpin' | 'hide'

/** A new follower, a mention, or a notice about the user's profile or report. */
export const readInteraction = recordReader({
  ...PERSON,
  id: 0,
  type: '',
  date: '',
  content: '',
  is_read: false,
  is_following: false,
})
export type InteractionNotice = ReturnType<typeof readInteraction>

export interface InboxOperations {
  /** Direct and group conversations. */
  chat_conversation_list: Operation<Fresh, { list: ConversationEntry[] }>
  chat_conversation_action: Operation<Pick<ConversationEntry, 'type' | 'id'> & { action: ConversationAction }>
  /** 1 marks them read. */
  chat_interaction_list: Operation<Fresh & { mark_read: 0 | 1 }, { list: InteractionNotice[]; unread_count: number }>
}
