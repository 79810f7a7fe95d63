import { beforeEach, expect, test, vi } from 'vitest'
import { queryGet } from '@/api/request'
import { storage } from '@/platform/storage'
import { countUnread } from '@/utils/notices/unread'

vi.mock('@/api/request', async original => ({ ...(await original()), queryGet: vi.fn() }))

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
  ['nothing until all three are known', [{ ...all, chat_list: undefined }], undefined],
  [
    'the last number of one that fails',
    [all, { ...all, chat_list: undefined, chat_interaction_list: { code: 0, data: {} } }],
    10,
  ],
  ['the last number of one that is refused', [all, { ...all, chat_conversation_list: { code: 5, data: null } }], 11],
  ['nothing of the account before', [{}], undefined],
])('counts %s', async (_what, rounds, total) => {
  let count: number | undefined
  for (const replies of rounds) {
    answer(replies)
    count = await countUnread()
  }
  expect(count).toBe(total)
})

test('a count that another account asked for is dropped', async () => {
  answer(all)
  const count = countUnread()
  storage.set('user_token', 'somebody else')
  expect(await count).toBeUndefined()
})
