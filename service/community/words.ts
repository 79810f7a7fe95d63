/*
 * Supplies sample content for the chats: lines of small talk, short answers, picture paths and
 * ready-made red packets. The packets are built directly, without any payment.
 */
import type { Fen } from '../../src/api/money'
import type { Community, Packet } from './model'

export const SMALL_TALK = [
  '心跳间隔大家一般设多少？我现在是 60 秒',
  '刚把传输加密换成了 RSA，稳得很 [emoji:cool]',
  '云函数里能直接读云变量吗',
  '可以的，文档里有现成的例子',
  '月卡比周卡好卖多了，建议主推月卡',
  '有人遇到过换了主板机器码就变的情况吗？用户一直来找我解绑',
  '开自助解绑就行，每次扣一点时长',
  '今天又是改 bug 的一天 [emoji:sweat]',
  '学到了 [emoji:strong]',
  '新版本已经推送，强制更新记得打开',
  '代理的折扣别给太低，后面很难涨回去',
  '签名校验一定要开，我之前被抓包改过返回值，白白跑了半个月',
  '收到 [emoji:ok]',
  '周末有没有人一起写开源 SDK',
  '导出卡密选 TXT，发卡平台可以直接导入',
  '早啊各位 [emoji:hello]',
  '这个思路不错，我回去试试',
  '哈哈哈哈 [emoji:laugh][emoji:laugh]',
  '时间戳校验的误差我留了 30 秒，有些用户的电脑时间不准',
  '+1',
]

export const ANSWERS = [
  '有道理 [emoji:thinking]',
  '收到，我这就去看看',
  '同感，我也是这么做的 [emoji:ok]',
  '哈哈，欢迎常来 [emoji:happy]',
  '可以的，晚点我把示例发你',
]

/**
 * The `chat-` prefix keeps these seeds apart from those of the notices' pictures.
 */
export const photo = (seed: number | string) => `/random_image.php?seed=chat-${seed}`

/** Shares that grow from one to the next, and add up to about the total. */
export function demoPacket(
  community: Community,
  blessing: string,
  total: Fen,
  count: number,
  more: Partial<Packet> = {},
): Packet {
  // 1000 fen for 4 gives 100, 200, 300 and 400. Rounding can shift the sum by a few fen. Claims
  // take from the end, so the largest share goes first.
  const shares = Array.from({ length: count }, (_, place) =>
    Math.round((2 * total * (place + 1)) / (count * (count + 1))),
  )
  // `more` comes last and can replace any field, such as the target or the claims.
  return { no: `HB${community.nextId()}`, lucky: count > 1, blessing, shares, claims: new Map(), ...more }
}
