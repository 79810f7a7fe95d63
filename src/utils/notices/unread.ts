import { queryGet } from '@/api/request'
import { storage } from '@/platform/storage'
import { isLogin } from '@/utils/account/session'

const orNothing = <T>(request: Promise<T>) => request.catch(() => undefined)

/** Counts what the developer hasn't read in the community; a source that fails counts as none. Gives undefined when there is no news of this account at all. */
export async function countUnread(): Promise<number | undefined> {
  if (!isLogin()) return 0
  const token = storage.get('user_token')
  const _t = Date.now()
  const [room, conversations, interactions] = await Promise.all([
    orNothing(queryGet('chat_list', { _t })),
    orNothing(queryGet('chat_conversation_list', { _t })),
    orNothing(queryGet('chat_interaction_list', { mark_read: 0, _t })),
  ])
  if (token !== storage.get('user_token') || !(room || conversations || interactions)) return undefined
  const list = conversations?.code === 0 ? conversations.data?.list : undefined
  return [
    room?.code === 0 ? room.data : undefined,
    ...Array.isArray(list) ? list : [],
    interactions?.code === 0 ? interactions.data : undefined,
  ].reduce((sum, source) => sum + (Number(source?.unread_count) || 0), 0)
}
