/*
 * Turns the replies about daily check-ins into typed values, coping with numbers sent as text and
 * with fields that come under two names. Small parsers at the top are combined into readers for
 * the summary, the calendar, the result of a check-in and the history. Units differ between them:
 * the summary's fees, rewards and penalties stay in yuan, while money in results and history
 * records is converted to fen. Convert before comparing or adding the two.
 */
import type { Fen } from '../money'
import type { Operation } from '../operations'
import {
  isRecord,
  listReader,
  readFields,
  readFlag,
  readList,
  readOptionalNumber,
  readText,
  recordReader,
} from '../read'

/** The number that a value begins with: "0.50元" is 0.5. */
const leading =
  (parse: (text: string) => number, fallback = 0) =>
  (value: unknown) => {
    // `parse` ignores what follows the number, which is how units are dropped; plain `Number`
    // would give NaN for "0.50元".
    const number = parse(readText(value))
    // Text without a leading number takes the fallback, but a real 0 is kept: for
    // `win_probability`, "abc" gives 100 and "0" gives 0.
    return Number.isFinite(number) ? number : fallback
  }
const decimal = leading(Number.parseFloat)
const whole = leading(text => Number.parseInt(text, 10))
/**
 * Rounding is needed because floating point falls short: 1.15 * 100 is 114.99999999999999, which
 * must become 115 fen.
 */
const fen = (yuan: unknown): Fen => Math.round(decimal(yuan) * 100)
/**
 * A switch may come as a boolean, so true becomes 1 and false becomes 0 before callers compare
 * numbers.
 */
const numberOrSwitch = (value: unknown) => (typeof value === 'boolean' ? Number(value) : readOptionalNumber(value))
/**
 * Keeps an absent block undefined, where reading it anyway would produce a record of defaults that
 * looks real.
 */
const optional =
  <Value>(read: (value: unknown) => Value) =>
  (value: unknown) =>
    isRecord(value) ? read(value) : undefined

/**
 * `??` turns to the second name only when the first is null or missing, so a `reward` of 0 isn't
 * replaced by `rmb`. Either `reached` or `completed` is enough to mark the milestone as reached.
 */
function readMilestone(value: unknown) {
  const { days, reward, rmb, reward2, kami, reached, completed, claimed } = readFields(value)
  return {
    days: whole(days),
    reward: readText(reward ?? rmb, '0'),
    reward2: readText(reward2 ?? kami, '0'),
    reached: readFlag(reached) || readFlag(completed),
    claimed: readFlag(claimed),
  }
}
export type CheckinMilestone = ReturnType<typeof readMilestone>

/** `kami_rate` is a fraction of the quota. */
const BONUS = { rmb: decimal, kami: whole, kami_rate: decimal }
/**
 * `kami_rate` has to go through `decimal`: `whole` would cut a rate of 0.5 to 0.
 */
const readContinueRules = recordReader({
  exact: listReader(recordReader({ days: 0, ...BONUS })),
  every: optional(recordReader({ after: 0, cycle: 0, ...BONUS })),
})
export type ContinueRules = ReturnType<typeof readContinueRules>

/** Both the calendar and the summary send these; a value missing from one is taken from the other. */
const MAKE_UP_TERMS = {
  buqian_fee: readOptionalNumber,
  buqian_count: readOptionalNumber,
  buqian_enabled: numberOrSwitch,
}

const readSummaryFields = recordReader({
  // Strictly the number 1: true or "1" reads as not checked in.
  is_qd_today: (value: unknown) => value === 1,
  continue: 0,
  my_total: 0,
  /** How many people checked in today, and yesterday. */
  count1: 0,
  count2: 0,
  rewardcount: '0.00',
  qiandao_fee: decimal,
  min_reward: decimal,
  max_reward: decimal,
  km_min: whole,
  km_max: whole,
  win_probability: leading(Number.parseFloat, 100),
  empty_probability: decimal,
  penalty_probability: decimal,
  penalty_money_min: decimal,
  penalty_money_max: decimal,
  penalty_kami_min: whole,
  penalty_kami_max: whole,
  ...MAKE_UP_TERMS,
  buqian_open: numberOrSwitch,
  milestone_summary: recordReader({ total_days: readOptionalNumber, next: optional(readMilestone) }),
  continue_rules: readContinueRules,
})

/**
 * An array in `milestone_progress` wins even when it is empty; `milestone_rules` is used only when
 * there is no such array.
 */
export function readCheckinSummary(reply: unknown) {
  const { milestone_progress, milestone_rules } = readFields(reply)
  return {
    ...readSummaryFields(reply),
    milestoneRules: readList(Array.isArray(milestone_progress) ? milestone_progress : milestone_rules, readMilestone),
  }
}
export type CheckinSummary = ReturnType<typeof readCheckinSummary>

/**
 * `month` must be a real year and month: "2026-02" is kept, while "2026-13" or "2026-2" becomes
 * empty text.
 */
export const readCheckinCalendar = recordReader({
  month: (value: unknown) => /^\d{4}-(0[1-9]|1[0-2])$/.exec(readText(value))?.[0] ?? '',
  signed: listReader(recordReader({ date: '', is_buqian: false })),
  missed: listReader(readText),
  signed_count: 0,
  missed_count: 0,
  ...MAKE_UP_TERMS,
  next_buqian_fee: readOptionalNumber,
})
export type CheckinCalendar = ReturnType<typeof readCheckinCalendar>

/** `money` is the net change of the balance, bonuses included. */
const readResultFields = recordReader({
  msg: '',
  penalty_kami: whole,
  continue: whole,
  money: fen,
  continue_bonus: fen,
  milestone_bonus: fen,
})

/**
 * The total is preferred, and a total of 0 counts as an answer; `reward2` is read only when the
 * total is null or missing.
 */
export function readCheckinResult(reply: unknown) {
  const { total_reward2, reward2 } = readFields(reply)
  return { ...readResultFields(reply), reward2: whole(total_reward2 ?? reward2) }
}
export type CheckinResult = ReturnType<typeof readCheckinResult>

/**
 * `reward`, `penalty_rmb` and `money` are in fen after reading, whereas `reward2` and
 * `penalty_kami` aren't scaled.
 */
export const readCheckinRecord = recordReader({
  id: 0,
  date: '',
  time: '',
  is_buqian: false,
  continue: 0,
  reward: fen,
  reward2: 0,
  penalty_rmb: fen,
  penalty_kami: 0,
  money: fen,
  /** The milestone, in days, that this check-in reached. */
  milestone: 0,
})
export type CheckinRecord = ReturnType<typeof readCheckinRecord>

/** A record as sent: amounts are in yuan, and may be text. */
type Sent<Record> = { [Name in keyof Record]?: unknown }

export interface CheckInOperations {
  /**
   * `milestoneRules` is left out because `readCheckinSummary` builds it; `milestone_progress` is
   * the name it is sent under.
   */
  qdcount: Operation<
    object,
    null,
    Sent<Omit<CheckinSummary, 'milestoneRules'>> & { milestone_progress?: Sent<CheckinMilestone>[] }
  >
  qiandao_dates: Operation<{ month: string }, Sent<CheckinCalendar>>
  qiandao: Operation<object, null, Sent<Omit<CheckinResult, 'msg'>>>
  /** Makes up a missed day of this month, for a fee. */
  buqian: Operation<{ date: string }, null, Sent<Omit<CheckinResult, 'msg'>>>
  qiandao_list: Operation<{ page: number; limit: number }, { total: number; list: Sent<CheckinRecord>[] }>
}
