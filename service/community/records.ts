/*
 * Turns the community's model into the records that clients receive. The small builders for
 * persons, members and groups are reused by the larger ones, and a message record draws in its
 * packet, quote and reactions. Most of it depends on the viewer, so a record built for one person
 * must not be sent to another. Nothing here changes a message; states such as expired or recalled
 * are worked out at each reading.
 */
import type { RedPacket, SentMessage } from '../../src/api/community/chat'
import type { ChatMember, GroupRecord, GroupSummary } from '../../src/api/community/community'
import { writeYuan } from '../../src/api/money'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import type { Chat, Group, Message, Packet, Person } from './model'

export const personRecord = ({ uid, name, avatar, qq }: Person) => ({ uid, user: name, avatar, qq })

/**
 * The admin flags belong to the room alone: a group's owner has role 2, yet both flags stay false.
 */
export function memberRecord(chat: Chat, person: Person): ChatMember {
  const role = chat.roleOf(person)
  const inRoom = chat.kind === 'public'
  return {
    ...personRecord(person),
    display_uid: String(person.uid),
    role,
    admin: inRoom && role > 0,
    super_admin: inRoom && role === 2,
  }
}

export const groupSummary = ({ id, name, roles }: Group): GroupSummary => ({ id, name, member_count: roles.size })

/**
 * Notices without `published_at` are shown to the owner only.
 */
export function groupRecord(group: Group, viewer: Person): GroupRecord {
  const { id, name, recommend_enabled, search_mode, notices } = group
  const is_owner = group.roleOf(viewer) === 2
  return {
    id,
    name,
    recommend_enabled,
    search_mode,
    is_owner,
    notices: notices.filter(notice => is_owner || notice.published_at),
  }
}

export const isExpired = ({ time }: Message) => Date.now() - time > DAY_MS

function packetRecord(
  message: Message,
  { no, lucky, blessing, target, shares, claims }: Packet,
  viewer: Person,
): RedPacket {
  const mine = claims.get(viewer)
  // An emptied packet doesn't expire; it stays "all claimed" however old it is. Each claim moves
  // one share from `shares` to `claims`, so their sum remains the original count.
  const expired = isExpired(message) && shares.length > 0
  return {
    packet_no: no,
    packet_type: lucky ? 'lucky' : 'normal',
    blessing,
    expired,
    claimed: mine !== undefined,
    is_exclusive: Boolean(target),
    exclusive_matched: target === viewer,
    target_user: target?.name ?? '',
    remain_count: shares.length,
    total_count: shares.length + claims.size,
    status_text: mine ? `已领 ${writeYuan(mine)} 元` : expired ? '已过期' : shares.length ? '待领取' : '已领完',
  }
}

/**
 * If Bob recalls Ann's message, Bob reads "你撤回了 Ann 的一条消息" and Ann reads "Bob 撤回了你的一条消息". Names
 * carry a space after them, "你" doesn't. Without a viewer both are named.
 */
function recallText({ from, recalledBy }: Message, viewer?: Person) {
  const name = (person?: Person) => (person === viewer ? '你' : `${person?.name} `)
  return recalledBy === from
    ? `${name(from)}撤回了一条消息`
    : `${name(recalledBy)}撤回了${from === viewer ? '' : ' '}${name(from)}的一条消息`
}

/** A message in one line, for lists and quotes. */
export function summaryOf(message: Message, viewer?: Person) {
  // The recall is checked first, since the message keeps its content and would otherwise still
  // show it.
  if (message.recalledBy) return recallText(message, viewer)
  if (message.packet) return `[红包] ${message.packet.blessing}`
  return message.content || (message.sticker ? '[表情]' : '[图片]')
}

export function messageRecord(chat: Chat, message: Message, viewer: Person): SentMessage {
  const { id, from, time, content, quote, image, packet, notice, reactions } = message
  const mine = from === viewer
  const head = {
    ...personRecord(from),
    id,
    mine,
    date: writeServiceTime(time),
    is_read: Number(mine || id <= chat.marksOf(viewer).read),
  }
  // System lines and recalled messages return early and count as read.
  if (message.system) return { ...head, is_read: 1, system: true, content }
  if (message.recalledBy) {
    // Only the sender who recalled his own message may edit it again, once, and only if it had
    // text. For others `edit_content` stays empty, so the recalled text doesn't reach them.
    const can_edit = mine && message.recalledBy === viewer && content !== '' && !message.rewritten
    return {
      ...head,
      is_read: 1,
      system: true,
      content: recallText(message, viewer),
      can_edit,
      edit_content: can_edit ? content : '',
    }
  }
  // The quote is summed up at reading time, so a quoted message that has since been recalled shows
  // as recalled. Reactions that nobody holds any more are dropped.
  return {
    ...head,
    content,
    image,
    role: chat.kind === 'public' ? chat.roleOf(from) : 0,
    image_type: message.sticker ? 'emoji' : undefined,
    message_type: packet ? 'red_packet' : notice === undefined ? 'text' : 'notice',
    notice: notice === undefined ? undefined : { title: notice, content },
    quote: quote && { id: quote.id, user: quote.from.name, content: summaryOf(quote) },
    red_packet: packet && packetRecord(message, packet, viewer),
    reactions:
      reactions &&
      [...reactions]
        .filter(([, who]) => who.size)
        .map(([emoji, who]) => ({ emoji, count: who.size, mine: who.has(viewer) })),
  }
}
