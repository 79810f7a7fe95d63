import type { Operation } from '../operations'
import { choiceReader, listReader, readFields, readNumber, readTruth, recordReader } from '../read'

/** The fields of a person in every community list. */
export const PERSON = { uid: 0, user: '', avatar: '', qq: '' }

/** In the room the two flags count; in a group `role`: 2 its owner, 1 an administrator. */
export const readMember = recordReader({ ...PERSON, display_uid: '', admin: false, super_admin: false, role: 0 })
export type ChatMember = ReturnType<typeof readMember>

/** `published_at` is empty or "0" for a draft. */
export const readChatNotice = recordReader({ id: 0, title: '', content: '', published_at: '', updated_at: '' })
export type ChatNotice = ReturnType<typeof readChatNotice>

/** 0 not searchable, 1 by its number, 2 by number or name. */
export type GroupSearchMode = 0 | 1 | 2

export const readGroup = recordReader({
  id: 0,
  name: '',
  is_owner: false,
  recommend_enabled: 0,
  search_mode: choiceReader<GroupSearchMode>(2, 0, 1),
  notices: listReader(readChatNotice),
})
export type GroupRecord = ReturnType<typeof readGroup>

export const readGroupSummary = recordReader({ id: 0, name: '', member_count: 0 })
export type GroupSummary = ReturnType<typeof readGroupSummary>

export const readFollowState = recordReader({ is_following: false, is_friend: false })
export type FollowState = ReturnType<typeof readFollowState>

/** A member's profile, as the viewer sees it. */
export const readProfile = recordReader({
  ...PERSON,
  display_uid: '',
  is_lianghao: false,
  avatar_frame_src: '',
  sex: 0,
  age: 0,
  ip_location: '',
  signature: '',
  power: '',
  power_level: 0,
  chat_role: 0,
  chat_role_name: '',
  member_since: '',
  member_days: 0,
  message_count: 0,
  following_count: 0,
  follower_count: 0,
  like_count: 0,
  favorite_count: 0,
  cover_url: '',
  cover_enabled: true,
  is_following: false,
  is_friend: false,
  /** Undefined when the service doesn't say. */
  is_self: (value: unknown) => (value === undefined || value === null ? undefined : readTruth(value)),
})
export type CommunityProfile = ReturnType<typeof readProfile>

export const readFriend = recordReader({ ...PERSON, online: false })
export type FriendUser = ReturnType<typeof readFriend>
export type FriendSort = 'recent' | 'online' | 'name'

const readKnownPresence = recordReader({
  mood: '开心',
  status: choiceReader('online', 'busy', 'hidden'),
  status_text: '',
  recommend_enabled: (value: unknown): number => (readNumber(value) === 1 ? 1 : 0),
})
export type PresenceState = ReturnType<typeof readKnownPresence>

/** Keeps unknown fields, so that the next save sends them back. */
export const readPresence = (value: unknown): PresenceState => ({ ...readFields(value), ...readKnownPresence(value) })

export interface CommunityOperations {
  chat_site: Operation<{ uid: number }, CommunityProfile>
  /** Toggles following. */
  chat_follow: Operation<{ uid: number }, FollowState>
  chat_user_search: Operation<{ keyword: string }, { list: (ChatMember & FollowState)[] }>
  chat_friend_list: Operation<
    { sort: FriendSort },
    {
      list: FriendUser[]
      recommend_list?: FriendUser[]
      recommend?: FriendUser
      group_create_allowed?: number
      group_create_entry_visible?: number
    }
  >
  /** Without fields it reads the presence, with them it saves it. */
  chat_presence: Operation<Partial<PresenceState>, PresenceState>

  group_list: Operation<object, { list: GroupSummary[] }>
  group_recommend_list: Operation<object, { list: GroupSummary[] }>
  /** Succeeds for a member too. */
  group_join: Operation<{ group_id: number | string }>
}
