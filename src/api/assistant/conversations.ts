import { clamp } from '../../platform/clamp'
import { choiceReader, listReader, readFields, readId, readList, readNumber, readText, recordReader } from '../read'

export const MAX_CONVERSATIONS = 20
export const MAX_ANSWER_VERSIONS = 10

const readMessageFields = recordReader({
  /** Creation time in milliseconds, "-" and random digits, so ids sort by age. */
  id: '',
  role: choiceReader('user', 'assistant'),
  /** The question, or the version of the answer that is shown. */
  content: '',
  quote: '',
  time: '',
  failed: false,
  requestId: '',
  answerVersions: listReader(readText),
  activeAnswerVersion: 0,
})
export type AiMessage = ReturnType<typeof readMessageFields>

export function normalizeStoredMessage(value: unknown): AiMessage | undefined {
  const message = readMessageFields(value)
  if (!message.content || message.role !== readFields(value).role) return undefined
  if (message.role === 'user') return message
  const versions = message.answerVersions.filter(text => text.trim()).slice(-MAX_ANSWER_VERSIONS)
  const answerVersions = versions.length ? versions : [message.content]
  const activeAnswerVersion = clamp(Math.trunc(message.activeAnswerVersion), 0, answerVersions.length - 1)
  return {
    ...message,
    answerVersions,
    activeAnswerVersion,
    content: answerVersions[activeAnswerVersion] ?? message.content,
  }
}

/** A message without an id gets one that keeps its position when sorted. */
export const readMessages = (value: unknown) =>
  readList(value, normalizeStoredMessage).map((message, place) =>
    message.id ? message : { ...message, id: `${String(place).padStart(13, '0')}-0` },
  )

const readConversationFields = recordReader({
  id: '',
  title: '',
  titleSource: choiceReader('default', 'fallback', 'ai'),
  titleStatus: choiceReader('idle', 'generating', 'generated', 'failed'),
  titleRequestId: '',
  createdAt: 0,
  updatedAt: 0,
  messages: readMessages,
})
export type AiConversation = ReturnType<typeof readConversationFields>

function readConversation(value: unknown) {
  const conversation = readConversationFields(value)
  return conversation.id && Array.isArray(readFields(value).messages) ? conversation : undefined
}

/** All conversations, saved to the service and merged as one unit. */
export const readSnapshot = recordReader({
  activeConversationId: '',
  conversations: (value: unknown) => readList(value, readConversation).slice(0, MAX_CONVERSATIONS),
})
export type ConversationSnapshot = ReturnType<typeof readSnapshot>

/** Kept until the service has archived it, so that a merge can't bring the deleted conversation back. */
export interface ConversationDeletionEvent {
  eventId: string
  deleteType: string
  deletedAt: number
  conversation: AiConversation
}

export function readDeletion(value: unknown): ConversationDeletionEvent | undefined {
  const given = readFields(value)
  const [eventId, conversation] = [readText(given.eventId), readConversation(given.conversation)]
  return eventId && conversation
    ? {
        eventId,
        deleteType: readText(given.deleteType, 'delete'),
        deletedAt: readNumber(given.deletedAt),
        conversation,
      }
    : undefined
}

const readOfficialFields = recordReader({
  id: readId,
  role: choiceReader('official'),
  conversationId: '',
  officialId: 0,
  /** It is shown after this message. */
  anchorMessageId: '',
  content: '',
  /** "card" asks for a confirmation. */
  messageType: '',
  cardTitle: '官方提醒',
  buttonText: '我知道了',
  actionUrl: '',
  confirmed: false,
  confirmedAt: '',
  time: '',
})
/** A message that the platform's staff have added to a conversation. */
export type AiOfficialMessage = ReturnType<typeof readOfficialFields>

export function readOfficialMessage(value: unknown) {
  const message = readOfficialFields(value)
  return readFields(value).role === 'official' && message.id && message.conversationId && message.content
    ? message
    : undefined
}
