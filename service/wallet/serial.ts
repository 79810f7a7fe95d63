import { writeServiceTime } from '../../src/api/time'

/** "ZZ202602280705000012": what kind of thing, when, and which. */
export const serial = (kind: string, count: number, time = Date.now()) =>
  kind + writeServiceTime(time).replace(/\D/g, '') + String(count + 1).padStart(4, '0')
