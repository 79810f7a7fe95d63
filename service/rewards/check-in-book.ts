import type { CheckinRecord } from '../../src/api/rewards/check-in'
import { DAY_MS, serviceDay } from '../../src/api/time'
import { seeded, store, type Account, type World } from '../world'

/** Amounts are fen; chances are per cent. */
export const RULES = {
  fee: 1,
  reward: [5, 50],
  quota: [2, 20],
  penaltyMoney: [1, 10],
  penaltyQuota: [1, 3],
  chances: { balance: 60, empty: 5, penalty: 5 },
  /** Each make-up of a month costs one step more than the one before. */
  makeUpStep: 50,
  streaks: [
    { days: 3, rmb: 10, kami: 0 },
    { days: 7, rmb: 50, kami: 10 },
    { days: 14, rmb: 100, kami: 20 },
    { days: 28, rmb: 200, kami: 50 },
  ],
  every: { after: 28, cycle: 7, rmb: 100, kami: 20 },
  milestones: [
    { days: 7, rmb: 50, kami: 10 },
    { days: 30, rmb: 200, kami: 50 },
    { days: 60, rmb: 500, kami: 100 },
    { days: 100, rmb: 1000, kami: 200 },
    { days: 200, rmb: 2000, kami: 500 },
    { days: 365, rmb: 5000, kami: 1000 },
  ],
} as const

/** What a check-in draws, before fee and bonuses. */
export type Luck = Partial<Pick<CheckinRecord, 'reward' | 'reward2' | 'penalty_rmb' | 'penalty_kami'>>

export function drawLuck({ next, between }: World['random']): Luck {
  const { balance, empty, penalty } = RULES.chances
  const roll = next() * 100
  if (roll < balance) return { reward: between(...RULES.reward) }
  if (roll < balance + empty) return {}
  if (roll < balance + empty + penalty)
    return { penalty_rmb: between(...RULES.penaltyMoney), penalty_kami: between(...RULES.penaltyQuota) }
  return { reward2: between(...RULES.quota) }
}

export const dayBefore = (date: string) => new Date(Date.parse(date) - DAY_MS).toISOString().slice(0, 10)

/** The days in a row that end with this one. */
function streakAt(records: readonly CheckinRecord[], date: string) {
  const signed = new Set(records.map(record => record.date))
  let days = 0
  for (let day = date; signed.has(day); day = dayBefore(day)) days++
  return days
}

function streakBonus(days: number) {
  const { every } = RULES
  return (
    RULES.streaks.find(rule => rule.days === days) ??
    (days > every.after && (days - every.after) % every.cycle === 0 ? every : undefined)
  )
}

/** Writes a day into an account's records. Only a check-in on its own day earns a streak's bonus. */
export function enterDay(
  records: CheckinRecord[],
  day: Pick<CheckinRecord, 'date' | 'time' | 'is_buqian'>,
  luck: Luck,
  fee: number,
) {
  const streak = streakAt(records, dayBefore(day.date)) + 1
  const bonus = day.is_buqian ? undefined : streakBonus(streak)
  const milestone = RULES.milestones.find(({ days }) => days === records.length + 1)
  const { reward = 0, reward2 = 0, penalty_rmb = 0, penalty_kami = 0 } = luck
  const record = {
    id: records.length + 1,
    ...day,
    continue: streak,
    reward,
    penalty_rmb,
    penalty_kami,
    reward2: reward2 + (bonus?.kami ?? 0) + (milestone?.kami ?? 0),
    milestone: milestone?.days ?? 0,
    money: reward + (bonus?.rmb ?? 0) + (milestone?.rmb ?? 0) - penalty_rmb - fee,
  }
  records.push(record)
  return { record, continueBonus: bonus?.rmb ?? 0, milestoneBonus: milestone?.rmb ?? 0 }
}

/** Seven weeks with a few gaps, and six days in a row up to yesterday. */
function demoRecords(now: number) {
  const random = seeded(11)
  const records: CheckinRecord[] = []
  for (let ago = 50; ago > 0; ago--) {
    if ([7, 13, 14, 33].includes(ago)) continue
    const is_buqian = ago === 19
    const time = `0${random.between(7, 9)}:${random.between(10, 59)}:${random.between(10, 59)}`
    enterDay(
      records,
      { date: serviceDay(now - ago * DAY_MS), time, is_buqian },
      drawLuck(random),
      is_buqian ? RULES.makeUpStep : RULES.fee,
    )
  }
  return records
}

/** Tests set the clock by `now`, and say what is drawn next: `checkinStore(world).next.push({ reward: 30 })`. */
export const checkinStore = store(world => {
  const records = new Map<number, CheckinRecord[]>()
  const book = {
    now: () => Date.now(),
    next: [] as Luck[],
    /** Oldest first. */
    recordsOf({ uid }: Pick<Account, 'uid'>): CheckinRecord[] {
      const known = records.get(uid) ?? (uid === world.accounts[0]?.uid ? demoRecords(book.now()) : [])
      records.set(uid, known)
      return known
    },
  }
  return book
})

/** Where an account stands. A streak lives until today has passed without a check-in. */
export function checkinFigures(world: World, account: Pick<Account, 'uid'>) {
  const { now, recordsOf } = checkinStore(world)
  const records = recordsOf(account)
  const today = serviceDay(now())
  const lastDay = records.reduce((last, { date }) => (date > last ? date : last), '')
  return {
    doneToday: lastDay === today,
    streak: streakAt(records, lastDay === today ? today : dayBefore(today)),
    lastDay,
    total: records.length,
    /** In fen. */
    earned: records.reduce((sum, { money }) => sum + Math.max(0, money), 0),
  }
}

/** The same for the account's own record. */
export function streakOf(world: World, account: Pick<Account, 'uid'>) {
  const { doneToday, streak, lastDay } = checkinFigures(world, account)
  return { isqiandao: doneToday, qiandao_continue: streak, qiandao_date: lastDay }
}
