/*
 * Answers requests about other people and about one's own presence: profiles, following, search
 * and the friend list. It keeps no state itself; follows, presence and profile live in the
 * community's standing of each person, which is created on first use. Relations are worked out
 * anew for whoever asks, and two people are friends once each follows the other. Plain identity
 * fields come from the shared record builders, to which the handlers add what depends on the
 * viewer.
 */
import { readPresence, readProfile, type CommunityOperations } from '../../src/api/community/community'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { ok, refuse, type Area } from '../handlers'
import { wornFrame } from '../profile/frames'
import type { World } from '../world'
import { wornNumber } from '../shop/number-book'
import { communityOf } from './index'
import type { Community, Person } from './model'
import { memberRecord, personRecord } from './records'

/**
 * Indexed by a person's `power`, so the order matters.
 */
const LEVEL_NAMES = ['普通用户', '白银会员', '黄金会员', '钻石会员', '星耀会员', '荣耀会员']
/**
 * Indexed by the role in the room, 0 to 2; roles in groups don't count here.
 */
const ROLE_NAMES = ['聊天室成员', '管理员', '超级管理员']

const followState = ({ follows }: Community, viewer: Person, person: Person) => ({
  is_following: follows(viewer, person),
  is_friend: follows(viewer, person) && follows(person, viewer),
})

function profileOf(world: World, person: Person, viewer: Person) {
  const community = communityOf(world)
  const { follows, profile } = community.standing(person)
  const role = community.room.roleOf(person)
  const number = wornNumber(world, person)
  // The first day counts as day 1, so 10 member days put `member_since` 9 days back.
  const days = profile.member_days ?? 1
  // The stored profile is spread last and overrides any computed field of the same name. An empty
  // worn number falls back to the uid.
  return readProfile({
    ...personRecord(person),
    ...followState(community, viewer, person),
    display_uid: number || person.uid,
    is_lianghao: number !== '',
    is_self: person === viewer,
    avatar_frame_src: wornFrame(world, person).current_src,
    signature: person.gxqm,
    power: LEVEL_NAMES[person.power],
    power_level: person.power,
    chat_role: role,
    chat_role_name: ROLE_NAMES[role],
    member_days: days,
    member_since: writeServiceTime(Date.now() - (days - 1) * DAY_MS),
    message_count: community.chats
      .flatMap(chat => chat.messages)
      .filter(({ from, system }) => from === person && !system).length,
    following_count: follows.size,
    follower_count: community.people.filter(other => community.follows(other, person)).length,
    ...profile,
  })
}

export const people: Area<Pick<CommunityOperations, `chat_${string}` & keyof CommunityOperations>> = world => ({
  chat_site: ({ uid }, { account }) => ok(profileOf(world, communityOf(world).person(uid), account)),

  chat_follow({ uid }, { account }) {
    const community = communityOf(world)
    const person = community.person(uid)
    if (person === account) refuse('不能关注自己')
    // `delete` tells whether the follow existed, which makes this a toggle. Only a new follow goes
    // through `follow`, which also notifies the other person; stopping is silent.
    const stopped = community.standing(account).follows.delete(person)
    if (!stopped) community.follow(account, person)
    return ok(followState(community, account, person), stopped ? '已取消关注' : '关注成功')
  },

  chat_user_search({ keyword = '' }, { account }) {
    const { people, room } = communityOf(world)
    // Names match in part and in any case, uids only in full. An empty keyword is part of every
    // name and so finds everybody else.
    const found = people.filter(
      person =>
        person !== account &&
        (person.name.toLowerCase().includes(keyword.toLowerCase()) || String(person.uid) === keyword),
    )
    return ok({
      list: found.map(person => ({
        ...memberRecord(room, person),
        ...followState(communityOf(world), account, person),
      })),
    })
  },

  chat_friend_list({ sort }, { account }) {
    const community = communityOf(world)
    const record = (person: Person) => ({ ...personRecord(person), online: community.isOnline(person) })
    // `direct` opens the chat if there is none, so a friend without messages counts as 0 and sorts
    // to the end.
    const lastWord = (person: Person) => community.direct(account, person).messages.at(-1)?.id ?? 0
    const friends = community.people
      .filter(person => followState(community, account, person).is_friend)
      .sort((one, other) => {
        if (sort === 'name') return one.name.localeCompare(other.name, 'zh')
        // Subtracting one from the other as numbers puts those online first; any other sort goes
        // by the latest message id, which rises with time.
        return sort === 'online'
          ? Number(community.isOnline(other)) - Number(community.isOnline(one))
          : lastWord(other) - lastWord(one)
      })
    // A hidden person isn't online for `isOnline` and so is never recommended.
    const strangers = community.people.filter(
      person =>
        person !== account &&
        !community.follows(account, person) &&
        community.isOnline(person) &&
        community.standing(person).presence.recommend_enabled,
    )
    return ok({
      list: friends.map(record),
      recommend_list: strangers.slice(0, 2).map(record),
      group_create_allowed: Number(account.power > 0),
      group_create_entry_visible: 1,
    })
  },

  chat_presence({ mood, status, status_text = '', recommend_enabled }, { account }) {
    const standing = communityOf(world).standing(account)
    if (status_text.length > 80) refuse('状态文案不能超过 80 字')
    // Without a status nothing is stored and the current presence comes back, so the same call
    // serves for reading. With one, the whole presence is replaced.
    if (status) standing.presence = readPresence({ mood, status, status_text, recommend_enabled })
    return ok(standing.presence)
  },
})
