import type { BalanceType, Fen } from '@/api/money'
import { readFields, readText } from '@/api/read'
import { isErrorPage } from '@/api/request'
import { storage } from '@/platform/storage'
import { randomText } from '@/utils/text/random'

declare module '@/platform/storage' {
  interface StoredValues {
    /** The request ids of transfers whose outcome is unknown. Stored, so that they survive a restart. */
    transfer_request_ids: Record<string, unknown>
  }
}

const generateRequestId = () => `TR${Date.now()}_${randomText(10, '0123456789abcdefghijklmnopqrstuvwxyz')}`

/** A transfer's request id. The same sender, receiver, balance and amount reuse it until the outcome is known. */
export function requestIdOf(receiverUid: string, type: BalanceType, amount: Fen) {
  const name = [storage.get('user_uid'), receiverUid, type, amount].join(' ')
  const all = () => readFields(storage.get('transfer_request_ids'))
  const store = (id?: string) => storage.set('transfer_request_ids', { ...all(), [name]: id })
  const kept = readText(all()[name])
  return {
    name,
    isRetry: kept !== '',
    /** When it was first sent, which may be weeks ago. */
    since: Number(/\d+/.exec(kept)?.[0] ?? Date.now()),
    /** Stored before it is sent: the app may be closed before the answer comes. */
    take() {
      const id = kept || generateRequestId()
      store(id)
      return id
    },
    settle: () => store(),
  }
}

export type RequestId = ReturnType<typeof requestIdOf>

/** Whether a reply settles a transfer. A retry refused before processing says nothing about the first try. */
export function isOutcome(reply: { code: number; msg: string } | undefined, isRetry: boolean) {
  if (!reply || isErrorPage(reply)) return false
  if (reply.code === 0) return true
  return (
    !/处理中|稍后重试|结果确认/.test(reply.msg) &&
    !(isRetry && (reply.code === -401 || /登录|凭证|验证|频繁/.test(reply.msg)))
  )
}
