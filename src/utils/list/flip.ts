import { whileLoading } from '@/platform/dialogs'
import type { Keyed, PagedList } from './paged-list'

/**
 * Asked before an operation that flips a row's state without naming the wanted one. While a reload runs, or after it has
 * failed, the row may show the wrong state and the flip would go the wrong way: the list is loaded first. False when the
 * row is already as the tap wants it, or its state can't be had.
 */
export async function needsFlip<Row extends Keyed>(rows: PagedList<Row>, row: Row, stateOf: (row: Row) => unknown) {
  const outdated = () => rows.loading || rows.failure !== ''
  if (!outdated()) return true
  const shown = stateOf(row)
  await whileLoading(rows.loadList())
  const present = rows.present(row)
  return !outdated() && present !== undefined && stateOf(present) === shown
}
