/*
 * Types the `stats_report` call, whose action may be any text.
 */
import type { Operation } from './operations'

export interface SystemOperations {
  stats_report: Operation<{ action: string, content: string, duration: number }>
}
