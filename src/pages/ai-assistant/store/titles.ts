/*
 * Requests a title once a conversation has a question and an answer, and records the progress in
 * the conversation itself. The request id is stored before asking, so a late reply can be matched
 * and an interrupted request resumed.
 */
import { askAssistantApi } from '@/api/assistant/assistant'
import { readText } from '@/api/read'
import { useOnce } from '@/utils/request/once'
import type { Conversations } from './conversations'
import { firstChars, makeId } from './records'

/** Asks the service for a title based on a conversation's first question. */
export function createTitles(local: Conversations) {
  const { once } = useOnce()

  const generateConversationTitle = (id: string) =>
    once(id, async () => {
      const conversation = local.find(id)
      if (!conversation || conversation.titleSource === 'ai' || conversation.titleStatus === 'generated') return
      const question = conversation.messages.find(({ role, failed }) => role === 'user' && !failed)
      if (!question || !conversation.messages.some(({ role }) => role === 'assistant')) return

      // An interrupted request keeps its id, while a failed one gets a new id.
      const request_id = (conversation.titleStatus !== 'failed' && conversation.titleRequestId) || makeId('title', 10)
      local.change(id, { titleRequestId: request_id, titleStatus: 'generating' })
      const reply = await askAssistantApi('ai_chat/title_generate', {
        request_id,
        conversation_id: id,
        source_text: firstChars(question.content, 2000),
      }).catch(() => undefined)
      // The conversation was deleted or has a newer request, so this reply is dropped.
      if (local.find(id)?.titleRequestId !== request_id) return
      // A blank title counts as a failure.
      const title = reply?.code === 0 && readText(reply.data?.title).trim()
      local.change(id, title ? { title, titleSource: 'ai', titleStatus: 'generated' } : { titleStatus: 'failed' })
    })

  /** Requests the titles that were still pending when the app was closed. */
  function resumeTitles() {
    // The stored status `generating` marks a request whose outcome was never recorded.
    for (const { id, titleStatus } of local.state.value.conversations)
      if (titleStatus === 'generating') void generateConversationTitle(id)
  }

  return { generateConversationTitle, resumeTitles }
}
