import { KEY_STATES } from '@/api/keys/card-keys'
import { KEY_BIN_DAYS, type CardKeyRecycleRecord } from '@/api/keys/key-tools'
import { DAY_MS, readServiceTime } from '@/api/time'

const TYPE_NAMES = new Map(
  Object.entries({
    code: '卡密',
    timed: '计时',
    count: '计次',
    fen: '积分',
    single: '次数',
    vip: '会员',
    svip: '超级会员',
  }),
)
export const getTypeName = (type: string) => TYPE_NAMES.get(type) ?? type

export const getStatus = ({ km_use, state, end_time }: CardKeyRecycleRecord, now = Date.now()) =>
  KEY_STATES[
    km_use === 'n' ? 'unused' : state === 'n' ? 'banned' : end_time > 0 && end_time * 1000 < now ? 'expired' : 'used'
  ]

export function getDaysLeft(deleteTime: string, now = Date.now()) {
  const passed = Math.max(0, now - (readServiceTime(deleteTime) ?? now))
  const days = Math.max(0, KEY_BIN_DAYS - Math.floor(passed / DAY_MS))
  return { days, urgency: days === 0 ? 'now' : days <= 3 ? 'soon' : days <= 7 ? 'near' : 'safe' } as const
}

/** Unix seconds in the phone's own form; anything else as it came. */
export function formatTime(value: string | number) {
  const seconds = Number(value)
  if (seconds === 0) return ''
  return Number.isInteger(seconds) && seconds < 10_000_000_000
    ? new Date(seconds * 1000).toLocaleString()
    : String(value)
}
