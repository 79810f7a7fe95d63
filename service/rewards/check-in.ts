import type { CheckInOperations } from '../../src/api/check-in'
import { DAY_MS, serviceDay } from '../../src/api/time'
import { ok, type Area } from '../handlers'
import { store, type Account, type World } from '../world'

const daysAgo = (days: number) => serviceDay(Date.now() - days * DAY_MS)

/** The days on which each developer has checked in, by uid. The first one has done so all week, but not yet today. */
export const checkInDays = store(({ accounts: [developer] }) => new Map([[developer?.uid, new Set([1, 2, 3, 4, 5, 6].map(daysAgo))]]))

export function streakOf(world: World, { uid }: Account) {
  const days = checkInDays(world).get(uid) ?? new Set()
  const isqiandao = days.has(daysAgo(0))
  let qiandao_continue = Number(isqiandao)
  for (let ago = 1; days.has(daysAgo(ago)); ago++) qiandao_continue++
  return { isqiandao, qiandao_continue, qiandao_date: [...days].sort().at(-1) ?? '' }
}

export const checkIn: Area<CheckInOperations> = world => ({
  qdcount: (_fields, { account }) => ok(null, '', { is_qd_today: Number(streakOf(world, account).isqiandao) }),
})
