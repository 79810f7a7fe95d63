/*
 * Sends red packets and pays them out. Sending settles the chat, checks the right to speak, takes
 * the whole total from the sender and posts a message that carries the shares. Claiming finds that
 * message again by its packet number, moves one share to the claimer and credits it. The packet
 * has no store of its own, so the chat's message list is the only place that holds the money still
 * unclaimed.
 */
import type { ChatOperations } from '../../src/api/community/chat'
import { typedFen, writeYuan, type Fen } from '../../src/api/money'
import { ok, refuse, type Area } from '../handlers'
import { earn, pay } from '../wallet/books'
import { communityOf } from './index'
import { isExpired } from './records'
import { checkMaySpeak } from './speaking'

/** Shares of at least one fen that add up to the total. */
export function splitAtRandom(total: Fen, count: number, next = Math.random): Fen[] {
  // One fen per share is set aside first, and the cuts divide only the rest. With 10 fen for 3
  // people the cuts fall in 0 to 7; cuts 2 and 5 give 3, 4 and 3. The total must be at least the
  // count.
  const cuts = Array.from({ length: count - 1 }, () => Math.floor(next() * (total - count + 1))).sort(
    (one, other) => one - other,
  )
  return [...cuts, total - count].map((cut, place) => cut - (cuts[place - 1] ?? 0) + 1)
}

export const packets: Area<Pick<ChatOperations, 'chat_red_packet_send' | 'chat_red_packet_claim'>> = world => ({
  chat_red_packet_send(
    {
      chat_type,
      chat_id,
      receiver_uid,
      target_uid,
      packet_type,
      balance_type,
      amount,
      amount_mode,
      total_count,
      blessing,
    },
    { account },
  ) {
    const community = communityOf(world)
    const receiver = chat_type === 'direct' ? community.person(receiver_uid) : undefined
    const chat = receiver
      ? community.direct(account, receiver)
      : chat_type === 'group'
        ? community.groupOf(account, chat_id)
        : community.room
    checkMaySpeak(community, chat, account)

    const target = target_uid ? community.person(target_uid) : undefined
    if (target && !chat.admits(target)) refuse('领取人不在当前会话中')
    const count = target || receiver ? 1 : Number(total_count)
    if (!Number.isInteger(count) || count < 1 || count > 100) refuse('红包个数需为1-100')
    // In `single` mode the amount typed is for each packet: 200 fen for 5 packets makes a total of
    // 1000.
    const total = (typedFen(amount ?? '') || refuse('请输入正确金额')) * (amount_mode === 'single' ? count : 1)
    const lucky = packet_type === 'lucky'
    // Equal shares must come out in whole fen, so 1000 fen for 3 is refused unless the packet is
    // lucky.
    if (total < count || (!lucky && total % count)) refuse('总金额不足以分配给每个红包')

    // Payment comes before the message, so a payment that throws leaves no packet behind.
    pay(world, account, total, { action: '发红包', bz: blessing, from: balance_type === 'rmb_tc' ? 'rmb_tc' : 'rmb' })
    const shares = lucky ? splitAtRandom(total, count) : Array.from({ length: count }, () => total / count)
    community.say(chat, account, '', {
      packet: { no: `HB${community.nextId()}`, lucky, blessing, target, shares, claims: new Map() },
    })
    return ok(null, '红包已发送')
  },

  chat_red_packet_claim({ packet_no }, { account }) {
    // Only chats open to the claimer are searched; a packet elsewhere gets the same answer as one
    // that doesn't exist.
    for (const chat of communityOf(world).chats.filter(chat => chat.admits(account))) {
      const message = chat.messages.find(({ packet }) => packet?.no === packet_no)
      if (!message?.packet) continue
      const { claims, shares, target } = message.packet
      if (claims.has(account)) refuse('你已领取过该红包')
      if (isExpired(message)) refuse('红包已过期')
      if (target && target !== account) refuse(`这是 ${target.name} 的专属红包`)
      if (chat.kind === 'direct' && message.from === account) refuse('私聊红包只有对方可领取')
      // Taking the share off the list and noting the claim happen without a pause between them, so
      // a share can't go out twice.
      const amount = shares.pop() ?? refuse('红包已抢完')
      claims.set(account, amount)
      earn(world, account, amount, { action: '领红包', bz: `来自 ${message.from.name}` })
      return ok({ amount: writeYuan(amount) })
    }
    return refuse('红包不存在')
  },
})
