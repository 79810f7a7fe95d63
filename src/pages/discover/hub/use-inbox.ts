import { computed } from 'vue'
import { readMessage } from '@/api/community/chat'
import { readConversation, readInteraction } from '@/api/community/inbox'
import { readNoticePage } from '@/api/community/platform-notices'
import { readList, readNumber } from '@/api/read'
import { queryGet } from '@/api/request'
import { useEvent } from '@/platform/events'
import { onShow, usePoll } from '@/platform/pages'
import { isLogin } from '@/utils/account/session'
import { expectFollowStates, followStateOf } from '@/utils/community/follow'
import { noteUnread, unreadTotal, type UnreadPart } from '@/utils/notices/unread'
import { unreadNotificationCount, updateDiscoverUnreadCount } from '@/utils/sound/message-sound'
import { useRemote } from './use-remote'

export type Inbox = ReturnType<typeof useInbox>

const REFRESH_MS = 2000
/** No message sound for what is found right after the page shows. */
const SILENT_MS = 1000
const NOTICES_KEPT = 5

/** Everything that reaches the user, refreshed while the hub is shown. */
export function useInbox() {
  const conversations = useRemote(({ list }) => readList(list, readConversation))
  const room = useRemote(({ messages, unread_count, mention_unread_count }) => ({
    latest: Array.isArray(messages) ? readList(messages.slice(-1), readMessage)[0] : undefined,
    unread: readNumber(unread_count),
    mentions: readNumber(mention_unread_count),
  }))
  const interactions = useRemote(({ list, unread_count }) => ({
    list: readList(list, readInteraction),
    unread: readNumber(unread_count),
  }))
  const notices = useRemote(data => {
    const { list, total, ...counts } = readNoticePage(data)
    return { ...counts, newest: list[0], hasMore: total > Math.min(list.length, NOTICES_KEPT) }
  })

  let silentUntil = 0

  function updateDiscoverUnreadGlobal(part: UnreadPart, data: unknown) {
    if (!isLogin()) return updateDiscoverUnreadCount(0)
    if (!data) return
    noteUnread(part, data)
    updateDiscoverUnreadCount(unreadTotal(), { silent: part === 'interactions' || Date.now() < silentUntil })
  }

  async function loadConversations() {
    updateDiscoverUnreadGlobal(
      'conversations',
      await conversations.load(() => queryGet('chat_conversation_list', { _t: Date.now() })),
    )
  }

  async function loadChatPreview() {
    updateDiscoverUnreadGlobal('room', await room.load(() => queryGet('chat_list', { _t: Date.now() })))
  }

  async function loadInteractionNotices(markRead = false) {
    const note = expectFollowStates()
    const data = await interactions.load(() => queryGet('chat_interaction_list', { mark_read: markRead ? 1 : 0 }))
    updateDiscoverUnreadGlobal('interactions', data)
    if (!data) return
    for (const { type, uid, is_following } of interactions.value.list) {
      if (type === 'follow') note(uid, { is_following, is_friend: is_following && followStateOf(uid).is_friend })
    }
  }

  async function loadData() {
    if (await notices.load(() => queryGet('message_list', { page: 1 })))
      unreadNotificationCount.value = notices.value.unread_count
  }

  /** A request that hangs must not delay the others or the next poll. */
  const refreshMessages = () => void Promise.all([loadConversations(), loadChatPreview(), loadInteractionNotices()])

  onShow(() => {
    silentUntil = Date.now() + SILENT_MS
    void loadData()
  })
  usePoll(REFRESH_MS, refreshMessages, { atOnce: true })
  useEvent('chatConversationChanged', refreshMessages)

  const latestChatSummary = computed(() => {
    const { latest } = room.value
    if (!latest) return '和大家一起聊聊新鲜事'
    return `${latest.user}：${latest.image ? '[图片]' : latest.content || '发来了一条消息'}`
  })

  return {
    conversations,
    room,
    interactions,
    notices,
    latestChatSummary,
    loadConversations,
    loadChatPreview,
    loadInteractionNotices,
    loadData,
    refreshMessages,
  }
}
