/*
 * Holds what is typed for a red packet, and turns it into a preview, hints, a check and the fields
 * to send. `isForOne` and `isPerShare` decide how amount and count are understood, and the other
 * functions build on them so that preview, check and request agree. `problemOf` should come before
 * `fieldsOf`, which sends the values unchecked.
 */
import type { ChatKind, RedPacketFields } from '@/api/community/chat'
import type { ChatMember } from '@/api/community/community'
import { typedFen, writeYuan, type BalanceType } from '@/api/money'

export const DEFAULT_BLESSING = '恭喜发财，大吉大利'

export type Receiver = Pick<ChatMember, 'uid' | 'user' | 'avatar' | 'qq' | 'display_uid'>

export interface PacketForm {
  sessionType: ChatKind
  peerUid: number
  groupId: number
  packetType: 'lucky' | 'normal'
  exclusive: boolean
  targetUser?: Receiver
  balanceType: BalanceType
  amount: string
  totalCount: string
  blessing: string
}

/**
 * A direct packet starts as exclusive, so `problemOf` refuses it until `targetUser` has been set
 * as well.
 */
export function newPacketForm(sessionType: ChatKind, peerUid = 0, groupId = 0): PacketForm {
  const isDirect = sessionType === 'direct'
  return {
    sessionType,
    peerUid,
    groupId,
    packetType: isDirect ? 'normal' : 'lucky',
    exclusive: isDirect,
    balanceType: 'rmb',
    amount: '',
    totalCount: '1',
    blessing: DEFAULT_BLESSING,
  }
}

export const isForOne = ({ exclusive, sessionType }: PacketForm) => exclusive || sessionType === 'direct'

/** The amount is that of each share, not of the whole packet. */
export const isPerShare = (form: PacketForm) => !isForOne(form) && form.packetType === 'normal'

/**
 * A packet for one counts as 1 whatever was typed, and so does an empty field. "2.7" becomes 2,
 * and text that is no number becomes NaN, which `problemOf` refuses.
 */
const countOf = (form: PacketForm) => (isForOne(form) || !form.totalCount ? 1 : Math.trunc(Number(form.totalCount)))

/**
 * For shares of 2.50 yuan and a count of 4 this is 250 fen × 4, so 10 yuan. An unreadable amount
 * counts as 0, and a count below 1 leaves the amount unmultiplied.
 */
export const previewAmount = (form: PacketForm) =>
  writeYuan((typedFen(form.amount) ?? 0) * (isPerShare(form) && countOf(form) > 0 ? countOf(form) : 1))

export function hintText({ exclusive, targetUser, sessionType, packetType }: PacketForm) {
  if (exclusive) return targetUser ? `专属红包仅 ${targetUser.user} 可领取` : '请先选择专属领取人'
  if (sessionType === 'direct') return '私聊红包固定为普通红包，只有对方可领取'
  return packetType === 'lucky'
    ? '填写总金额，每个人领取金额随机，最低每人0.01元'
    : '填写单个红包金额，实际扣款=单个金额×红包个数'
}

/** The first thing that is wrong; empty when it can be sent. */
export function problemOf(form: PacketForm) {
  // At most two decimals pass, since one fen is the smallest unit. A failed match gives false and
  // "0" gives 0, so one check below refuses both.
  const fen = /^\d+(\.\d{1,2})?$/.test(form.amount.trim()) && typedFen(form.amount)
  const count = countOf(form)
  if (!fen) return '请输入正确金额'
  // Written as a negation so that NaN is refused too; `count < 1 || count > 100` would let it
  // through.
  if (!(count >= 1 && count <= 100)) return '红包个数需为1-100'
  // Each packet needs at least one fen: 0.05 yuan for 10 packets is 5 < 10 and is refused. With a
  // price per share this can't happen.
  if (!isPerShare(form) && fen < count) return '总金额不足以分配给每个红包'
  if (form.exclusive && !form.targetUser) return '请选择专属领取人'
  if (form.sessionType === 'group' && !form.groupId) return '群聊信息无效'
  return form.sessionType === 'direct' && !form.peerUid ? '私聊用户无效' : ''
}

/**
 * A packet for one goes out as normal with a count of 1 and the amount as total, even if
 * `packetType` still says lucky. Ids that don't apply to the chat are left undefined.
 */
export const fieldsOf = (form: PacketForm): RedPacketFields => ({
  chat_type: form.sessionType,
  packet_type: isForOne(form) ? 'normal' : form.packetType,
  balance_type: form.balanceType,
  amount: form.amount.trim(),
  amount_mode: isPerShare(form) ? 'single' : 'total',
  total_count: countOf(form),
  blessing: form.blessing || DEFAULT_BLESSING,
  target_uid: form.exclusive ? form.targetUser?.uid : undefined,
  chat_id: form.sessionType === 'group' ? form.groupId : undefined,
  receiver_uid: form.sessionType === 'direct' ? form.peerUid : undefined,
})
