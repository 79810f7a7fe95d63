import { PERSON, readGroup, readMember, type ChatMember } from './community'
import type { BalanceType } from '../money'
import type { Operation } from '../operations'
import { isRecord, listReader, readNumber, recordReader } from '../read'

export type ChatKind = 'public' | 'direct' | 'group'

const optional =
  <Value>(read: (value: unknown) => Value) =>
  (value: unknown) =>
    isRecord(value) ? read(value) : undefined

const readRedPacket = recordReader({
  packet_no: '',
  packet_type: '',
  is_exclusive: false,
  exclusive_matched: false,
  target_user: '',
  claimed: false,
  expired: false,
  remain_count: 0,
  total_count: 0,
  blessing: '',
  status_text: '',
})
export type RedPacket = ReturnType<typeof readRedPacket>

export const readMessage = recordReader({
  ...PERSON,
  id: 0,
  date: '',
  mine: false,
  content: '',
  /** In the room: 1 an administrator, 2 a super administrator. */
  role: 0,
  is_read: (value: unknown) => readNumber(value, 1) !== 0,
  /** A system line, such as a recall notice; its sender may be able to edit the recalled text again. */
  system: false,
  can_edit: false,
  edit_content: '',
  /** "notice", "red_packet", or anything else for an ordinary one. */
  message_type: '',
  notice: optional(recordReader({ title: '', content: '' })),
  quote: optional(recordReader({ id: 0, user: '', content: '' })),
  /** The type "emoji" makes the picture a sticker. */
  image: '',
  image_type: '',
  reactions: listReader(recordReader({ emoji: '', count: 0, mine: false })),
  red_packet: optional(readRedPacket),
})
export type ChatMessage = ReturnType<typeof readMessage>

/** A message window's fields, other than its messages. */
export const readWindowState = recordReader({
  unread_count: 0,
  has_newer: false,
  window_start_id: 0,
  online_count: 0,
  mention_unread_count: 0,
  mention_chat_id: 0,
  peer: recordReader({ ...PERSON, online: false, chat_role: 0 }),
  group: readGroup,
  members: listReader(readMember),
})
export type WindowState = ReturnType<typeof readWindowState>

/** As sent: `is_read` is 0 or 1, and fields that don't apply are left out. */
export type SentMessage = Partial<Omit<ChatMessage, 'is_read'>> & { is_read: number }
export type ChatWindow = Partial<WindowState> & { messages: SentMessage[] }

/** One of the three chooses the window; `read_until_id` instead marks messages read. */
export interface WindowFields {
  mark_read?: 0
  latest_window?: 1
  initial_position?: 1
  window_start_id?: number
  read_until_id?: number
}

interface TextFields {
  content: string
  quote_id: number
  edit_recall_id: number
}
/** One message, or several joined by commas. */
interface RecallFields {
  id?: number
  ids?: string
}

export interface Sticker {
  type: 'image'
  url: string
}

export interface RedPacketFields {
  chat_type: ChatKind
  packet_type: 'normal' | 'lucky'
  balance_type: BalanceType
  amount: string
  /** Whether the amount is the packet's total or per share. */
  amount_mode: 'total' | 'single'
  total_count: number
  blessing: string
  target_uid?: number
  chat_id?: number
  receiver_uid?: number
}

export interface ChatOperations {
  /** The public room. */
  chat_list: Operation<WindowFields & { keyword?: string; mark_mention_read?: 1; _t?: number }, ChatWindow>
  direct_list: Operation<WindowFields & { uid: number }, ChatWindow>
  group_detail: Operation<WindowFields & { group_id: number }, ChatWindow>

  chat_send: Operation<TextFields>
  direct_send: Operation<TextFields & { uid: number }>
  group_send: Operation<TextFields & { group_id: number }>
  /** Posts a photo to the room. Mode "emoji" saves a new sticker without posting it; "send_saved" posts a saved one. */
  chat_upload: Operation<{ mode?: 'emoji' | 'send_saved'; image_url?: string }, { emoji?: Sticker }>
  chat_reaction: Operation<{ id: number; emoji: string }>

  chat_manage_action: Operation<
    RecallFields & {
      action: 'recall' | 'recall_batch' | 'mute' | 'unmute' | 'clear'
      uid?: number
      minutes?: number
      reason?: string
    }
  >
  direct_recall: Operation<RecallFields & { uid: number }>
  group_recall: Operation<RecallFields & { group_id: number }>
  chat_manage_permission: Operation<object, { can_manage: boolean; role: number }>
  chat_mention_members: Operation<object, { members: ChatMember[]; role: number }>

  chat_red_packet_send: Operation<RedPacketFields>
  chat_red_packet_claim: Operation<{ packet_no: string }, { amount: string }>
}
