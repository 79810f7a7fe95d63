/*
 * Sells member levels by the month and keeps when each account's level ends. Both quotes and the
 * purchase go through offerFor, and the date quote uses the same endAfter as the grant, so the two
 * agree. Shop goods that bring a level end in grantLevel too, which sets the end and the level
 * together.
 */
import type { MembershipOperations } from '../../src/api/wallet/membership'
import { writeYuan, type Fen } from '../../src/api/money'
import { MEMBER_LEVELS, TOP_LEVEL } from '../../src/api/account/profile'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { ok, refuse, type Area } from '../handlers'
import { pay } from '../wallet/books'
import { store, type Account, type World } from '../world'

export const MONTH_DAYS = 30
/**
 * By level, in fen a month; the 0 keeps level 0 from being bought.
 */
const MONTHLY: Fen[] = [0, 990, 1990, 3990, 6990]
const DEMO_END = Date.parse('2027-12-31T23:59:59+08:00')

const ends = store(() => new Map<Account, number>())
const endOf = (world: World, account: Account) => ends(world).get(account) ?? DEMO_END

export function memberUntil(world: World, account: Account) {
  if (account.power === TOP_LEVEL) return '永久'
  return account.power ? writeServiceTime(endOf(world, account)) : ''
}

/** What is left of the present level counts towards the new one by what it is worth. */
function endAfter(world: World, account: Account, level: number, days: number) {
  // From level 1 to 2 this is 990 / 1990, so 30 days left count for about 15. From level 0 it is
  // 0, so the default end adds nothing.
  const worth = (MONTHLY[account.power] ?? 0) / (MONTHLY[level] ?? Infinity)
  const now = Date.now()
  return now + Math.round(Math.max(0, endOf(world, account) - now) * worth) + days * DAY_MS
}

export function grantLevel(world: World, account: Account, level: number, days: number) {
  // Must come before the level changes, since endAfter weighs the remaining time by the old one.
  ends(world).set(account, endAfter(world, account, level, days))
  account.power = level
}

/** His own level or the next one. */
function offerFor({ power }: Account, sent: string) {
  const level = Number(sent)
  const monthly = level === power || level === power + 1 ? MONTHLY[level] : undefined
  return monthly ? { level, monthly } : refuse('无法开通该等级')
}

export const membership: Area<MembershipOperations> = world => ({
  upcheck_money: ({ power }, { account }) => ok(null, '', { need: writeYuan(offerFor(account, power).monthly) }),

  upcheck_date: ({ power }, { account }) =>
    ok(null, '', { date: writeServiceTime(endAfter(world, account, offerFor(account, power).level, MONTH_DAYS)) }),

  uppower({ power, month }, { account }) {
    const { level, monthly } = offerFor(account, power)
    const months = Number(month)
    if (!Number.isInteger(months) || months < 1 || months > 120) refuse('开通时长须为 1 至 120 个月')
    // Chosen before grantLevel makes the two levels equal.
    const verb = level === account.power ? '续费' : '升级'
    pay(world, account, monthly * months, { bz: `${verb}${MEMBER_LEVELS[level]} ${months} 个月`, from: 'rmb' })
    grantLevel(world, account, level, months * MONTH_DAYS)
    return ok(null, `${verb}成功`)
  },
})
