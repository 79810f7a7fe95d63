/*
 * Keeps the operators' messages in a list of their own and weaves them into a conversation for
 * display. Loaded messages and confirmed cards both go through `applyOfficialMessages`, which
 * merges by id and raises the latest id, from which the next load continues.
 */
import { shallowRef } from 'vue'
import { askAssistantApi } from '@/api/assistant/assistant'
import { readOfficialMessage, type AiMessage, type AiOfficialMessage } from '@/api/assistant/conversations'
import { readList, readNumber, readText } from '@/api/read'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'

export type ShownMessage = AiMessage | AiOfficialMessage

/** Each official message follows its anchor; those whose anchor is gone come last. */
export function displayMessages(messages: AiMessage[], official: AiOfficialMessage[]): ShownMessage[] {
  // With messages m1 and m2, and official ones anchored to m1 and to a deleted message, the order
  // is m1, its official one, m2, then the other.
  const anchored = messages.flatMap(message => [
    message,
    ...official.filter(({ anchorMessageId }) => anchorMessageId === message.id),
  ])
  return [...anchored, ...official.filter(message => !anchored.includes(message))]
}

/** What the operators have written into an owner's conversations. It is never stored, sent along or shared. */
export function createOfficial() {
  const officialMessages = shallowRef<AiOfficialMessage[]>([])
  let officialLatestId = 0
  const { running: confirming, once } = useOnce<AiOfficialMessage['id']>()

  function applyOfficialMessages(list: unknown, latestId: unknown, replace = false) {
    // New entries come last, so they replace older ones with the same id below. `replace` is for a
    // full list from the cloud.
    const all = [...(replace ? [] : officialMessages.value), ...readList(list, readOfficialMessage)]
    officialMessages.value = [...new Map(all.map(message => [String(message.id), message])).values()].sort(
      (one, other) => one.officialId - other.officialId,
    )
    // Never goes down, even when the list is replaced. With 12 known, 0 given and 15 at the end of
    // the list, it becomes 15.
    officialLatestId = Math.max(officialLatestId, readNumber(latestId), officialMessages.value.at(-1)?.officialId ?? 0)
  }

  async function loadOfficialMessages() {
    const reply = await askAssistantApi(
      'ai_chat/conversation_official_load',
      { since_id: officialLatestId },
      { timeout: 10_000 },
    ).catch(() => undefined)
    // After a failure the latest id is unchanged, so the next load asks for the same messages
    // again.
    if (reply?.code === 0 && reply.data) applyOfficialMessages(reply.data.messages, reply.data.latest_id)
  }

  const confirmOfficialCard = (card: AiOfficialMessage, confirmed: () => void) =>
    once(card.id, async () => {
      const request = askAssistantApi(
        'ai_chat/conversation_official_confirm',
        { message_id: card.id },
        { timeout: 10_000 },
      )
      const reply = await attempt<'ai_chat/conversation_official_confirm'>(request, {
        refused: '确认失败',
        network: '网络异常，请稍后重试',
      })
      // The card stays unconfirmed and `confirmed` isn't called.
      if (!reply) return
      applyOfficialMessages([{ ...card, confirmed: true, confirmedAt: readText(reply.data?.confirmed_at) }], 0)
      confirmed()
    })

  return { officialMessages, confirming, applyOfficialMessages, loadOfficialMessages, confirmOfficialCard }
}

export type Official = ReturnType<typeof createOfficial>
