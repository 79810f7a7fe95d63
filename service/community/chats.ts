/*
 * Serves reading, sending, recalling and moderating for the public room, direct conversations and
 * groups. The handlers mostly just pick the chat and hand it to a shared helper: windowOf for
 * reading, send for text, takeBack for recalls. The three reading handlers go through visit, which
 * marks the caller as online and may let the regulars act before the window is built. The others
 * take the community directly and so don't extend the caller's online time.
 */
import type { ChatOperations } from '../../src/api/community/chat'
import { pathOf } from '../addresses'
import { ok, refuse, type Area } from '../handlers'
import { keepPicture } from './files'
import { communityOf, visit } from './index'
import { EVERYBODY, mentions, type Chat, type Person } from './model'
import { packets } from './packets'
import { groupRecord, memberRecord, personRecord } from './records'
import { checkMaySpeak, isOver, recall } from './speaking'
import { windowOf } from './window'

export const chats: Area<ChatOperations> = world => {
  const directOf = (person: Person, uid: string) => communityOf(world).direct(person, communityOf(world).person(uid))

  function send(
    chat: Chat,
    from: Person,
    { content = '', quote_id, edit_recall_id }: Record<string, string | undefined>,
  ) {
    const community = communityOf(world)
    if (!content.trim()) refuse('消息不能为空')
    if (content.length > 500) refuse('消息不能超过 500 字')
    // The call to everybody is restricted in the public room alone, where it takes a role above 0;
    // in groups and direct conversations the text passes.
    if (chat.kind === 'public' && content.includes(`@${EVERYBODY}`) && !chat.roleOf(from))
      refuse('只有管理员可以 @全体成员')
    checkMaySpeak(community, chat, from)
    // Looks in this chat only, so a quote can't reach into another one. A missing id becomes NaN,
    // which equals nothing, and the message simply goes out without a quote.
    const find = (id?: string) => chat.messages.find(message => message.id === Number(id))
    const recalled = find(edit_recall_id)
    // Only the sender's own message is marked as rewritten; another person's id is ignored without
    // stopping the send.
    if (recalled?.from === from) recalled.rewritten = true
    community.say(chat, from, content, { quote: find(quote_id) })
    return ok(null, '发送成功')
  }

  function takeBack(...call: Parameters<typeof recall>) {
    recall(...call)
    return ok(null, '已撤回')
  }

  return {
    ...packets(world),

    chat_list(fields, { account }) {
      const { room, people } = visit(world, account)
      const marks = room.marksOf(account)
      // Must precede the count below, so that the reply which marks mentions as read already
      // reports none. An empty room gives 0.
      if (fields.mark_mention_read) marks.mentionsRead = room.messages.at(-1)?.id ?? 0
      // With mentionsRead at 40 and mentions in messages 38, 45 and 52, the count is 2 and the
      // reported id 52, the latest.
      const calls = room.messages.filter(message => message.id > marks.mentionsRead && mentions(message, account))
      return ok({
        ...windowOf(room, account, fields),
        mention_unread_count: calls.length,
        mention_chat_id: calls.at(-1)?.id ?? 0,
        online_count: people.filter(person => communityOf(world).isOnline(person)).length,
      })
    },

    direct_list(fields, { account }) {
      const community = visit(world, account)
      const peer = community.person(fields.uid)
      // chat_role is the peer's role in the public room, not in this conversation.
      return ok({
        ...windowOf(community.direct(account, peer), account, fields),
        peer: { ...personRecord(peer), online: community.isOnline(peer), chat_role: community.room.roleOf(peer) },
      })
    },

    group_detail(fields, { account }) {
      const group = visit(world, account).groupOf(account, fields.group_id)
      return ok({
        ...windowOf(group, account, fields),
        group: groupRecord(group, account),
        members: [...group.roles.keys()].map(member => memberRecord(group, member)),
      })
    },

    chat_send: (fields, { account }) => send(communityOf(world).room, account, fields),
    direct_send: (fields, { account }) => send(directOf(account, fields.uid), account, fields),
    group_send: (fields, { account }) => send(communityOf(world).groupOf(account, fields.group_id), account, fields),

    async chat_upload({ mode, image_url }, { account, file }) {
      const community = communityOf(world)
      // This mode only stores a picture and returns its address. Nothing is said in the room, so
      // the check on speaking comes after it.
      if (mode === 'emoji') return ok({ emoji: { type: 'image' as const, url: await keepPicture(world, file) } })
      // Comes before keepPicture, so that a file isn't stored for somebody who may not speak.
      checkMaySpeak(community, community.room, account)
      const sticker = mode === 'send_saved'
      const image = sticker ? pathOf(image_url ?? '', world.origin) : await keepPicture(world, file)
      // A saved sticker arrives as an address from the caller and must begin with one of these
      // paths. A picture just uploaded lies under /files/ and passes anyway.
      if (!/^\/(files\/|static\/|random_image\.php)/.test(image)) refuse('表情不存在')
      community.say(community.room, account, '', { image, sticker })
      return ok({}, '发送成功')
    },

    chat_reaction({ id, emoji }, { account }) {
      // The request names no chat, so the search covers the chats that admit the caller. It takes
      // the first match and therefore needs message ids that are unique across chats.
      const message =
        communityOf(world)
          .chats.filter(chat => chat.admits(account))
          .flatMap(chat => chat.messages)
          .find(message => message.id === Number(id) && !message.recalledBy) ?? refuse('消息不存在或已撤回')
      if (!/^[a-z]+$/.test(emoji ?? '')) refuse('表情不存在')
      message.reactions ??= new Map()
      const who = message.reactions.get(emoji) ?? new Set()
      // A toggle: delete returns true if the reaction was there and has now been withdrawn,
      // otherwise it is added. Sending the same emoji twice leaves things as they were.
      if (!who.delete(account)) who.add(account)
      message.reactions.set(emoji, who)
      return ok(null)
    },

    chat_manage_action(fields, { account }) {
      const { room, person } = communityOf(world)
      if (!room.roleOf(account)) refuse('没有聊天室管理权限')
      // Recalls are handled before a target is looked up, since they name messages rather than a
      // member.
      if (fields.action === 'recall' || fields.action === 'recall_batch') return takeBack(room, account, fields)
      if (fields.action === 'clear') {
        if (room.roleOf(account) < 2) refuse('仅超级管理员可清空聊天记录')
        room.messages = []
        return ok(null, '聊天记录已清空')
      }
      const target = person(fields.uid)
      if (!isOver(room, account, target)) refuse('无权管理该成员')
      if (fields.action === 'unmute') {
        room.muted.delete(target)
        return ok(null, '已解除禁言')
      }
      const minutes = Number(fields.minutes)
      // Written as a negation so that NaN is refused too. Unknown actions also end here.
      if (fields.action !== 'mute' || !(minutes >= 1)) refuse('请输入有效分钟数')
      // The end is in milliseconds: 10 minutes gives now + 600,000. A new mute replaces the
      // earlier end, so it can shorten it as well.
      room.muted.set(target, Date.now() + minutes * 60_000)
      return ok(null, `已禁言 ${minutes} 分钟`)
    },
    direct_recall: (fields, { account }) => takeBack(directOf(account, fields.uid), account, fields),
    group_recall: (fields, { account }) =>
      takeBack(communityOf(world).groupOf(account, fields.group_id), account, fields),

    chat_manage_permission(_, { account }) {
      const role = communityOf(world).room.roleOf(account)
      return ok({ can_manage: role > 0, role })
    },

    chat_mention_members(_, { account }) {
      const { room, regulars } = communityOf(world)
      // Regulars and accounts are listed whether online or not, without the caller.
      return ok({
        members: [...regulars, ...world.accounts]
          .filter(person => person !== account)
          .map(person => memberRecord(room, person)),
        role: room.roleOf(account),
      })
    },
  }
}
