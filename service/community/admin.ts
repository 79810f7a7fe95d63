/*
 * Handles the managing of notices, members and speaking limits in the public room and in groups,
 * and also finds and creates groups. A handler fetches the community, checks the caller's role in
 * the chat, then validates the fields, and changes state last. The code relies on refuse not
 * returning: the lines after it assume that the check has passed. Role 2 is the highest, 1 a room
 * administrator and 0 an ordinary person. The room and the groups share one notice routine, to
 * which their handlers pass on the actions they don't treat themselves.
 */
import { GROUP_SIZE, type ChatAdminOperations } from '../../src/api/community/chat-admin'
import { readGroup } from '../../src/api/community/community'
import { writeServiceTime } from '../../src/api/time'
import { ok, refuse, type Area } from '../handlers'
import { communityOf } from './index'
import type { Chat, Community, Person } from './model'
import { groupSummary, memberRecord, summaryOf } from './records'
import { isOver } from './speaking'

const MOST_NOTICES = 20
const MOST_LISTED = 200

/**
 * A missing or unreadable number becomes NaN, fails both comparisons and is refused like one out
 * of range. Zero and the upper limit itself are accepted.
 */
const upTo = (text: string | undefined, most: number) =>
  Number(text) >= 0 && Number(text) <= most ? Number(text) : refuse('请输入有效设置')

function changeNotice(
  community: Community,
  chat: Chat,
  by: Person,
  { action, id, title = '', content = '' }: Record<string, string | undefined>,
) {
  const now = writeServiceTime()
  // A function rather than a value, so that the lookup, and its refusal, happens only where a
  // notice must exist already. Saving a new one would otherwise be refused.
  const known = () => chat.notices.find(notice => notice.id === Number(id)) ?? refuse('公告不存在')
  if (action === 'notice_save') {
    if (!title || !content || title.length > 60 || content.length > 1000) refuse('请填写标题和正文')
    // An id that is missing or 0 means a new notice. Only new ones count against the limit, so
    // with 20 notices an edit still works. Editing leaves published_at alone: a draft stays a
    // draft, a published notice stays published.
    if (Number(id)) Object.assign(known(), { title, content, updated_at: now })
    else if (chat.notices.length >= MOST_NOTICES) refuse(`最多保留 ${MOST_NOTICES} 条公告`)
    else chat.notices.unshift({ id: community.nextId(), title, content, published_at: '', updated_at: now })
    return ok(null, '公告已保存')
  }
  if (action === 'notice_publish') {
    // An empty published_at marks a draft. Setting it here makes a second publish fail, so the
    // notice goes into the chat as a message only once.
    const notice = known()
    if (notice.published_at) refuse('公告已经发布')
    notice.published_at = now
    community.say(chat, by, notice.content, { notice: notice.title })
    return ok(null, '公告已发布')
  }
  // Must come before the splice, which would delete for any action left over. As known() refuses
  // an absent notice, indexOf can't give -1 and cut off the last one.
  if (action !== 'notice_delete') refuse('未知操作')
  chat.notices.splice(chat.notices.indexOf(known()), 1)
  return ok(null, '公告已删除')
}

export const chatAdmin: Area<ChatAdminOperations> = world => ({
  chat_info(_, { account }) {
    const { room, people } = communityOf(world)
    const role = room.roleOf(account)
    // Drafts are shown to managers only. The member list is sorted on the fresh array from map,
    // highest role first, with people of equal role staying in their order.
    return ok({
      name: '在线聊天室',
      member_count: people.length,
      members: people.map(person => memberRecord(room, person)).sort((one, other) => other.role - one.role),
      can_manage: role > 0,
      is_super_admin: role === 2,
      global_control: room.control,
      notices: room.notices.filter(notice => role > 0 || notice.published_at),
    })
  },

  chat_info_action(fields, { account }) {
    const community = communityOf(world)
    const { room } = community
    if (!room.roleOf(account)) refuse('没有聊天室管理权限')
    // Notice actions branch off here, open to role 1 as well; what follows needs role 2. A missing
    // action also goes this way and is refused there as unknown.
    if (!fields.action?.startsWith('set_')) return changeNotice(community, room, account, fields)
    if (room.roleOf(account) < 2) refuse('仅超级管理员可操作')
    if (fields.action === 'set_global_control') {
      // Both numbers are checked before Object.assign runs, so a bad one leaves the settings as
      // they were. The end of the mute is in whole seconds: 10 minutes gives now + 600, while 0
      // stays 0 and lifts it.
      const minutes = upTo(fields.mute_minutes, 43_200)
      Object.assign(room.control, {
        interval_seconds: upTo(fields.interval_seconds, 3600),
        all_mute_until: minutes && Math.floor(Date.now() / 1000 + minutes * 60),
      })
      return ok(null, '设置成功')
    }
    const member = community.person(fields.uid)
    if (!isOver(room, account, member)) refuse('无权管理该成员')
    if (fields.action === 'set_speak_interval') {
      room.intervals.set(member, upTo(fields.interval_seconds, 3600))
      return ok(null, '设置成功')
    }
    room.add(member, Number(fields.grant === '1'))
    return ok(null, fields.grant === '1' ? '已设为聊天室管理员' : '已取消聊天室管理员')
  },

  chat_manage_list({ keyword = '' }, { account }) {
    const { room } = communityOf(world)
    if (!room.roleOf(account)) refuse('没有聊天室管理权限')
    const words = keyword.trim().toLowerCase()
    // The filter copies the array, so reverse gives newest first without disturbing the room.
    // Mutes are stored in milliseconds and rounded up to seconds, so 5200 becomes 6 and the shown
    // end is never too early.
    const messages = room.messages
      .filter(({ system, recalledBy }) => !system && !recalledBy)
      .reverse()
      .map(message => ({
        id: message.id,
        uid: message.from.uid,
        user: message.from.name,
        date: writeServiceTime(message.time),
        content: message.image ? `[img]${message.image}` : summaryOf(message),
        mute_until: Math.ceil((room.muted.get(message.from) ?? 0) / 1000),
        manageable: isOver(room, account, message.from),
      }))
      .filter(({ uid, user, content }) => `${user}\n${uid}\n${content}`.toLowerCase().includes(words))
    // Cut after the search, so the limit counts matches and older messages can still be found.
    return ok({ messages: messages.slice(0, MOST_LISTED), is_super_admin: room.roleOf(account) === 2 })
  },

  group_manage(fields, { account }) {
    const community = communityOf(world)
    const group = community.groupOf(account, fields.group_id)
    if (group.roleOf(account) !== 2) refuse('仅团长可管理群聊')
    if (fields.action === 'recommend') {
      group.recommend_enabled = Number(fields.recommend_enabled === '1')
      return ok(null, '设置已保存')
    }
    if (fields.action === 'search_mode') {
      group.search_mode = readGroup(fields).search_mode
      return ok(null, '搜索方式已更新')
    }
    // Other actions are tried as notice actions, and changeNotice refuses those it doesn't know.
    if (fields.action !== 'remove_member') return changeNotice(community, group, account, fields)
    const member = community.person(fields.uid)
    if (member === account) refuse('不能移除团长')
    // Map.delete tells whether the person was there, so this line both checks membership and ends
    // it.
    if (!group.roles.delete(member)) refuse('该用户不在群聊中')
    community.say(group, account, `${member.name} 已被移出群聊`, { system: true })
    return ok(null, '已移除成员')
  },

  group_search({ keyword = '' }, { account }) {
    // Mode 0 keeps a group out of the results, 1 finds it by its exact id, and 2 also by a part of
    // its name in either case.
    const found = communityOf(world).groups.filter(
      ({ id, name, search_mode }) =>
        (search_mode > 0 && String(id) === keyword) ||
        (search_mode === 2 && name.toLowerCase().includes(keyword.toLowerCase())),
    )
    return ok({ list: found.map(group => ({ ...groupSummary(group), joined: group.admits(account) })) })
  },

  group_create({ name = '', member_ids = '', search_mode }, { account }) {
    const community = communityOf(world)
    if (!account.power) refuse('当前不允许创建群聊')
    if (!name.trim() || name.length > 40) refuse('请输入 40 字以内的群名称')
    // The Set keeps a repeated id from taking two seats. person is passed on without its object,
    // so it must not depend on `this`.
    const members = [...new Set(member_ids.split(','))].map(community.person)
    // Equality is refused too, because the creator needs a seat besides the invited members.
    if (members.length >= GROUP_SIZE) refuse(`单个群最多${GROUP_SIZE}人`)
    // Following must go both ways. This is the last check before createGroup, so none of these
    // refusals leaves a half-made group behind.
    if (!members.every(member => community.follows(account, member) && community.follows(member, account)))
      refuse('只能邀请互相关注的好友')
    const group = community.createGroup(account, name)
    group.search_mode = readGroup({ search_mode }).search_mode
    for (const member of members) group.add(member)
    community.say(group, account, `${account.name} 创建了群聊`, { system: true })
    return ok({ group_id: group.id }, '创建成功')
  },
})
