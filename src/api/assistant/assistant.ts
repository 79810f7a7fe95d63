/*
 * Types the assistant's operations and sends them through a single function. askAssistantApi
 * derives the action from the operation's name, posts it with the active token, and picks a strict
 * or a lenient way to parse the body. It then adds the HTTP status to the reply and corrects the
 * code, so callers can test `code` alone for success.
 */
import { send, type HttpReply, type HttpRequest } from '@/platform/http'
import type { AiMemoryItem } from './assistant-control'
import { CONFIG } from '../config'
import type { AiOfficialMessage, ConversationSnapshot } from './conversations'
import type { ApiReply, FieldsOf, Operation } from '../operations'
import { activeToken, encode, isErrorPage, readReply } from '../request'

export interface AiInfo {
  assistant_name?: string
  conversation_sync_enabled?: number
  user_message_limit?: number
  title_generation_enabled?: number
  service_available?: number
  service_status?: string
}

export interface AiHistoryEntry {
  role: 'user' | 'assistant'
  content: string
  quote: string
}

export interface ShareLink {
  url: string
  share_token: string
  expires_at: string
  unverified_assistant_count: number
}

/** The assistant has its own URL, where `action` names the operation. Lists and records are sent as JSON texts. */
export interface AssistantOperations {
  /** A question is sent without an action. */
  'ai_chat/': Operation<
    { request_id: string; messages: string; settings: string },
    { content: string; client_actions?: unknown[] }
  >
  'ai_chat/info': Operation<object, AiInfo>
  'ai_chat/request_cancel': Operation<{ request_id: string }, { status?: string; canceled?: boolean }>
  'ai_chat/title_generate': Operation<
    { request_id: string; conversation_id: string; source_text: string },
    { title: string }
  >
  'ai_chat/conversation_load': Operation<
    object,
    {
      /**
       * The number to hand back as `version` in the next conversation_save.
       */
      version: number
      exists: number
      snapshot?: ConversationSnapshot
      official_messages: AiOfficialMessage[]
      official_latest_id: number
    }
  >
  /** `version` is the one that the snapshot is based on; if the service has another, it replies `VERSION_CONFLICT`. */
  'ai_chat/conversation_save': Operation<
    { version: number; snapshot: string; deleted_conversations: string },
    { version: number; archived_deletion_event_ids: string[] }
  >
  'ai_chat/conversation_official_load': Operation<
    { since_id: number },
    { messages: AiOfficialMessage[]; latest_id: number }
  >
  'ai_chat/conversation_official_confirm': Operation<{ message_id: string | number }, { confirmed_at?: string }>
  /** The shared page is built from the service's own copy of the conversation. */
  'ai_chat/conversation_share_create': Operation<{ conversation_id: string; message_ids: string }, ShareLink>
  'ai_chat/conversation_share_revoke': Operation<{ share_token: string }>
  'ai_chat/memory_list': Operation<object, { enabled: number; review_required: number; memories: AiMemoryItem[] }>
  'ai_chat/memory_toggle': Operation<{ enabled: number }, { enabled: number }>
  'ai_chat/memory_review_toggle': Operation<{ review_required: number }, { review_required: number }>
  'ai_chat/memory_delete': Operation<{ memory_id: string | number }>
  'ai_chat/memory_save': Operation<{ action_id: string; memory_type: string; title: string; content: string }>
}

type Name = keyof AssistantOperations
export type AssistantReply<Operation extends Name> = ApiReply<Operation> & { status: number }

export const AI_API_PATH = '/app/api/ai_chat.php'
/**
 * Reaches the caller unchanged whatever the HTTP status, because askAssistantApi replaces only
 * code 0.
 */
export const VERSION_CONFLICT = -2

/** The JSON of these replies may be surrounded by server warnings. */
const LENIENT = /^(memory|conversation_share)_/

/**
 * Keeps the text from the first "{" to the last "}", so `Warning {"code":0} end` is parsed as
 * `{"code":0}`. Without braces the slice is (-1, 0), which gives an empty text.
 */
function parseApiResponse<Operation extends Name>({ status, body }: HttpReply): ApiReply<Operation> {
  const reply = readReply<Operation>(body.slice(body.indexOf('{'), body.lastIndexOf('}') + 1))
  // The fallback message needs both an error page and a status of 500 or more; a message already
  // in the reply wins.
  return isErrorPage(reply) && status >= 500 ? { ...reply, msg: reply.msg || '服务端处理失败，请稍后重试' } : reply
}

/** Code 0 counts only together with HTTP status 200. */
export async function askAssistantApi<Operation extends Name>(
  operation: Operation,
  fields: FieldsOf<Operation>,
  options: Pick<HttpRequest, 'timeout' | 'signal'> = {},
): Promise<AssistantReply<Operation>> {
  // For a question, 'ai_chat/' leaves an empty text here, which the body below turns into
  // undefined.
  const action = operation.slice('ai_chat/'.length)
  // The options come first, so they can't replace the address, method or body. In the body it is
  // the reverse: `fields` come last and would override a token or action of the same name.
  const { status, body } = await send({
    ...options,
    url: CONFIG.API_BASE + AI_API_PATH,
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: encode({ token: activeToken(), action: action || undefined, ...fields }),
  })
  // The prefix is already gone when the pattern is tested: `memory_list` is parsed leniently,
  // `conversation_save` is not.
  const reply = LENIENT.test(action) ? parseApiResponse<Operation>({ status, body }) : readReply<Operation>(body)
  // NaN equals nothing, so a code 0 that arrives with status 502 fails every `code === 0` test,
  // yet can't be confused with a real error code such as -2. Both fields must follow the spread,
  // or the reply's own values would win.
  return { ...reply, status, code: reply.code === 0 && status !== 200 ? Number.NaN : reply.code }
}
