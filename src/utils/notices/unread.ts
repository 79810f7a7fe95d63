import { readFields, readList, readNumber } from '@/api/read'
import { queryGet } from '@/api/request'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { isLogin } from '@/utils/account/session'
import { updateDiscoverUnreadCount } from '@/utils/sound/message-sound'

export type UnreadPart = 'room' | 'conversations' | 'interactions'

/**
 * The last unread count of each part. A failed request keeps it: dropping to zero and back would play the sound for old
 * messages.
 */
let known: { token?: string } & Partial<Record<UnreadPart, number>> = {}
on('all-data-cleared', () => (known = {}))

function knownParts() {
  const token = storage.get('user_token')
  return (known = known.token === token ? known : { token })
}

/** Reads a part's unread count from its reply. */
export function noteUnread(part: UnreadPart, data: unknown) {
  const sources = part === 'conversations' ? readList(readFields(data).list, readFields) : [readFields(data)]
  const parts = knownParts()
  const isFirst = parts[part] === undefined
  parts[part] = sources.reduce((sum, source) => sum + readNumber(source.unread_count), 0)
  // What a part brings with its first count is old, and plays no sound.
  if (isFirst) updateDiscoverUnreadCount(unreadTotal(), { silent: true })
}

/** A part that was never counted is 0. */
export function unreadTotal() {
  const { room = 0, conversations = 0, interactions = 0 } = knownParts()
  return room + conversations + interactions
}

/** A lost reply must not hold up the next count for long, but a slow service needs its time. */
const options = { timeout: 20_000 }

/** Counts what the developer hasn't read in the community. */
export async function countUnread(): Promise<number | undefined> {
  if (!isLogin()) return 0
  const token = storage.get('user_token')
  const _t = Date.now()
  async function count(part: UnreadPart, request: Promise<{ code: number; data?: unknown }>) {
    const reply = await request.catch(() => undefined)
    if (reply?.code === 0 && reply.data && token === storage.get('user_token')) noteUnread(part, reply.data)
  }
  await Promise.all([
    count('room', queryGet('chat_list', { _t }, options)),
    count('conversations', queryGet('chat_conversation_list', { _t }, options)),
    count('interactions', queryGet('chat_interaction_list', { mark_read: 0, _t }, options)),
  ])
  return token === storage.get('user_token') ? unreadTotal() : undefined
}
