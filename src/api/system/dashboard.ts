/*
 * Reads the dashboard's figures and lists, and the smaller set for the home-screen widget. One
 * `visualization_data` reply is read in parts that treat gaps differently: `readSummary` and
 * `readCardStatus` leave a missing figure undefined, so it can be merged over earlier values,
 * while `readDashboardLists` always yields complete lists. In `card_trend`, labels and both series
 * belong together by index, so no reader may drop a day from just one of them.
 */
import type { Operation } from '../operations'
import { listReader, partialReader, readFields, readId, readNumber, readText, recordReader, texts } from '../read'

export interface AccountSummary {
  apps: number
  agents: number
  cards: number
  today_created_cards: number
  today_used_cards: number
  /** Yuan with two decimals. */
  balance: string
  membership: string
}

/** A figure missing from the reply stays undefined, so that the last known one is kept. */
export const readSummary = partialReader<Partial<AccountSummary>>({
  ...texts('balance', 'membership'),
  apps: readNumber,
  agents: readNumber,
  cards: readNumber,
  today_created_cards: readNumber,
  today_used_cards: readNumber,
})

export interface CardStatus {
  used: number
  unused: number
  total: number
}
/**
 * Partial like `readSummary`: spreading the result over old figures needs care, because a key that
 * holds undefined overwrites.
 */
export const readCardStatus = partialReader<Partial<CardStatus>>({
  used: readNumber,
  unused: readNumber,
  total: readNumber,
})

/**
 * A missing figure counts as 0 here, as regions are replaced whole and not merged.
 */
const readRegionStats = recordReader({ customers: 0, cards: 0 })
export type RegionStats = ReturnType<typeof readRegionStats>
export type Regions = Record<string, RegionStats>
const readRegions = (value: unknown): Regions =>
  Object.fromEntries(Object.entries(readFields(value)).map(([name, stats]) => [name, readRegionStats(stats)]))

/** A day without a value keeps its index. */
const byDay =
  <Value>(read: (value: unknown) => Value) =>
  (days: unknown) =>
    Array.isArray(days) ? days.map(day => read(day)) : []

const readApiCalls = listReader(recordReader({ id: readId, name: '', total: 0 }))

/** The lists, which every reply replaces whole. */
export const readDashboardLists = recordReader({
  card_trend: recordReader({ labels: byDay(readText), generated: byDay(readNumber), used: byDay(readNumber) }),
  recent_cards: listReader(recordReader({ kami: '', used: false, abnormal: false })),
  // Busiest first: totals 3, 9, 5 come out as 9, 5, 3. The sort reorders the list that
  // `readApiCalls` returns, not the reply.
  api_calls: (value: unknown) => readApiCalls(value).sort((one, other) => other.total - one.total),
  agent_rank: listReader(recordReader({ uid: readId, qq: '', power_name: '', kmrmb: '0.00' })),
  province_stats: readRegions,
  country_stats: readRegions,
})

/**
 * The two blocks that `readDashboardLists` doesn't cover are added here, since they have their own
 * readers.
 */
export type VisualizationData = ReturnType<typeof readDashboardLists> & {
  summary: AccountSummary
  card_status: CardStatus
}

/** Passed to the home-screen widget as it is, unknown fields included. */
export interface DesktopWidgetData {
  wallet: { available_balance: string }
  checkin: { signed_today: boolean; current_streak: number }
  notifications: { total_unread: number }
  user: { name: string }
}

/**
 * A missing balance reads as "--", which keeps unknown apart from a real zero; the streak and
 * unread count fall back to 0.
 */
export const readWidgetFigures = recordReader({
  wallet: recordReader({ available_balance: '--' }),
  checkin: recordReader({ signed_today: false, current_streak: 0 }),
  notifications: recordReader({ total_unread: 0 }),
})
export type WidgetFigures = ReturnType<typeof readWidgetFigures>

export interface DashboardOperations {
  visualization_data: Operation<object, VisualizationData>
  app_desktop_widget_data: Operation<object, DesktopWidgetData>
}
