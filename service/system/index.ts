/*
 * Answers stats_report with success and no data, and keeps nothing.
 */
import type { SystemOperations } from '../../src/api/system/system'
import { ok, type Area } from '../handlers'

export const system: Area<SystemOperations> = () => ({
  stats_report: () => ok(null),
})
