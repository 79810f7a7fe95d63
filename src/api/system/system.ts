/*
 * Types the `stats_report` call and limits its action to the names in `StatsAction`.
 */
import type { Operation } from '../operations'

export type StatsAction =
  | 'launch'
  | 'active'
  | 'heartbeat'
  | 'duration'
  | 'inactive'
  | 'ad_click'
  | 'ad_duration'
  | 'logout'

export interface SystemOperations {
  /** `duration` in whole seconds. */
  stats_report: Operation<{ action: StatsAction; content: string; duration: number }>
}
