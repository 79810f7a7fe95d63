/*
 * Runs the assistant's real store against a service kept in memory and checks what ends up in the
 * cloud, in memory and in the local database. Requests pass through the mocked `send` into
 * `service.fetch`, while database writes land in `kept`. Time is faked, so nothing is saved until
 * a test lets it pass. A typical test opens an account, changes something locally, advances the
 * clock and compares `cloud` with the store. `store.value` is read anew after `open`, because that
 * call signs out and in again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { askAssistantApi } from '@/api/assistant/assistant'
import { readAiInfo } from '@/pages/ai-assistant/chat/use-info'
import { store } from '@/pages/ai-assistant/store'
import { createConversations } from '@/pages/ai-assistant/store/conversations'
import { makeConversation, makeMessage, withMessages } from '@/pages/ai-assistant/store/records'
import { emit, on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { clearAllData, clearStorage } from '@/utils/app/clear-storage'
import { createService, type Service } from '../../../service'
import { deskOf, type Desk } from '../../../service/assistant/state'
import { disk, kept } from '../database'

/**
 * Calls to `vi.mock` are moved above the imports, so the function they hand out has to be created
 * just as early; a plain constant would not exist yet.
 */
const send = vi.hoisted(() => vi.fn())
vi.mock('@/platform/http', () => ({ send }))
// The factory imports the same module as the tests do, so `kept` and `disk` are the very objects
// the store works with.
vi.mock('@/platform/database', () => import('../database'))

const [LOGIN, APPS, SAFE] = ['conversation_demo_login', 'conversation_demo_apps', 'conversation_demo_safe']
let service: Service
let cloud: Desk
let toasts: string[]
// Registered once for all tests. The listener looks up `toasts` when it is called, so it fills the
// array that `beforeEach` assigned last.
on('ios-toast-show', ({ title }) => toasts.push(title))

/**
 * The asynchronous variant also lets promises settle between timers; otherwise a request started
 * by one timer would not be answered before the next one fires.
 */
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
const saves = () => service.requests.filter(({ act }) => act === 'ai_chat/conversation_save')
const inCloud = (id: string) => cloud.snapshot?.conversations.find(conversation => conversation.id === id)
const say = (id: string, text: string) =>
  store.value.local.changeMessages(id, messages => [...messages, makeMessage('user', text, '')])
/**
 * The first two messages are those the demo conversation starts with, so only words added by a
 * test remain. A conversation that is gone yields an empty list.
 */
const lastWords = (messages: { content: string }[] = []) => messages.slice(2).map(({ content }) => content)

/** Also stands for a new start of the app. */
async function open(place = 0) {
  // The token goes first and the change is announced, so the store leaves the old account before
  // the new one appears. Token and uid are then both in place before the second event.
  const account = service.world.accounts[place]!
  storage.remove('user_token')
  emit('account-changed')
  storage.set('user_token', service.world.signIn(account))
  storage.set('user_uid', account.uid)
  emit('account-changed')
  await store.value.sync.load()
}

/** Another phone writes into one conversation and deletes another. */
function changeElsewhere() {
  // Replaces the snapshot directly, without a request, and so nothing gets into the archive.
  // Raising the version makes the next save from here a conflict.
  const conversations = cloud.snapshot?.conversations.filter(({ id }) => id !== SAFE) ?? []
  const changed = conversations.map(one =>
    one.id === LOGIN ? withMessages(one, [...one.messages, makeMessage('user', '那边', '')]) : one,
  )
  cloud.snapshot = { activeConversationId: LOGIN, conversations: changed }
  cloud.version++
}

// Storage is emptied before the event, so the store lets go of the previous test's account before
// `kept` is cleared and a new service takes over.
beforeEach(() => {
  vi.useFakeTimers()
  storage.clear()
  emit('account-changed')
  kept.clear()
  disk.full = false
  toasts = []
  service = createService()
  cloud = deskOf(service.world, service.world.accounts[0]!)
  // The body is moved into the query of the address. A response of type `error` becomes a
  // rejection, as when the network fails, and the rest is passed on as raw text for the caller to
  // parse.
  send.mockImplementation(async ({ url, body }) => {
    const response = await service.fetch(new Request(`${url}?${body}`, { method: 'POST' }))
    if (response.type === 'error') throw new Error('unreachable')
    return { status: response.status, body: await response.text() }
  })
})
afterEach(() => void vi.useRealTimers())

test('a conflict merges what was changed here, and leaves the rest as the other phone made it', async () => {
  await open()
  const { local } = store.value
  // Looking at SAFE is not a change to it, so its deletion on the other phone must still win after
  // the merge.
  local.switchTo(SAFE)
  local.switchTo(LOGIN)
  changeElsewhere()
  await pass(10)
  say(LOGIN, '这边')
  local.remove(APPS)
  await pass(5000)
  expect(lastWords(inCloud(LOGIN)?.messages)).toEqual(['那边', '这边'])
  expect([inCloud(SAFE), inCloud(APPS), local.find(SAFE), local.find(APPS)]).toEqual([
    undefined,
    undefined,
    undefined,
    undefined,
  ])
  // Only APPS was deleted through a save, which archives it; SAFE vanished by the direct
  // replacement of the snapshot.
  expect(cloud.archive.map(({ id }) => id)).toEqual([APPS])
  expect(local.state.value).toMatchObject({ version: 3, unsaved: [], deletions: [] })
  expect(toasts).toEqual(['检测到云端更新，已合并本地修改'])
})

// The last column is the number of messages left in LOGIN. Emptying it stands if the cloud is
// unchanged, giving 0; after a change elsewhere the cloud's two messages and the new one stay,
// giving 3.
test.each([
  ['as they stand while the cloud is unchanged', () => {}, 0],
  ['merged when it has changed', changeElsewhere, 3],
])('unsaved changes wait for their owner, and are saved %s', async (_name, meanwhile, length) => {
  await open()
  store.value.local.changeMessages(LOGIN, () => [])
  // No time has passed since the change, so it is still unsaved when the account switches. Five
  // seconds under the second account must not send it.
  await open(1)
  expect(store.value.local.find(LOGIN)).toBeUndefined()
  await pass(5000)
  expect(saves()).toEqual([])
  meanwhile()
  await open()
  await pass(5000)
  expect(inCloud(LOGIN)?.messages).toHaveLength(length)
  await open(1)
  // Once the owner's changes are in the cloud, leaving the account removes its local copy.
  expect(kept.has('ai_conversations_uid_10086')).toBe(false)
})

test.each([
  ['knows the same version', false],
  ['has saved meanwhile', true],
])('what a closed tab left unsaved survives another that %s', async (_name, online) => {
  await open()
  // A second set of conversations for the same owner plays the other tab. Its changes get 10
  // milliseconds to reach the database and are not touched again.
  const tab = createConversations(store.value.owner, new AbortController().signal, () => {})
  await tab.restored
  tab.changeMessages(LOGIN, messages => [...messages, makeMessage('user', '那边', '')])
  tab.changeMessages(SAFE, () => [])
  tab.remove(APPS)
  await pass(10)
  if (!online) service.faults.set('*', { answer: 'nothing' })
  say(LOGIN, '这边')
  await pass(5000)

  service.faults.clear()
  await open()
  await pass(5000)
  expect(lastWords(inCloud(LOGIN)?.messages)).toEqual(['那边', '这边'])
  // Offline, both tabs build on the same version, so emptying SAFE stands and 0 messages remain.
  // Online, the save from here came first, so the closed tab's work is merged and SAFE keeps its
  // 2.
  expect([inCloud(SAFE)?.messages.length, inCloud(APPS), cloud.archive.length]).toEqual([online ? 2 : 0, undefined, 1])
  expect(kept.get('ai_conversations_uid_10086')).toMatchObject([{ unsaved: [], deletions: [] }])
})

test('a late load touches no other account, and a late save hides no newer change', async () => {
  service.faults.set('ai_chat/conversation_load', { delay: 500, times: 1 })
  // Not awaited on purpose: its load is answered after 500 milliseconds, when the second account
  // has been open for some time.
  const slow = open()
  await pass(100)
  await open(1)
  await pass(1000)
  await slow
  expect(store.value.local.find(LOGIN)).toBeUndefined()

  await open()
  service.faults.set('ai_chat/conversation_save', { delay: 500, times: 1 })
  say(LOGIN, '一')
  // The first save is under way by now and is answered within the next 500 milliseconds. That
  // answer may clear only what it carried, so LOGIN has to stay marked for the second word.
  await pass(700)
  say(LOGIN, '二')
  await pass(500)
  expect(store.value.local.state.value.unsaved).toEqual([LOGIN])
  await pass(2000)
  expect(lastWords(inCloud(LOGIN)?.messages)).toEqual(['一', '二'])
})

test.each([
  ['while the app runs', false],
  ['and the app is started again', true],
])('unsaved changes are saved, and nothing else is erased, when the cache is cleared %s', async (_name, restart) => {
  await open()
  // In a running app they survive even when the database was too full to take them.
  disk.full = !restart
  say(LOGIN, '一')
  store.value.local.remove(APPS)
  disk.full = false
  // A restart spares no key, since `open` signs in again. The running app keeps its token and uid,
  // without which it could not save afterwards.
  await clearStorage(restart ? [] : ['user_token', 'user_uid'])
  if (restart) await open()
  await pass(5000)
  expect(lastWords(inCloud(LOGIN)?.messages)).toEqual(['一'])
  // An emptied cache must not be taken for a wish to delete: only APPS, removed on purpose, is
  // gone from the cloud.
  expect([inCloud(APPS), inCloud(SAFE)?.id]).toEqual([undefined, SAFE])
})

test.each([true, false])(
  'saved conversations outlast a cleared cache only while synchronisation is off: %s',
  async off => {
    await open()
    await store.value.local.setSyncOff(true)
    await open()
    await store.value.local.setSyncOff(off)
    await clearStorage([])
    expect(kept.has('ai_conversations_uid_10086')).toBe(off)
  },
)

test('clearing all data empties the memory too, and a save under way brings nothing back', async () => {
  await open()
  service.faults.set('ai_chat/conversation_save', { delay: 500 })
  say(LOGIN, '一')
  await pass(700)
  await clearAllData()
  await pass(5000)
  expect(store.value.local.find(LOGIN)).toBeUndefined()
  expect(JSON.stringify([...kept.values()])).not.toContain(LOGIN)
})

test('a failing save is tried less and less often; a second conflict waits for the user', async () => {
  await open()
  service.faults.set('*', { answer: 'nothing' })
  say(LOGIN, '一')
  await pass(60_000)
  // Seven tries in a minute show the growing pauses. In the ten minutes that follow only two more
  // go out, 9 − 7, and then the store waits until the next change starts it again.
  expect(saves()).toHaveLength(7)

  service.faults.clear()
  service.faults.set('ai_chat/conversation_load', { answer: 'nothing', times: 1 })
  cloud.version++
  await pass(600_000)
  expect(saves()).toHaveLength(9)
  expect(toasts).toEqual(['会话合并保存仍有冲突，本地记录已保留，请稍后重试'])
  say(LOGIN, '二')
  await pass(5000)
  expect(lastWords(inCloud(LOGIN)?.messages)).toEqual(['一', '二'])
})

test('twenty conversations are kept, and deletions go ten at a time', async () => {
  await open()
  const { local } = store.value
  for (let count = 0; count < 20; count++) {
    say(local.state.value.activeConversationId, `问题 \n ${'长'.repeat(20)}`)
    // The second call must not add another empty conversation. Nineteen questions in new
    // conversations and the last empty one make the twenty that are kept.
    local.startNew()
    local.startNew()
  }
  expect(local.state.value.conversations.map(({ title }) => title)).toEqual([
    '新对话',
    ...Array(19).fill(`问题 ${'长'.repeat(15)}…`),
  ])
  for (const { id } of local.state.value.conversations) local.remove(id)
  await pass(5000)
  // No time passed before the removals, so the saves counted are those of the deletions: 20 in
  // groups of 10 make 2.
  expect([saves().length, cloud.archive.length, local.active.value?.title]).toEqual([2, 20, '新对话'])
})

test('what an earlier version stored is taken over, but stays until it is kept anew', async () => {
  const old = {
    ...makeConversation([makeMessage('user', '旧问题', ''), makeMessage('assistant', '旧回答', '')]),
    titleStatus: 'generating',
    titleRequestId: 'title_old',
  }
  // The broken entry and the null must be skipped; the snapshot below holds just the one whole
  // conversation.
  storage.set('norv_ai_conversations', [old, { id: 'broken' }, null])
  storage.set('norv_ai_conversation_owner', 'uid_10087')
  disk.full = true
  await open(1)
  await pass(0)
  expect([toasts, storage.get('norv_ai_conversation_owner')]).toEqual([
    ['对话保存到本机失败，请检查存储空间'],
    'uid_10087',
  ])

  disk.full = false
  store.value.titles.resumeTitles()
  await pass(5000)
  expect(service.requests.find(({ act }) => act === 'ai_chat/title_generate')?.fields.request_id).toBe('title_old')
  expect(deskOf(service.world, service.world.accounts[1]!).snapshot?.conversations).toMatchObject([
    { id: old.id, titleSource: 'ai' },
  ])
  expect(storage.get('norv_ai_conversations')).toBeUndefined()
})

// Text ahead of the JSON is tolerated for the memory list but not for loading conversations. `NaN`
// equals no code, so such a reply can't pass for the success code 0.
test.each([
  ['ai_chat/memory_list', 200, 'Warning\n{"code":"0"}\n', { code: 0 }],
  ['ai_chat/conversation_load', 200, 'Warning\n{"code":0}', { code: Number.NaN }],
  ['ai_chat/memory_list', 502, '', { msg: '服务端处理失败，请稍后重试' }],
  ['ai_chat/info', 500, '{"code":0}', { code: Number.NaN }],
] as const)('reads %s with status %i and %j', async (operation, status, body, read) => {
  send.mockResolvedValue({ status, body })
  expect(await askAssistantApi(operation, {})).toMatchObject(read)
})

// The message limit is held between 50 and 10,000 and is 2000 when absent. The status is read in
// any case, and a word other than online counts as offline.
test.each([
  [{}, { aiStatus: 'offline', userMessageLimit: 2000, conversationSyncEnabled: true }],
  [
    { service_status: 'ONLINE', user_message_limit: 20, conversation_sync_enabled: 0 },
    { aiStatus: 'online', userMessageLimit: 50, conversationSyncEnabled: false },
  ],
  [
    { service_status: 'checking', user_message_limit: 50_000 },
    { aiStatus: 'offline', userMessageLimit: 10_000 },
  ],
])('reads the information %j', (info, read) => {
  expect(readAiInfo(info)).toMatchObject(read)
})
