import { whileLoading } from '@/platform/dialogs'
import type { Keyed, PagedList } from './paged-list'

/**
 * The row as the service has it. While a reload runs, or after it has failed, the one on the screen may be outdated: the
 * list is loaded first. Undefined when the row can't be had.
 */
export async function currentRow<Row extends Keyed>(rows: PagedList<Row>, row: Row) {
  const outdated = () => rows.loading || rows.failure !== ''
  if (!outdated()) return row
  await whileLoading(rows.loadList())
  return outdated() ? undefined : rows.present(row)
}

/**
 * Asked before an operation that flips a row's state without naming the wanted one: on an outdated row the flip would go
 * the wrong way. False when the row is already as the tap wants it, or its state can't be had.
 */
export async function needsFlip<Row extends Keyed>(rows: PagedList<Row>, row: Row, stateOf: (row: Row) => unknown) {
  const shown = stateOf(row)
  const current = await currentRow(rows, row)
  return current !== undefined && stateOf(current) === shown
}
