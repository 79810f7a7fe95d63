import { beforeEach, expect, test, vi } from 'vitest'
import { queryGet } from '@/api/request'
import { playSound } from '@/platform/sound'
import { storage } from '@/platform/storage'
import { countUnread } from '@/utils/notices/unread'
import { updateDiscoverUnreadCount } from '@/utils/sound/message-sound'

vi.mock('@/api/request', async original => ({ ...(await original()), queryGet: vi.fn() }))
vi.mock('@/platform/sound')

type Replies = Record<string, object | undefined>
const all: Replies = {
  chat_list: { code: 0, data: { unread_count: 3 } },
  chat_conversation_list: { code: 0, data: { list: [{ unread_count: 2 }, { unread_count: '5' }, {}] } },
  chat_interaction_list: { code: 0, data: { unread_count: 1 } },
}

const answer = (replies: Replies) =>
  vi.mocked(queryGet).mockImplementation(async act => {
    const reply = replies[act]
    if (!reply) throw new Error('no reply')
    return reply as never
  })

beforeEach(() => storage.set('user_token', crypto.randomUUID()))

test.each<[string, Replies[], number | undefined]>([
  ['all three sources', [all], 11],
  ['a source that never answered as 0', [{ ...all, chat_list: undefined }], 8],
  ['a source that was always refused as 0', [{ ...all, chat_list: { code: 5, data: null } }], 8],
  [
    'the last number of one that fails',
    [all, { ...all, chat_list: undefined, chat_interaction_list: { code: 0, data: {} } }],
    10,
  ],
  ['the last number of one that is refused', [all, { ...all, chat_conversation_list: { code: 5, data: null } }], 11],
  ['nothing of the account before', [{}], 0],
])('counts %s', async (_what, rounds, total) => {
  let count: number | undefined
  for (const replies of rounds) {
    answer(replies)
    count = await countUnread()
  }
  expect(count).toBe(total)
})

test('only what is new rings, not what a source brings with its first answer', async () => {
  const rings = []
  for (const chat_list of [{ code: 5 }, all.chat_list, { code: 0, data: { unread_count: 4 } }]) {
    answer({ ...all, chat_list })
    updateDiscoverUnreadCount((await countUnread()) ?? 0)
    rings.push(vi.mocked(playSound).mock.calls.length)
  }
  expect(rings).toEqual([0, 0, 1])
})

test('a count that another account asked for is dropped', async () => {
  answer(all)
  const count = countUnread()
  storage.set('user_token', 'somebody else')
  expect(await count).toBeUndefined()
})
