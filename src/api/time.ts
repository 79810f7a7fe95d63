/** The service writes its times as a clock in China shows them. They are shown and sent as they stand, and read only to be compared. */
const CHINA_MS = 8 * 3_600_000

export const DAY_MS = 86_400_000

/** The moment that "2026-02-28 07:05:00" names, also without seconds or time; undefined for any other text. */
export function readServiceTime(text: string): number | undefined {
  const [, day, time = '00:00'] = /^(\d{4}-\d\d-\d\d)(?:[ T](\d\d:\d\d(?::\d\d)?))?$/.exec(text.trim()) ?? []
  const moment = day ? Date.parse(`${day}T${time}+08:00`) : Number.NaN
  return Number.isNaN(moment) ? undefined : moment
}

/** "2026-02-28 07:05:00" */
export const writeServiceTime = (moment = Date.now()) => new Date(moment + CHINA_MS).toISOString().slice(0, 19).replace('T', ' ')

/** "2026-02-28", as the service counts its days. */
export const serviceDay = (moment = Date.now()) => writeServiceTime(moment).slice(0, 10)

/** The same by the phone's own clock and calendar, for what only its user cares about. */
export const phoneTime = (moment = Date.now()) => writeServiceTime(moment - CHINA_MS - new Date(moment).getTimezoneOffset() * 60_000)
export const phoneDay = (moment = Date.now()) => phoneTime(moment).slice(0, 10)

/** A time that can't be read never comes. */
export const isPast = (text: string, now = Date.now()) => (readServiceTime(text) ?? Infinity) < now
