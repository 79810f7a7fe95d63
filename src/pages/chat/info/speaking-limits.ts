/*
 * Checks and words the limits on speaking, for the whole room and for one member. Hints are built
 * from the raw text of a field, so they can follow the typing, and they describe what saving would
 * do.
 */
import type { GlobalControl } from '@/api/community/chat-admin'
import { readNumber } from '@/api/read'

export const MOST_MINUTES = 43_200
export const MOST_SECONDS = 3600

/** What a field holds, if that lies between 0 and `most`. An empty one holds 0. */
export const typedUpTo = (text: string, most: number) =>
  Number(text) >= 0 && Number(text) <= most ? Number(text) : undefined

/**
 * `all_mute_until` is in seconds while `now` is in milliseconds. Rounding up keeps a running mute
 * from showing as 0: 90 seconds left give 2 minutes, and a time in the past gives 0.
 */
export const muteMinutesLeft = ({ all_mute_until }: GlobalControl, now = Date.now()) =>
  Math.max(0, Math.ceil((all_mute_until - now / 1000) / 60))

export function globalMuteHint(text: string) {
  const minutes = readNumber(text)
  if (minutes <= 0) return '填 0 表示不禁言，保存后会解除当前的全体禁言'
  if (minutes > MOST_MINUTES) return '超出上限，最多 43200 分钟（30 天）'
  return `保存后全体成员禁言 ${minutes} 分钟${minutes >= 60 ? `（约 ${(minutes / 60).toFixed(1)} 小时）` : ''}，期间仅管理员可发言`
}

/**
 * Takes the fixed words first and returns the function of the typed text, so both hints share one
 * limit.
 */
const intervalHint = (none: string, who: string) => (text: string) => {
  const seconds = readNumber(text)
  if (seconds <= 0) return none
  return seconds > MOST_SECONDS ? '超出上限，最多 3600 秒（1 小时）' : `${who} ${seconds} 秒只能发一条消息`
}

export const globalIntervalHint = intervalHint('填 0 表示不限制，成员可连续发言', '每位成员每')
export const targetIntervalHint = intervalHint('填 0 表示不限制该成员的发言频率', '该成员每')
