import { storage } from '@/platform/storage'

/** Minutes before a transfer takes effect; until then it can be withdrawn. */
export const ARRIVAL_DELAYS = [0, 10, 30, 60, 1440] as const
export type ArrivalDelay = (typeof ARRIVAL_DELAYS)[number]

/** Balance transfers and application transfers each have their own delay setting. */
export type TransferKind = 'transfer' | 'app'

const KEYS = { transfer: 'transfer_delay_minutes', app: 'app_transfer_delay_minutes' } as const

declare module '@/platform/storage' {
  interface StoredValues {
    transfer_delay_minutes: string
    app_transfer_delay_minutes: string
  }
}

export const readArrivalDelay = (kind: TransferKind): ArrivalDelay =>
  ARRIVAL_DELAYS.find(minutes => minutes === Number(storage.get(KEYS[kind]))) ?? 0
export const saveArrivalDelay = (kind: TransferKind, minutes: ArrivalDelay) => storage.set(KEYS[kind], String(minutes))

/** "10 分钟", "24 小时" */
export const delaySpan = (minutes: number) =>
  minutes === 60 || minutes === 1440 ? `${minutes / 60} 小时` : `${minutes} 分钟`

const WORDS = {
  transfer: { verb: '到账', atOnce: '立即存入对方余额', delayed: '到账前可撤回' },
  app: { verb: '转让', atOnce: '立即迁移应用', delayed: '生效前可撤回' },
}

/** A delay's label ("实时到账", "1 小时转让") and its description. */
export function describeDelay(kind: TransferKind, minutes: number) {
  const { verb, atOnce, delayed } = WORDS[kind]
  return { text: (minutes ? delaySpan(minutes) : '实时') + verb, desc: minutes ? delayed : atOnce }
}
