import { DAY_MS, readServiceTime, serviceDay } from '@/api/time'

export const speedLabel = (limit: number) => (limit > 0 ? `${limit} KB/s` : '不限速')

/** Within a day how long ago it was, else the date; this year's without the year. */
export function formatTime(time: string, now = Date.now()) {
  const moment = readServiceTime(time)
  if (moment === undefined) return time
  const minutes = Math.max(0, Math.floor((now - moment) / 60_000))
  if (now - moment < DAY_MS) return minutes < 60 ? `${minutes}分钟前` : `${Math.floor(minutes / 60)}小时前`
  const day = serviceDay(moment)
  return day.startsWith(serviceDay(now).slice(0, 4)) ? day.slice(5) : day
}
