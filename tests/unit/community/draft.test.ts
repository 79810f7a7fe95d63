import { afterEach, expect, test, vi } from 'vitest'
import { ref, shallowRef } from 'vue'
import { readMessage, readWindowState, type ChatMessage } from '@/api/community/chat'
import { DAY_MS, writeServiceTime } from '@/api/time'
import type { Session } from '@/pages/chat/conversation/session'
import type { ChatWindowModel } from '@/pages/chat/conversation/use-chat-window'
import { useDraft } from '@/pages/chat/conversation/use-draft'
import { onPage } from '../page'

const mine = (id: number, age = 0) => readMessage({ id, mine: true, content: '好的', date: writeServiceTime(Date.now() - age) })

let close: () => void
afterEach(() => close())

/** A chat whose windows don't come, and whose sends get no answer unless they are told to. */
function open({ loaded = true, has_newer = false } = {}) {
  const messages = shallowRef<ChatMessage[]>([])
  const sendText = vi.fn<() => Promise<object>>().mockRejectedValue(new Error('no reply'))
  const chat = { messages, state: shallowRef(readWindowState({ has_newer })), initialPositioned: ref(loaded), loadMessages: async () => false }
  const opened = onPage(() => useDraft({ sendText } as unknown as Session, chat as unknown as ChatWindowModel, () => {}))
  close = opened.close
  const { content, sendMessage } = opened.result
  function send(text: string) {
    content.value = text
    return sendMessage()
  }
  return { messages, content, sendText, send }
}

test.each([{ loaded: false }, { has_newer: true }])('with a window of %o, the same words of yesterday are not taken for the unanswered ones', async window => {
  const { messages, content, send } = open(window)
  await send('好的')
  messages.value = [mine(1, DAY_MS)]
  expect(content.value).toBe('好的')
  messages.value = [mine(1, DAY_MS), mine(2)]
  expect(content.value).toBe('')
})

test('nor are the same words that went out just before', async () => {
  const { messages, content, sendText, send } = open()
  sendText.mockResolvedValueOnce({ code: 0 })
  await send('好的')
  await send('好的')
  messages.value = [mine(1)]
  expect(content.value).toBe('好的')
  messages.value = [mine(1), mine(2)]
  expect(content.value).toBe('')
})

test('unanswered words wait for the newest window, also when more was typed after them', async () => {
  const { messages, content, sendText, send } = open()
  await send('好的')
  await send('好的明天见')
  expect(sendText).toHaveBeenCalledOnce()
  messages.value = [mine(1)]
  expect(content.value).toBe('明天见')
})
