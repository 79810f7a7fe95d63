/*
 * Sends the viewer's reactions and red packet claims, then reloads the messages so that the result
 * shows. Each request runs through `once` under a key of its own target. `whyClosed` is the check
 * made before a claim, working from the packet as it was last loaded.
 */
import type { ChatMessage, RedPacket } from '@/api/community/chat'
import { readFen, writeYuan } from '@/api/money'
import { formPost } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { useExpiry } from '../expiry'
import type { ChatWindowModel } from './use-chat-window'

/** Why the viewer can't claim a packet; empty when he can. */
export function whyClosed({ claimed, expired, is_exclusive, exclusive_matched, target_user, remain_count }: RedPacket) {
  // The first reason that applies wins: a packet that is both claimed and expired is reported as
  // claimed.
  if (claimed) return '你已领取过该红包'
  if (expired) return '红包已过期'
  if (is_exclusive && !exclusive_matched) return `这是 ${target_user || '指定用户'} 的专属红包`
  return remain_count > 0 ? '' : '红包已抢完'
}

/** Reacting to a message and claiming its packet; the window stays where it is. */
export function useResponses({ loadMessages }: ChatWindowModel) {
  const { mindExpiry } = useExpiry()
  const { once } = useOnce()

  // The key joins message and emoji, so different emojis on one message don't block each other.
  const sendReaction = ({ id }: ChatMessage, emoji: string) =>
    once(`${id} ${emoji}`, async () => {
      if (await attempt(formPost('chat_reaction', { id, emoji }), { refused: '回应失败', network: '网络错误' }))
        await loadMessages(true)
    })

  async function claimRedPacket({ red_packet: packet }: ChatMessage) {
    if (!packet?.packet_no) return
    // This saves a pointless request, but the loaded packet may be outdated, so the service can
    // still refuse the claim below.
    if (whyClosed(packet)) return showToast({ title: whyClosed(packet) })
    await once(packet.packet_no, async () => {
      const reply = await attempt(mindExpiry(formPost('chat_red_packet_claim', { packet_no: packet.packet_no })), {
        refused: '领取失败',
        network: '网络错误',
      })
      if (!reply) return
      // An amount that can't be read is shown as 0, since the claim itself did succeed.
      showToast({ title: `领取 ${writeYuan(readFen(reply.data?.amount) ?? 0)} 元`, icon: 'success' })
      await loadMessages(true)
    })
  }

  return { sendReaction, claimRedPacket }
}
