/*
 * Drives the chat window through a replaced `queryGet`, whose requests wait in `sent` until a test
 * answers them. A test opens the window on a page, settles the requests in the order it wants,
 * moves the fake clock on to the next poll, and then compares what was asked, which anchors were
 * scrolled to and which messages are shown. The request list and the toasts are shared by the
 * tests, so both are emptied before each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { readSession } from '@/pages/chat/conversation/session'
import { useChatWindow, type Anchor } from '@/pages/chat/conversation/use-chat-window'
import { on } from '@/platform/events'
import { onPage } from '../page'

type Fields = Record<string, unknown>
const sent: { fields: Fields; answer: (reply?: object) => Promise<unknown> }[] = []
// Vitest lifts this call above the imports. That works because `sent` is touched inside
// `queryGet`, which runs long after the array exists.
vi.mock('@/api/request', () => ({
  queryGet: (_act: string, fields: Fields) =>
    new Promise((resolve, reject) =>
      sent.push({
        fields,
        // Without a reply the request rejects, like a lost connection. Advancing the fake clock by
        // 0 ms lets the waiting promise callbacks run, so a test can check the outcome right after
        // awaiting this.
        answer(reply) {
          if (reply) resolve(reply)
          else reject(new Error('no reply'))
          return vi.advanceTimersByTimeAsync(0)
        },
      }),
    ),
}))

/**
 * The listener below is registered once but looks the variable up at each event, so giving it a
 * new array before a test is enough.
 */
let toasts: string[]
on('ios-toast-show', ({ title }) => toasts.push(title))

/**
 * Read marks and mention marks go through the same `queryGet`, so they are filtered out to leave
 * the requests that fetch messages.
 */
const loads = () => sent.filter(({ fields }) => !fields.read_until_id && !fields.mark_mention_read)
/**
 * `mark_read` and `keyword` are taken out so that the tests compare just the fields that choose
 * which window is fetched.
 */
const selectors = () => loads().map(({ fields: { mark_read: _mark, keyword: _keyword, ...selector } }) => selector)
const readMarks = () => sent.flatMap(({ fields }) => fields.read_until_id ?? [])
/**
 * Settles the newest load and no older one. A promise settles once, so calling this again does
 * nothing unless another load has gone out meanwhile. Values in `more` override the default start
 * of 7.
 */
const answer = (messages: object[], more = {}) =>
  loads()
    .at(-1)!
    .answer({ code: 0, data: { messages, window_start_id: 7, ...more } })

let close: () => void
function open(atEnd = true) {
  const anchors: Anchor[] = []
  const opened = onPage(() =>
    useChatWindow(
      readSession({}),
      anchor => anchors.push(anchor),
      () => atEnd,
    ),
  )
  close = opened.close
  return { anchors, chat: opened.result, page: opened.page }
}

beforeEach(() => {
  // The fake clock has to be in place before the window opens, or its polling would run on real
  // timers.
  vi.useFakeTimers()
  sent.length = 0
  toasts = []
})
// The `readSession` tests open no window, so `close` may still be undefined here.
afterEach(() => close?.())

test.each([
  [{ group_id: '12', uid: '7' }, 'group-12'],
  [{ group_id: 'abc' }, 'public-0'],
  [{ group_id: '0', uid: '7' }, 'direct-7'],
])('the query %o opens %s', (query, key) => expect(readSession(query).key).toBe(key))

// In the first row, message 1 has no `is_read` and message 2 is the reader's own, so neither
// counts as unread. Message 3 does, although its id and flag arrive as text. The read mark still
// goes to the last message, 4.
test.each<[string, object[], Anchor, number[]]>([
  [
    'the first unread message of somebody else',
    [{ id: 1 }, { id: 2, mine: true, is_read: 0 }, { id: '3', is_read: '0' }, { id: 4, is_read: 0 }],
    3,
    [4],
  ],
  ['the end when all is read', [{ id: 1, is_read: 1 }, { id: 2 }], 'chat-bottom', [2]],
  ['the end of an empty window, which is not marked', [], 'chat-bottom', []],
])('opens at %s', async (_what, messages, anchor, marks) => {
  const { anchors } = open()
  await answer(messages)
  expect([selectors(), anchors, readMarks()]).toEqual([[{ initial_position: 1 }], [anchor], marks])
})

test.each([
  [7, { window_start_id: 7 }],
  [0, { latest_window: 1 }],
])('after a window that starts at %i a poll asks with %o, and moves nothing', async (window_start_id, selector) => {
  const { anchors, chat } = open()
  await answer([{ id: 7 }, { id: 8 }], { window_start_id })
  // The objects themselves are compared below, not their contents: a poll that brings nothing new
  // must leave the same list and state in place.
  const [list, state] = [chat.messages.value, chat.state.value]
  await vi.advanceTimersByTimeAsync(2000)
  await answer([{ id: 7 }, { id: 8 }], { window_start_id })
  expect(selectors()[1]).toEqual(selector)
  expect(chat.messages.value).toBe(list)
  expect(chat.state.value).toBe(state)

  await vi.advanceTimersByTimeAsync(2000)
  // Message 8 has changed and 9 is new, so only 7 keeps its object. The three answers give the
  // marks 8, 8 and 9, and the sole scroll is the one from opening.
  await answer([{ id: 7 }, { id: 8, system: true }, { id: 9 }])
  expect(chat.messages.value.map((message, place) => message === list[place])).toEqual([true, false, false])
  expect([anchors, readMarks()]).toEqual([['chat-bottom'], [8, 8, 9]])
})

// The window moves on to 8 and 9 only if the reader is at the end and the window had nothing newer
// before the poll. In the other two rows 7 and 8 stay.
test.each([
  ['at the end', true, false, [8, 9]],
  ['further up', false, false, [7, 8]],
  ['at the end of a window that had newer ones', true, true, [7, 8]],
])('a poll tells of newer messages to a reader %s', async (_where, atEnd, has_newer, shown) => {
  const { chat } = open(atEnd)
  await answer([{ id: 7 }, { id: 8 }], { has_newer })
  await vi.advanceTimersByTimeAsync(2000)
  await answer([{ id: 7 }, { id: 8 }], { has_newer: true })
  // Only a reader who is taken along causes this further load. Otherwise the newest load is the
  // poll, which has been answered already.
  if (selectors().at(-1)?.latest_window) await answer([{ id: 8 }, { id: 9 }])
  expect(chat.messages.value.map(({ id }) => id)).toEqual(shown)
})

test('behind a slow load polls are dropped, and any number of jumps make one load', async () => {
  const { anchors, chat } = open()
  await answer([{ id: 7, is_read: 0 }])
  // The poll sent after 2 seconds stays unanswered, so those due at 4 and 6 seconds are dropped.
  // The jumps wait for it too: the next answer settles the poll, and the one after it their shared
  // load.
  await vi.advanceTimersByTimeAsync(6000)
  const jumps = Promise.all([chat.jumpToLatest(), chat.jumpToLatest(), chat.loadMessages()])
  await answer([{ id: 7 }])
  await answer([{ id: 9 }])
  expect(await jumps).toEqual([true, true, true])
  expect([selectors().slice(1), anchors]).toEqual([
    [{ window_start_id: 7 }, { latest_window: 1 }],
    [7, 'chat-bottom'],
  ])
})

test('a hidden page drops its reply, and asks at once when it is back', async () => {
  const { chat, page } = open()
  page.hide()
  await vi.advanceTimersByTimeAsync(5000)
  page.show()
  // This settles the load from before the page was hidden, after its successor was sent. Its
  // message must neither appear nor be marked as read.
  await loads()[0]!.answer({ code: 0, data: { messages: [{ id: 1 }] } })
  expect([chat.messages.value, readMarks(), selectors()]).toEqual([
    [],
    [],
    [{ initial_position: 1 }, { initial_position: 1 }],
  ])
})

// An empty `msg` falls back to a general text. The second identical failure adds no toast, and the
// window asks for its initial position again because it has not shown anything yet.
test.each([
  [undefined, '网络错误'],
  [{ code: 1, msg: '' }, '加载失败'],
])('a first load that ends in %o says %s once, and is asked again', async (reply, text) => {
  const { chat } = open()
  await loads()[0]!.answer(reply)
  await vi.advanceTimersByTimeAsync(2000)
  await loads()[1]!.answer(reply)
  expect([toasts, chat.failure.value, selectors()[1]]).toEqual([[text], text, { initial_position: 1 }])
  await vi.advanceTimersByTimeAsync(2000)
  await answer([])
  expect(chat.failure.value).toBe('')
})

test('jumps go to what the window holds, and say so of what it does not', async () => {
  const { anchors, chat } = open()
  await answer([{ id: 7 }, { id: 8 }], { mention_unread_count: 1, mention_chat_id: 3 })
  // Messages 2 and 3 are outside the window of 7 and 8, so both jumps end in a toast and the
  // mention stays unread.
  chat.jumpToQuoted(2)
  chat.jumpToMentionMessage()
  expect([toasts, chat.state.value.mention_unread_count]).toEqual([['引用消息已失效', '@消息已失效'], 1])

  await answer([{ id: 7 }, { id: 8 }], { mention_unread_count: 1, mention_chat_id: 8 })
  chat.jumpToQuoted(7)
  chat.jumpToMentionMessage()
  expect([anchors.slice(1), chat.highlightedMentionId.value, chat.state.value.mention_unread_count]).toEqual([
    [7, 8],
    8,
    0,
  ])
  // The count was already 0 before this request got any answer.
  expect(sent.at(-1)?.fields.mark_mention_read).toBe(1)
  await vi.advanceTimersByTimeAsync(3200)
  expect(chat.highlightedMentionId.value).toBe(0)
})
