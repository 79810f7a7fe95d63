import { nextTick, ref, shallowRef } from 'vue'
import { readMessage, readWindowState, type ChatMessage, type WindowFields } from '@/api/community/chat'
import { isRecord, readFields, readList, readNumber } from '@/api/read'
import { queryGet } from '@/api/request'
import { showFailure, showToast } from '@/platform/dialogs'
import { emit, useEvent } from '@/platform/events'
import { onHide, onLoad, onShow, usePoll } from '@/platform/pages'
import { useExpiry } from '../expiry'
import type { Session } from './session'

/** A message's id, or the end of the list. */
export type Anchor = number | 'chat-bottom'
export type ChatWindowModel = ReturnType<typeof useChatWindow>

const POLL_MS = 2000
const HIGHLIGHT_MS = 3200

/**
 * Reads a window's messages. Unchanged messages, and an unchanged list, keep their identity so that nothing re-renders.
 */
function messageReader() {
  let known = new Map<number, { source: string; message: ChatMessage }>()
  let list: ChatMessage[] = []
  return (value: unknown) => {
    const before = known
    known = new Map(
      readList(value, sent => {
        if (!isRecord(sent)) return undefined
        const [id, source] = [readNumber(sent.id), JSON.stringify(sent)]
        const same = before.get(id)
        return [id, same?.source === source ? same : { source, message: readMessage(sent) }] as const
      }),
    )
    const messages = [...known.values()].map(({ message }) => message)
    if (messages.length !== list.length || messages.some((message, place) => message !== list[place])) list = messages
    return list
  }
}

/** The window of messages that a chat shows, kept current by a poll. `position` brings an anchor into view, and keeps it there. */
export function useChatWindow(session: Session, position: (anchor: Anchor) => void, isAtEnd: () => boolean) {
  const { handleExpired } = useExpiry()
  const readMessages = messageReader()
  const messages = shallowRef(readMessages([]))
  const state = shallowRef(readWindowState({}))
  const initialPositioned = ref(false)
  /** Why the first window failed to load. */
  const failure = ref('')
  const highlightedMentionId = ref(0)

  let pageActive = true
  let loading = false
  let requestVersion = 0
  /** Callers waiting for the single load of the newest window that is queued after the running one. */
  const pendingLatest: ((applied: boolean) => void)[] = []
  /** Something was sent from another page or while this one was hidden: every load asks for the newest window until one comes. */
  let newestOwed = false

  const requestWindow = (fields: WindowFields) => session.requestWindow(fields).catch(() => undefined)

  /** A window of fixed length has just run full: the reader at its end would see nothing more come in. */
  const leavesReaderBehind = (data: unknown) => !state.value.has_newer && readWindowState(data).has_newer && isAtEnd()

  /** Tells whether a window came and was applied. */
  async function loadMessages(silent = false, forcedNewest = false): Promise<boolean> {
    const first = !initialPositioned.value
    const wantsLatest = forcedNewest || (!silent && !first)
    if (!pageActive) {
      newestOwed ||= wantsLatest
      return false
    }
    if (loading) return wantsLatest && new Promise(resolve => pendingLatest.push(resolve))

    const latest = wantsLatest || newestOwed
    const version = ++requestVersion
    loading = true
    if (!silent) failure.value = ''
    let reply = await requestWindow(selectorOf(first, latest))
    if (version === requestVersion && !first && !latest && reply?.code === 0 && leavesReaderBehind(reply.data))
      reply = await requestWindow({ latest_window: 1 })
    if (version !== requestVersion) return false
    loading = false

    if (reply?.code === 0) void apply(reply.data, version, first, latest)
    else if (!reply || !handleExpired(reply)) {
      const title = reply ? reply.msg || '加载失败' : '网络错误'
      if (first) failure.value = title
      if (!silent) showFailure(title)
    }
    const waiting = pendingLatest.splice(0)
    if (waiting.length) void loadMessages(false, true).then(applied => waiting.forEach(resolve => resolve(applied)))
    return reply?.code === 0
  }

  function selectorOf(first: boolean, latest: boolean): WindowFields {
    const { window_start_id } = state.value
    if (first && !latest) return { initial_position: 1 }
    return window_start_id && !latest ? { window_start_id } : { latest_window: 1 }
  }

  async function apply(data: unknown, version: number, first: boolean, latest: boolean) {
    const sent = readWindowState(data)
    if (JSON.stringify(sent) !== JSON.stringify(state.value)) state.value = sent
    const shown = (messages.value = readMessages(readFields(data).messages))
    initialPositioned.value = true
    failure.value = ''
    if (latest) newestOwed = false
    await nextTick()
    if (latest) position('chat-bottom')
    else if (first) position(shown.find(({ mine, is_read }) => !mine && !is_read)?.id ?? 'chat-bottom')
    if (first) emit('chat-opened', session.key)
    await markMessagesRead(shown.at(-1)?.id, version)
  }

  async function markMessagesRead(read_until_id: number | undefined, version: number) {
    if (!read_until_id || version !== requestVersion) return
    const reply = await requestWindow({ read_until_id })
    if (reply && version === requestVersion) handleExpired(reply)
  }

  const holds = (id: number) => messages.value.some(message => message.id === id)
  const jumpToLatest = () => loadMessages(false, true)

  function jumpToMentionMessage() {
    const id = state.value.mention_chat_id
    if (!holds(id)) {
      showToast({ title: '@消息已失效' })
      void loadMessages(true)
      return
    }
    state.value = { ...state.value, mention_unread_count: 0, mention_chat_id: 0 }
    // If this request is lost, the next poll brings the button back.
    queryGet('chat_list', { mark_mention_read: 1, _t: Date.now() }).catch(() => undefined)
    highlightedMentionId.value = id
    setTimeout(() => highlightedMentionId.value === id && (highlightedMentionId.value = 0), HIGHLIGHT_MS)
    position(id)
  }

  function jumpToQuoted(id: number) {
    if (holds(id)) position(id)
    else showToast({ title: '引用消息已失效' })
  }

  function leaveChat() {
    pageActive = loading = false
    requestVersion++
    for (const resolve of pendingLatest.splice(0)) resolve(false)
  }

  onLoad(() => void loadMessages())
  onShow(() => {
    pageActive = true
    void loadMessages(!newestOwed)
  })
  onHide(leaveChat)
  usePoll(POLL_MS, () => void loadMessages(true))
  useEvent('chat-newest-wanted', key => {
    if (key !== session.key) return
    newestOwed = true
    void jumpToLatest()
  })

  return {
    messages,
    state,
    initialPositioned,
    failure,
    highlightedMentionId,
    loadMessages,
    jumpToLatest,
    jumpToMentionMessage,
    jumpToQuoted,
  }
}
