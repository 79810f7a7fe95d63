/*
 * Ranks everybody by balance and by check-ins, beside a ranking of sponsors made elsewhere. The
 * figures of each person are gathered once per request, and five rankings are then drawn from
 * them, each by its own score. Nothing is stored here.
 */
import type { LeaderboardOperations } from '../../src/api/wallet/leaderboard'
import { writeYuan } from '../../src/api/money'
import { ok, type Area } from '../handlers'
import { checkinFigures, checkinStore } from '../rewards/check-in-book'
import { balancesOf } from '../wallet/balances'
import { everybody, neighbours } from '../wallet/people'
import { rankOf, sponsorRanking } from '../wallet/sponsorships'
import type { Account, World } from '../world'

function checkinsOf(world: World, person: Account) {
  // The neighbours never sign in, so their figures stand still.
  if (neighbours(world).includes(person)) {
    // Derived from power and uid, so that each request gives the same: power 2 and uid 20418 make
    // 3 + 18 + 1 = 22 days at longest, 22 + 113 = 135 in total and 4185 fen earned.
    const longest = 3 + person.power * 9 + (person.uid % 17)
    const total = longest + (person.uid % 131)
    return { longest, total, earned: total * 31 }
  }
  const { total, earned, streak } = checkinFigures(world, person)
  return {
    longest: Math.max(
      streak,
      ...checkinStore(world)
        .recordsOf(person)
        .map(record => record.continue),
    ),
    total,
    earned,
  }
}

export const leaderboard: Area<LeaderboardOperations> = world => ({
  app_leaderboard({ limit }, { account: _signedIn }) {
    const places = Number(limit) || 50
    const people = everybody(world).map(person => ({ person, ...checkinsOf(world, person) }))
    // A score of 0 is dropped before sorting, so a ranking may be shorter than the limit or empty;
    // equal scores keep their order.
    const ranked = (score: (one: (typeof people)[number]) => number) =>
      people
        .filter(score)
        .toSorted((a, b) => score(b) - score(a))
        .slice(0, places)
        .map(({ person, longest, total, earned }, index) => ({
          ...rankOf(person, index),
          ...balancesOf(person),
          total_balance: writeYuan(person.rmb + person.rmb_tc),
          max_continue: longest,
          signin_count: total,
          reward_total: writeYuan(earned),
        }))
    return ok({
      sponsor: sponsorRanking(world).slice(0, places),
      balance_all: ranked(({ person }) => person.rmb + person.rmb_tc),
      balance_rmb: ranked(({ person }) => person.rmb),
      balance_rmb_tc: ranked(({ person }) => person.rmb_tc),
      signin_continue: ranked(({ longest }) => longest),
      signin_total_rank: ranked(({ total }) => total),
    })
  },
})
