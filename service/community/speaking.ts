import { refuse } from '../handlers'
import type { Chat, Community, Person } from './model'

/** The room's mutes and speak intervals. */
export function checkMaySpeak({ room }: Community, chat: Chat, person: Person) {
  if (chat !== room) return
  const now = Date.now()
  const muted = (room.muted.get(person) ?? 0) - now
  if (muted > 0) refuse(`你已被禁言，${Math.ceil(muted / 60_000)} 分钟后解除`)
  const isMember = room.roleOf(person) === 0
  if (isMember && room.control.all_mute_until * 1000 > now) refuse('全体禁言中，仅管理员可发言')
  const interval = Math.max(room.intervals.get(person) ?? 0, isMember ? room.control.interval_seconds : 0)
  const last = room.messages.filter(({ from }) => from === person).at(-1)
  const wait = Math.ceil(interval - (now - (last?.time ?? 0)) / 1000)
  if (wait > 0) refuse(`发言太快了，请 ${wait} 秒后再试`)
}

/** In the room an administrator is over those of a lower role; in a group the owner is over all. */
export const isOver = (chat: Chat, one: Person, other: Person) =>
  chat.kind === 'public' ? chat.roleOf(one) > chat.roleOf(other) : chat.roleOf(one) === 2

/** All of them or none. */
export function recall(chat: Chat, by: Person, { id, ids }: { id?: string; ids?: string }) {
  const messages = (ids || id || '')
    .split(',')
    .map(
      wanted =>
        chat.messages.find(message => message.id === Number(wanted) && !message.recalledBy && !message.system) ??
        refuse('消息不存在或已撤回'),
    )
  if (messages.some(({ from }) => from !== by && !isOver(chat, by, from))) refuse('无权撤回该消息')
  if (messages.some(({ packet }) => packet)) refuse('红包消息不能撤回')
  for (const message of messages) message.recalledBy = by
}
