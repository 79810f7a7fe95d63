/*
 * Turns an action name and its text values into a function that alters one end user. changeOf
 * picks the kind of change and parses the values, and the function it returns can serve a single
 * user or a whole batch. Expiry times are Unix seconds, 0 means unset, and LAST_SECOND is the
 * upper limit.
 */
import type { UserTimeUnit } from '../../src/api/apps/end-users'
import { typedFen } from '../../src/api/money'
import { refuse } from '../handlers'
import { nowInSeconds, type EndUser } from './store'

const UNIT_HOURS: Record<UserTimeUnit, number> = { hour: 1, day: 24, week: 168, month: 720, year: 8760 }
/**
 * The start of 31 December 9999 in UTC: months count from 0, and the division turns milliseconds
 * into seconds.
 */
const LAST_SECOND = Date.UTC(9999, 11, 31) / 1000

/**
 * A missing text is refused like a malformed one. The limit of 12 digits keeps the parsed number
 * exact.
 */
export const wholeNumber = (text = '', refusal = '请输入有效数值') =>
  /^\d{1,12}$/.test(text.trim()) ? Number(text) : refuse(refusal)

export const endMoment = (text?: string) => Math.min(LAST_SECOND, wholeNumber(text, '到期时间不正确'))

interface Change {
  action: string
  amount?: string
  time_value?: string
  time_unit?: string
}

function timeChange({ action, time_value, time_unit = '' }: Change) {
  if (!Object.hasOwn(UNIT_HOURS, time_unit)) refuse('时间单位不正确')
  const seconds = wholeNumber(time_value) * UNIT_HOURS[time_unit as UserTimeUnit] * 3600
  const field = action.startsWith('vip') ? 'vip' : 'ban'
  const extending = action.endsWith('extend')
  return (user: EndUser) => {
    // An account without an expiry keeps none, and VIP time that was never given can't be deducted.
    if (!user[field] && (field === 'ban' || !extending)) return
    // Extending counts from the later of the expiry and now: 2 days added to an expiry of last
    // week end 2 days from now. Reducing stops at 1, because 0 would read as unset.
    user[field] = extending
      ? Math.min(LAST_SECOND, Math.max(user[field], nowInSeconds()) + seconds)
      : Math.max(1, user[field] - seconds)
  }
}

/** What an action does to each of its users. Its values are checked before anybody is touched. */
export function changeOf(change: Change): (user: EndUser) => void {
  const { action, amount = '' } = change
  if (action === 'activate' || action === 'deactivate') return user => (user.status = action === 'activate' ? 'y' : 'n')
  if (/^(vip|ban)_(extend|reduce)$/.test(action)) return timeChange(change)
  if (!/^(fen|rmb)_(add|sub)$/.test(action)) refuse('不支持的操作')
  const field = action.startsWith('fen') ? 'fen' : 'rmb'
  const size = field === 'fen' ? wholeNumber(amount) : (typedFen(amount) ?? refuse('请输入有效数值'))
  // Taking 500 from 300 leaves 0, not a debt.
  return user => (user[field] = Math.max(0, user[field] + (action.endsWith('add') ? size : -size)))
}
