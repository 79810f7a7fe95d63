/*
 * Checks how the chat draft deals with words that were sent but perhaps not delivered. A failed
 * send keeps its words in the draft until a matching message of one's own shows up in `messages`,
 * and then just those words are taken out. The tests fill that list by hand, in place of the
 * windows the service would deliver.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { ref, shallowRef } from 'vue'
import { readMessage, readWindowState, type ChatMessage } from '@/api/community/chat'
import { DAY_MS, writeServiceTime } from '@/api/time'
import type { Session } from '@/pages/chat/conversation/session'
import type { ChatWindowModel } from '@/pages/chat/conversation/use-chat-window'
import { useDraft } from '@/pages/chat/conversation/use-draft'
import { onPage } from '../page'

/**
 * Gives an own message with the same words, dated `age` milliseconds back, so that a test can tell
 * an old one from the one just sent.
 */
const mine = (id: number, age = 0) =>
  readMessage({ id, mine: true, content: '好的', date: writeServiceTime(Date.now() - age) })

let close: () => void
afterEach(() => close())

/** A chat whose windows don't come, and whose sends get no answer unless they are told to. */
function open({ loaded = true, has_newer = false } = {}) {
  const messages = shallowRef<ChatMessage[]>([])
  // Rejecting by default leaves it open whether the words arrived; a test that wants an answer
  // sets one.
  const sendText = vi.fn<() => Promise<object>>().mockRejectedValue(new Error('no reply'))
  const chat = {
    messages,
    state: shallowRef(readWindowState({ has_newer })),
    initialPositioned: ref(loaded),
    loadMessages: async () => false,
  }
  // Runs the draft inside a mounted page and hands over only the parts of session and chat that
  // these tests supply, hence the casts.
  const opened = onPage(() =>
    useDraft({ sendText } as unknown as Session, chat as unknown as ChatWindowModel, () => {}),
  )
  close = opened.close
  const { content, type, sendMessage } = opened.result
  function send(text: string) {
    content.value = text
    return sendMessage()
  }
  return { messages, content, type, sendText, send, sendMessage }
}

test.each([{ loaded: false }, { has_newer: true }])(
  'with a window of %o, the same words of yesterday are not taken for the unanswered ones',
  async window => {
    const { messages, content, send } = open(window)
    await send('好的')
    messages.value = [mine(1, DAY_MS)]
    expect(content.value).toBe('好的')
    messages.value = [mine(1, DAY_MS), mine(2)]
    expect(content.value).toBe('')
  },
)

// The first send was answered, so the first message to appear belongs to it. Only a second one
// shows that the unanswered words arrived too.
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
  // The second send is held back while the first is open. When the message appears, its words are
  // cut from the front: 好的明天见 leaves 明天见.
  expect(sendText).toHaveBeenCalledOnce()
  messages.value = [mine(1)]
  expect(content.value).toBe('明天见')
})

test.each([
  [['好久不见'], '久不见'],
  [['', '好久不见'], '好久不见'],
  [['', '好'], '好'],
])('"好" is sent and %j typed before the reply: "%s" stays', async (edits, left) => {
  const { content, sendText, send } = open()
  sendText.mockResolvedValueOnce({ code: 0 })
  const sending = send('好')
  // The edits follow each other without a pause, so the draft has to notice even a passing empty
  // text. After it, 好久不见 is new and stays whole, though it begins with the sent word.
  for (const text of edits) content.value = text
  await sending
  expect(content.value).toBe(left)
})

test('words that went out during a composition are not sent again with it', async () => {
  const { content, type, sendText, send, sendMessage } = open()
  sendText.mockResolvedValue({ code: 0 })
  const sending = send('好')
  // While a composition is open the draft must not be altered, so the sent word stays visible. The
  // next send leaves it out and carries only `ok`.
  type('好ok', true)
  await sending
  expect(content.value).toBe('好ok')
  await sendMessage()
  expect([sendText.mock.lastCall, content.value]).toMatchObject([[{ content: 'ok' }], ''])
})

// The same words typed again are not sent twice while the first send is unanswered. Different
// words go out at once, and stay in the draft because the message that appears is not theirs.
test.each([
  ['好的', 1, ''],
  ['好的呀', 2, '好的呀'],
])('unanswered words are deleted and "%s" is sent: %i go out', async (text, count, left) => {
  const { messages, content, sendText, send } = open()
  await send('好的')
  content.value = ''
  await send(text)
  messages.value = [mine(1)]
  expect([sendText.mock.calls.length, content.value]).toEqual([count, left])
})
