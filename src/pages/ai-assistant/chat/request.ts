/*
 * Carries a question to the assistant service and sorts the reply into one of the `AnswerOutcome`
 * shapes. `historyUpTo` builds what is sent, `askForAnswer` sends it, and `askToStop` cancels it
 * on the service by the same request id. A rejected call doesn't reach the caller: it becomes a
 * failure in the one and a text to show in the other.
 */
import { askAssistantApi, type AiHistoryEntry } from '@/api/assistant/assistant'
import type { AiMessage } from '@/api/assistant/conversations'
import { readText } from '@/api/read'
import { isErrorPage } from '@/api/request'
import { TransportFailure } from '@/platform/http'
import { readAppSettings } from '@/utils/app/settings'
import { firstChars } from '../store/records'

export const QUOTE_LENGTH = 1200

const TIMED_OUT = 'AI 服务响应超时，请稍后重试'
const GATEWAY_TEXTS: Record<number, string> = { 524: TIMED_OUT, 504: 'AI 服务处理超时，请稍后重试' }

/**
 * A `vague` failure has no specific message, so a regeneration shows its own text instead. Unless it was `refused`, the
 * service may have done what was asked.
 */
export type AnswerOutcome =
  | { content: string; actions: unknown }
  | { signedOut: string }
  | { failure: string; vague?: boolean; refused?: boolean }

/** All that was said before a question, and the question itself. */
export function historyUpTo(messages: AiMessage[], question: AiMessage): AiHistoryEntry[] {
  // A question that isn't in the list gives -1, which `Math.max` raises to 0, so nothing earlier
  // goes along. A bare -1 would send all but the last message.
  const earlier = messages
    .slice(
      0,
      Math.max(
        0,
        messages.findIndex(({ id }) => id === question.id),
      ),
    )
    .filter(({ failed }) => !failed)
  // Added after the filter, so the question goes out even when it is itself marked as failed.
  return [...earlier, question].map(({ role, content, quote }) => ({
    role,
    content,
    quote: role === 'user' ? firstChars(quote, QUOTE_LENGTH) : '',
  }))
}

export async function askForAnswer(
  request_id: string,
  history: AiHistoryEntry[],
  signal: AbortSignal,
): Promise<AnswerOutcome> {
  try {
    const fields = { request_id, messages: JSON.stringify(history), settings: JSON.stringify(readAppSettings()) }
    const { status, code, msg, data } = await askAssistantApi('ai_chat/', fields, { timeout: 50_000, signal })
    // This is `false` for a code other than 0 and empty for a blank reply; both fall through to
    // the cases below.
    const content = code === 0 && readText(data?.content).trim()
    if (content) return { content, actions: data?.client_actions }
    if (status === 401 || code === -401 || /登录(状态)?已失效/.test(msg)) return { signedOut: msg }
    const failure = GATEWAY_TEXTS[status] ?? msg
    // A code of 0 without text, an error page or a status from 500 up doesn't prove that nothing
    // ran, so none of them counts as refused.
    const refused = code !== 0 && !isErrorPage({ code }) && status < 500
    return failure ? { failure, refused } : { failure: 'AI 服务暂时不可用，请稍后重试', vague: true, refused }
  } catch (error) {
    // Neither case sets `refused`: the request may have arrived although no reply came back.
    return error instanceof TransportFailure && error.kind === 'timeout'
      ? { failure: TIMED_OUT }
      : { failure: '网络连接失败，请检查网络后重试', vague: true }
  }
}

/** Returns the text to show. */
export async function askToStop(request_id: string) {
  const reply = await askAssistantApi('ai_chat/request_cancel', { request_id }, { timeout: 10_000 }).catch(
    () => undefined,
  )
  const stopped = reply?.code === 0 && (reply.data?.status === 'cancel_requested' || reply.data?.canceled === true)
  return stopped
    ? '已停止等待回复；服务端已收到停止请求，已执行的操作不会撤销'
    : reply?.msg || '已停止等待回复，服务端停止状态未确认'
}
