import type { Operation } from './operations'

export interface CheckinSummary {
  /** The number 1 once today's check-in is done. */
  is_qd_today: number
}

export interface CheckInOperations {
  qdcount: Operation<object, null, CheckinSummary>
}
