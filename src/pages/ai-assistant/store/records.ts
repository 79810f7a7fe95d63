/*
 * Makes conversations, messages and their ids, derives titles and times for display, and merges
 * conversations from two sources. The functions return new records instead of altering those
 * given, which lets the store recognise a change by comparing objects. Merging works on two
 * levels: snapshots are joined by conversation id, and conversations that both sides have are
 * joined by message id.
 */
import {
  MAX_CONVERSATIONS,
  type AiConversation,
  type AiMessage,
  type ConversationDeletionEvent,
  type ConversationSnapshot,
} from '@/api/assistant/conversations'
import { phoneDay } from '@/api/time'
import { randomText } from '@/utils/text/random'

export const NEW_TITLE = '新对话'

/** "ai_mjl3k2_x81…" */
export const makeId = (prefix: string, length: number) =>
  `${prefix}_${Date.now().toString(36)}_${randomText(length, '0123456789abcdefghijklmnopqrstuvwxyz')}`
export const createRequestId = () => makeId('ai', 12)

/** "07:05" */
export const formatTime = (moment = Date.now()) => new Date(moment).toTimeString().slice(0, 5)

export function formatConversationTime(moment: number) {
  // A moment of 0 counts as now. Another day gives month and day without the year, such as "3月1日".
  const date = new Date(moment || Date.now())
  return phoneDay(date.getTime()) === phoneDay()
    ? formatTime(date.getTime())
    : `${date.getMonth() + 1}月${date.getDate()}日`
}

/** The first characters of a text, without half an emoji at their end. */
export const firstChars = (text: string, length: number) => text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '')
/**
 * The ellipsis comes on top of `length`: a limit of 18 gives up to 19 characters.
 */
export const shorten = (text: string, length: number) => (text.length > length ? `${firstChars(text, length)}…` : text)

/**
 * The id begins with the time in milliseconds, so sorting ids as text restores the order in which
 * messages were made; `mergeConversations` relies on this. An answer starts as its own version 0.
 */
export const makeMessage = (role: AiMessage['role'], content: string, requestId: string, quote = ''): AiMessage => ({
  id: `${Date.now()}-${randomText(12, '0123456789abcdef')}`,
  role,
  content,
  quote,
  requestId,
  time: formatTime(),
  failed: false,
  answerVersions: role === 'assistant' ? [content] : [],
  activeAnswerVersion: 0,
})

/**
 * Line breaks and repeated spaces become one space before the cut, and a blank text gives the
 * default title.
 */
export const makeConversationTitle = (text: string) => shorten(text.replace(/\s+/g, ' ').trim(), 18) || NEW_TITLE

/** Until the service has named it, a conversation is called by its first question. */
export function withMessages(conversation: AiConversation, messages: AiMessage[]): AiConversation {
  const changed = { ...conversation, messages, updatedAt: Date.now() }
  if (conversation.titleSource === 'ai') return changed
  // The title is derived again at each change, so it follows when the first question is edited or
  // removed.
  const question = messages.find(({ role }) => role === 'user')
  return {
    ...changed,
    title: makeConversationTitle(question?.content ?? ''),
    titleSource: question ? 'fallback' : 'default',
  }
}

/**
 * `withMessages` replaces the title, its source and the 0 in `updatedAt`, so given messages name
 * the conversation at once.
 */
export const makeConversation = (messages: AiMessage[] = []) =>
  withMessages(
    {
      id: makeId('conversation', 7),
      title: NEW_TITLE,
      titleSource: 'default',
      titleStatus: 'idle',
      titleRequestId: '',
      createdAt: Date.now(),
      updatedAt: 0,
      messages,
    },
    messages,
  )

/**
 * Copies before sorting, as `sort` works in place. Conversations beyond the maximum are dropped,
 * oldest first.
 */
export const newestFirst = (conversations: AiConversation[]) =>
  [...conversations].sort((one, other) => other.updatedAt - one.updatedAt).slice(0, MAX_CONVERSATIONS)

export function mergeConversations(base: AiConversation, incoming: AiConversation): AiConversation {
  // Of two messages with the same id, the incoming one wins, whichever conversation is newer.
  const messages = new Map([...base.messages, ...incoming.messages].map(message => [message.id, message]))
  // The other fields come from the newer conversation, or from the incoming one if the times are
  // equal.
  return {
    ...(incoming.updatedAt >= base.updatedAt ? incoming : base),
    messages: [...messages.values()].sort((one, other) => (one.id < other.id ? -1 : 1)),
  }
}

/** Deletions win over both sides; of a conversation that both have, no message is lost. */
export function mergeConversationSnapshots(
  base: ConversationSnapshot,
  incoming: ConversationSnapshot,
  deletions: ConversationDeletionEvent[],
): ConversationSnapshot {
  const merged = new Map(base.conversations.map(conversation => [conversation.id, conversation]))
  for (const conversation of incoming.conversations) {
    const known = merged.get(conversation.id)
    merged.set(conversation.id, known ? mergeConversations(known, conversation) : conversation)
  }
  // Runs after the merge, so a deleted conversation goes whichever side it came from.
  for (const { deleteType, conversation } of deletions) if (deleteType === 'delete') merged.delete(conversation.id)
  const conversations = newestFirst([...merged.values()])
  // Either id may belong to a conversation that was just deleted or cut off. The incoming one is
  // tried first, then the base's, then the newest conversation is used.
  const wanted = [incoming.activeConversationId, base.activeConversationId].find(id =>
    conversations.some(conversation => conversation.id === id),
  )
  return { activeConversationId: wanted ?? conversations[0]?.id ?? '', conversations }
}
