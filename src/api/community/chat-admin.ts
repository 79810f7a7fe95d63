import { readChatNotice, readMember, type GroupSearchMode } from './community'
import type { Operation } from '../operations'
import { listReader, readFlag, recordReader } from '../read'

/** Limits for all room members except administrators; `all_mute_until` is in Unix seconds. */
const readGlobalControl = recordReader({ interval_seconds: 0, all_mute_until: 0 })
export type GlobalControl = ReturnType<typeof readGlobalControl>

/** `members` may be fewer than `member_count`. */
export const readRoomInfo = recordReader({
  name: '',
  members: listReader(readMember),
  member_count: 0,
  notices: listReader(readChatNotice),
  can_manage: false,
  is_super_admin: false,
  global_control: readGlobalControl,
})
export type ChatRoomInfo = ReturnType<typeof readRoomInfo>

/** `mute_until` is when its sender's mute ends, in Unix seconds. */
export const readManagedMessage = recordReader({
  id: 0,
  uid: 0,
  user: '用户',
  date: '',
  content: '',
  mute_until: 0,
  manageable: false,
})
export type ManagedMessage = ReturnType<typeof readManagedMessage>
export const readManagedMessages = recordReader({ messages: listReader(readManagedMessage), is_super_admin: false })

export const readFoundGroup = recordReader({ id: 0, name: '', member_count: 0, joined: readFlag })
export type GroupSearchItem = ReturnType<typeof readFoundGroup>

/** Includes the creator. */
export const GROUP_SIZE = 50

/** Saving with the `id` 0 makes a new announcement. */
export interface NoticeChange {
  action: 'notice_save' | 'notice_publish' | 'notice_delete'
  id: number
  title?: string
  content?: string
}
export interface RoomChange {
  action: 'set_admin' | 'set_speak_interval' | 'set_global_control'
  uid?: number
  grant?: number
  interval_seconds?: number
  mute_minutes?: number
}
export interface GroupChange {
  action: 'recommend' | 'search_mode' | 'remove_member'
  uid?: number
  recommend_enabled?: number
  search_mode?: GroupSearchMode
}

/** Either kind of change, with the fields of both. */
type Either<One extends { action: string }, Other extends { action: string }> = Partial<
  Omit<One, 'action'> & Omit<Other, 'action'>
> & { action: One['action'] | Other['action'] }

export interface ChatAdminOperations {
  chat_info: Operation<object, ChatRoomInfo>
  chat_info_action: Operation<Either<RoomChange, NoticeChange>>
  chat_manage_list: Operation<{ keyword: string }, ReturnType<typeof readManagedMessages>>

  group_manage: Operation<Either<GroupChange, NoticeChange> & { group_id: number }>
  group_search: Operation<{ keyword: string }, { list: GroupSearchItem[] }>
  /** `member_ids` are joined by commas. */
  group_create: Operation<{ name: string; member_ids: string; search_mode: GroupSearchMode }, { group_id: number }>
}
