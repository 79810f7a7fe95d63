/*
 * Answers the two dashboard operations with figures worked out from the world's stores at the
 * moment of the request. The card figures start from keysOf, which narrows the shared key store to
 * the account's own applications, and are then counted by day or by state. summaryOf is exported
 * so that the totals can be had without the charts. Amounts are added and ranked as raw numbers
 * and become text through writeYuan at the end. Asking for the charts also moves the made-up
 * traffic on.
 */
import type { CardKeyRecord } from '../../src/api/keys/card-keys'
import type { AccountSummary, DashboardOperations } from '../../src/api/system/dashboard'
import { writeYuan } from '../../src/api/money'
import { MEMBER_LEVELS } from '../../src/api/account/profile'
import { AGENT_LEVELS } from '../../src/api/resellers/resellers'
import { DAY_MS, serviceDay } from '../../src/api/time'
import { appsOf } from '../apps'
import { cardKeyStore } from '../card-keys'
import { platformNotices } from '../community/platform-notices'
import { resellersOf } from '../resellers/store'
import { checkinFigures } from '../rewards/check-in-book'
import { ok, type Area } from '../handlers'
import type { Account, World } from '../world'
import { nextTraffic } from './traffic'

/**
 * Ownership is decided through appsOf: a key whose appid isn't in that list drops out of the
 * figures built on this.
 */
function keysOf(world: World, account: Account) {
  const apps = new Set(appsOf(world, account).map(({ id }) => id))
  return cardKeyStore(world).keys.filter(({ appid }) => apps.has(appid))
}

/**
 * Compares by text prefix, so both time fields must begin with the day in the format that
 * serviceDay gives. A key without a usetime matches no day.
 */
const countOn = (day: string, keys: CardKeyRecord[], time: 'addtime' | 'usetime') =>
  keys.filter(key => key[time].startsWith(day)).length

export function summaryOf(world: World, account: Account): AccountSummary {
  const keys = keysOf(world, account)
  return {
    apps: appsOf(world, account).length,
    agents: resellersOf(world, account).length,
    cards: keys.length,
    today_created_cards: countOn(serviceDay(), keys, 'addtime'),
    today_used_cards: countOn(serviceDay(), keys, 'usetime'),
    balance: writeYuan(account.rmb + account.rmb_tc),
    membership: MEMBER_LEVELS[account.power] ?? '',
  }
}

export const dashboard: Area<DashboardOperations> = world => ({
  visualization_data(_fields, { account }) {
    const keys = keysOf(world, account)
    const used = keys.filter(({ usetime }) => usetime).length
    // Oldest day first and today last. The labels and both series are mapped from this one list,
    // so their positions line up.
    const days = [6, 5, 4, 3, 2, 1, 0].map(ago => serviceDay(Date.now() - ago * DAY_MS))
    // A day written as 2025-03-09 is labelled 03-09, since the first five characters are cut. With
    // no used keys nextTraffic isn't called, so the invented traffic stays where it was.
    return ok({
      summary: summaryOf(world, account),
      card_status: { used, unused: keys.length - used, total: keys.length },
      card_trend: {
        labels: days.map(day => day.slice(5)),
        generated: days.map(day => countOn(day, keys, 'addtime')),
        used: days.map(day => countOn(day, keys, 'usetime')),
      },
      recent_cards: keys
        .toSorted((one, other) => other.id - one.id)
        .slice(0, 200)
        .map(({ kami, usetime, status }) => ({ kami, used: usetime !== '', abnormal: status === 'banned' })),
      agent_rank: resellersOf(world, account)
        .sort((one, other) => other.kmrmb - one.kmrmb)
        .slice(0, 5)
        .map(({ uid, qq, power, kmrmb }) => ({
          uid,
          qq,
          power_name: AGENT_LEVELS.find(({ value }) => value === power)?.name ?? '',
          kmrmb: writeYuan(kmrmb),
        })),
      ...(used ? nextTraffic(world, used) : { api_calls: [], province_stats: {}, country_stats: {} }),
    })
  },

  app_desktop_widget_data(_fields, { account }) {
    const { doneToday, streak } = checkinFigures(world, account)
    return ok({
      wallet: { available_balance: writeYuan(account.rmb + account.rmb_tc) },
      checkin: { signed_today: doneToday, current_streak: streak },
      notifications: { total_unread: platformNotices(world).filter(({ readBy }) => !readBy.has(account)).length },
      user: { name: account.name },
    })
  },
})
