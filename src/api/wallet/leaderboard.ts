/*
 * Sorts one reply into six rankings, each read entry by entry with the sponsor list's
 * `readRankEntry`.
 */
import type { Operation } from '../operations'
import { readFields, readList } from '../read'
import { readRankEntry } from './sponsor'

/** Two of the lists may come under a shorter name. */
export function readLeaderboard(data: unknown) {
  const sent = readFields(data)
  // The first key holding an array wins, even an empty one: `balance` is used only when
  // `balance_all` isn't an array.
  const list = (...keys: string[]) => readList(keys.map(key => sent[key]).find(Array.isArray), readRankEntry)
  return {
    sponsor: list('sponsor'),
    balance_all: list('balance_all', 'balance'),
    balance_rmb: list('balance_rmb'),
    balance_rmb_tc: list('balance_rmb_tc'),
    signin_continue: list('signin_continue', 'signin'),
    signin_total_rank: list('signin_total_rank'),
  }
}
export type RankingKey = keyof ReturnType<typeof readLeaderboard>

export interface LeaderboardOperations {
  app_leaderboard: Operation<{ limit: number }, Record<RankingKey, object[]>>
}
