import { showToast, whileLoading } from '@/platform/dialogs'
import type { Keyed, PagedList } from './paged-list'

/**
 * The row as the service has it. While a reload runs, or after it has failed, the one on the screen may be outdated: its
 * page is loaded first. Undefined when the row can't be had; a toast says why.
 */
export async function currentRow<Row extends Keyed>(rows: PagedList<Row>, row: Row) {
  if (rows.fresh) return row
  await whileLoading(rows.loadList(rows.page))
  if (!rows.fresh) return undefined
  const current = rows.present(row)
  if (!current) showToast({ title: '列表已更新，该记录已不在此页' })
  return current
}

/**
 * Asked before an operation that flips a row's state without naming the wanted one: on an outdated row the flip would go
 * the wrong way. False when the row is already as the tap wants it, or its state can't be had; a toast says so.
 */
export async function needsFlip<Row extends Keyed>(rows: PagedList<Row>, row: Row, stateOf: (row: Row) => unknown) {
  const shown = stateOf(row)
  const current = await currentRow(rows, row)
  if (!current) return false
  const needed = stateOf(current) === shown
  if (!needed) showToast({ title: '状态已是最新，无需重复操作' })
  return needed
}
