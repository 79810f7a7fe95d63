/*
 * Builds the list of conversations and the list of interactions for one person. Read, pinned,
 * hidden and unread states are marks which that person has in each chat; the actions change these
 * marks, and the next listing reads them again. Messages themselves are not altered here.
 */
import { readConversation, type InboxOperations } from '../../src/api/community/inbox'
import { writeServiceTime } from '../../src/api/time'
import { ok, refuse, type Area } from '../handlers'
import { communityOf } from './index'
import { Group, type Chat, type Person } from './model'
import { personRecord, summaryOf } from './records'

export const inbox: Area<InboxOperations> = world => {
  function entriesOf(chat: Chat, viewer: Person) {
    const last = chat.messages.at(-1)
    const { hidden, pinned, markedUnread } = chat.marksOf(viewer)
    // hidden holds the id of the newest message at the time of hiding. Hidden at 120, a chat
    // returns as soon as message 121 arrives. The empty array vanishes in flatMap.
    if (!last || last.id <= hidden) return []
    const peer = [...chat.roles.keys()].find(person => person !== viewer) ?? viewer
    // The id is the group's own or the peer's uid, the same that chat_conversation_action expects
    // back. A chat marked as unread by hand counts 1 when nothing in it is really unread.
    return readConversation({
      ...(chat instanceof Group
        ? { id: chat.id, user: chat.name, member_count: chat.roles.size, sender_user: last.from.name }
        : { ...personRecord(peer), id: peer.uid, online: communityOf(world).isOnline(peer) }),
      type: chat.kind,
      date: writeServiceTime(last.time),
      content: summaryOf(last, viewer),
      unread_count: chat.unreadOf(viewer).length || Number(markedUnread),
      is_pinned: pinned,
    })
  }

  return {
    chat_conversation_list(_, { account }) {
      const { groups, directs } = communityOf(world)
      const list = [...groups, ...directs]
        .filter(chat => chat.admits(account))
        .flatMap(chat => entriesOf(chat, account))
      // Pinned chats come first, then the latest. Dates are compared as text, so their format must
      // sort by time.
      return ok({
        list: list.sort(
          (one, other) => Number(other.is_pinned) - Number(one.is_pinned) || other.date.localeCompare(one.date),
        ),
      })
    },

    chat_conversation_action({ type, id, action }, { account }) {
      const community = communityOf(world)
      const chat = type === 'group' ? community.groupOf(account, id) : community.direct(account, community.person(id))
      const newest = chat.messages.at(-1)?.id ?? 0
      const read = { read: newest, markedUnread: false }
      // A Map rather than a plain object, because a name such as "constructor" would find an
      // inherited member there instead of being refused.
      const changes = new Map<string, object>(
        Object.entries({
          read,
          unread: { markedUnread: true },
          pin: { pinned: true },
          unpin: { pinned: false },
          hide: { ...read, hidden: newest },
        }),
      )
      // Only the marks named in the change are overwritten, so pinning doesn't touch what has been
      // read. Hiding marks as read too.
      Object.assign(chat.marksOf(account), changes.get(action) ?? refuse('未知操作'))
      return ok(null)
    },

    chat_interaction_list({ mark_read }, { account }) {
      const { interactions, follows } = communityOf(world)
      const mine = interactions.filter(({ to }) => to === account).sort((one, other) => other.time - one.time)
      // Built before the marking below, so is_read still shows what was new to the caller. The
      // count is taken afterwards and becomes 0. Marking covers all of the caller's interactions,
      // not just the 50 listed.
      const list = mine.slice(0, 50).map(({ id, type, from, time, content, read }) => ({
        ...personRecord(from),
        id,
        type,
        content,
        date: writeServiceTime(time).slice(5, 16),
        is_read: read,
        is_following: follows(account, from),
      }))
      if (mark_read === '1') for (const interaction of mine) interaction.read = true
      return ok({ list, unread_count: mine.filter(({ read }) => !read).length })
    },
  }
}
