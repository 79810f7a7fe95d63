import type { AccountSummary, DashboardOperations } from '../../src/api/dashboard'
import { writeYuan } from '../../src/api/money'
import { MEMBER_LEVELS } from '../../src/api/profile'
import { serviceDay } from '../../src/api/time'
import { appsOf } from '../apps'
import { cardKeyStore } from '../card-keys'
import { resellersOf } from '../resellers/store'
import { ok, type Area } from '../handlers'
import type { Account, World } from '../world'

export function summaryOf(world: World, account: Account): AccountSummary {
  const apps = new Set(appsOf(world, account).map(({ id }) => id))
  const keys = cardKeyStore(world).keys.filter(({ appid }) => apps.has(appid))
  const today = serviceDay()
  return {
    apps: apps.size,
    agents: resellersOf(world, account).length,
    cards: keys.length,
    today_created_cards: keys.filter(({ addtime }) => addtime.startsWith(today)).length,
    today_used_cards: keys.filter(({ usetime }) => usetime.startsWith(today)).length,
    balance: writeYuan(account.rmb + account.rmb_tc),
    membership: MEMBER_LEVELS[account.power] ?? '',
  }
}

export const dashboard: Area<DashboardOperations> = world => ({
  visualization_data: (_fields, { account }) => ok({ summary: summaryOf(world, account) }),
})
