/** The service's times are China Standard Time. They are shown and sent unchanged, and parsed only for comparing. */
const CHINA_MS = 8 * 3_600_000

export const DAY_MS = 86_400_000

/** Parses "2026-02-28 07:05:00" (seconds and time optional) to a timestamp; undefined for any other text. */
export function readServiceTime(text: string): number | undefined {
  const [, day, time = '00:00'] = /^(\d{4}-\d\d-\d\d)(?:[ T](\d\d:\d\d(?::\d\d)?))?$/.exec(text.trim()) ?? []
  const moment = day ? Date.parse(`${day}T${time}+08:00`) : Number.NaN
  return Number.isNaN(moment) ? undefined : moment
}

/** "2026-02-28 07:05:00" */
export const writeServiceTime = (moment = Date.now()) =>
  new Date(moment + CHINA_MS).toISOString().slice(0, 19).replace('T', ' ')

/** "2026-02-28", in the service's time zone. */
export const serviceDay = (moment = Date.now()) => writeServiceTime(moment).slice(0, 10)

/** `writeServiceTime` in the phone's time zone, for times that stay on the phone. */
export const phoneTime = (moment = Date.now()) =>
  writeServiceTime(moment - CHINA_MS - new Date(moment).getTimezoneOffset() * 60_000)
export const phoneDay = (moment = Date.now()) => phoneTime(moment).slice(0, 10)

/** An unreadable time is never past. */
export const isPast = (text: string, now = Date.now()) => (readServiceTime(text) ?? Infinity) < now
