import { DAY_MS, readServiceTime, serviceDay, writeServiceTime } from '@/api/time'

/** Splits a service time into its parts and compares it with today. */
function partsOf(date: string, now: number) {
  const moment = readServiceTime(date)
  if (moment === undefined) return undefined
  const [year = '', month = '', day = '', hour = '', minute = ''] = writeServiceTime(moment).split(/\D/)
  const isOn = (other: number) => serviceDay(moment) === serviceDay(other)
  return {
    moment,
    year,
    month,
    day,
    hour,
    minute,
    today: isOn(now),
    yesterday: isOn(now - DAY_MS),
    thisYear: serviceDay(now).startsWith(year),
  }
}

/** "02-28 07:05" */
export const formatTime = (date: string) => date.slice(5, 16)

/** The time shown between chat messages. */
export function formatChatTime(date: string, now = Date.now()) {
  const time = partsOf(date, now)
  if (!time) return formatTime(date)
  const clock = `${time.hour}:${time.minute}`
  if (time.today) return clock
  if (time.yesterday) return `昨天 ${clock}`
  return `${time.thisYear ? '' : `${time.year}年`}${Number(time.month)}月${Number(time.day)}日 ${clock}`
}

const PAUSE_MS = 300_000

export function shouldShowTime(date: string, dateBefore = '') {
  const [moment, before] = [readServiceTime(date), readServiceTime(dateBefore)]
  return moment === undefined || before === undefined || moment - before > PAUSE_MS
}

const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

/** The time shown in the list of conversations. */
export function formatConversationTime(date: string, now = Date.now()) {
  const time = partsOf(date, now)
  if (!time) return date
  const { moment, year, month, day, hour, minute } = time
  if (time.today)
    return `${String(Number(hour) % 12 || 12).padStart(2, '0')}:${minute} ${Number(hour) < 12 ? 'AM' : 'PM'}`
  if (time.yesterday) return '昨天'
  if (moment < now && now - moment < 7 * DAY_MS) return WEEKDAYS[new Date(serviceDay(moment)).getUTCDay()] ?? date
  return time.thisYear ? `${month}/${day}` : `${year}/${month}/${day}`
}
