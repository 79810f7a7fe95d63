import { formPost } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { push } from '@/utils/page/navigation'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'

declare module '@/platform/events' {
  interface AppEvents {
    /** A text or a red packet was sent. */
    chatConversationChanged: void
    /** A chat has loaded its first messages; the payload is its conversation's key, such as "group-12". */
    'chat-opened': string
    /** Asks the chat with this key to jump to its newest messages when it is shown again. */
    'chat-newest-wanted': string
  }
}

const CHAT = '/pages/chat/chat'

export const openChatRoom = () => push(CHAT, {}, '无法打开聊天室')
export const openDirectChat = (uid: number) => uid && push(CHAT, { uid })
export const openGroupChat = (id: number | string) => id && push(CHAT, { group_id: id })
export const openUserPage = (uid: number) => uid && push('/pages/chat/user', { uid }, '无法打开用户主页')

const { running, once } = useOnce()
export const isJoining = (id: number | string) => running.has(String(id))

/** Joins a group (harmless for a member) and opens its chat, unless the user has left the page meanwhile. */
export function joinGroup(
  id: number | string,
  {
    loading,
    network = '网络错误',
    joined,
  }: { loading?: string; network?: string; joined?: (message: string) => void } = {},
) {
  return once(String(id), async () => {
    const page = topPage()
    const reply = await attempt(formPost('group_join', { group_id: id }), { loading, refused: '加入失败', network })
    if (!reply) return
    joined?.(reply.msg)
    if (page === topPage()) await openGroupChat(id)
    else showToast({ title: '已加入群聊' })
  })
}
