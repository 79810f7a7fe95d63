/*
 * Carries out switching, deleting and batch actions on the opened interfaces. A switch shows at
 * once and is put right when the replies are in; deletions and batch changes ask first and, once
 * they succeed, go through finish, which tidies the selection and reloads the list. Batch actions
 * work on a copy of the selected ids, so what was confirmed is what gets sent.
 */
import type { InterfaceRecord } from '@/api/apps/interfaces'
import { readTruth } from '@/api/read'
import { showActionSheet } from '@/platform/dialogs'
import { needsFlip } from '@/utils/list/flip'
import type { PagedList } from '@/utils/list/paged-list'
import type { Selection } from '@/utils/list/selection'
import { attempt } from '@/utils/request/attempt'
import { reloading } from '@/utils/request/reloading'
import { post, sayDone, showConfirmDialog, texts } from './requests'

/** Switching and deleting opened interfaces, one or many. */
export function useInterfaceOperations(
  interfaces: PagedList<InterfaceRecord>,
  selection: Selection,
  openBatchRenew: (ids: number[]) => void,
) {
  const reload = () => interfaces.loadList()
  const change = reloading(post, reload)
  const deleting = texts('删除失败', '删除中...')

  /**
   * Each tap sends its own request, which only says "switch". When several were under way, their replies may come in any
   * order, so the list is loaded anew.
   */
  const underWay = new Map<number, { now: number; most: number }>()

  async function toggleActive(tapped: InterfaceRecord) {
    if (!(await needsFlip(interfaces, tapped, ({ active }) => active))) return
    // Looks the record up in the list at the time of each call, since it may have been replaced
    // during the wait; the tapped one serves if it is gone.
    const show = (active: boolean) => Object.assign(interfaces.present(tapped) ?? tapped, { active })
    const { id, active: old } = interfaces.present(tapped) ?? tapped
    const taps = underWay.get(id) ?? { now: 0, most: 0 }
    underWay.set(id, taps)
    // now counts the requests still open, most the highest number open at once. Two quick taps
    // give most 2: the first reply brings now to 1 and stops below, the second brings it to 0 and
    // reloads the list.
    taps.most = Math.max(taps.most, ++taps.now)
    show(!old)
    const reply = await attempt(change('jk_active', { id }), texts('操作失败'))
    // Only the last reply settles the state; an earlier one would overwrite what a later tap
    // shows.
    if (--taps.now) return
    underWay.delete(id)
    if (taps.most > 1) void reload()
    else if (reply) interfaces.change(tapped, { active: readTruth(reply.active ?? !old) })
    else show(old)
  }

  // Handled ids leave the selection, so a following batch action doesn't include them again.
  function finish(ids: readonly number[], said: string) {
    sayDone(said)
    selection.drop(ids)
    void reload()
  }

  async function deleteSingle({ id, program_name }: InterfaceRecord) {
    if (!(await showConfirmDialog('确认删除', `确定要删除接口「${program_name}」吗？`))) return
    if (await attempt(change('jk_del', { id }), deleting)) finish([id], '删除成功')
  }

  /** The selected interfaces; shows a toast when there are none. */
  const chosenIds = () => (selection.joinedIds('请先选择接口') ? [...selection.selectedIds] : undefined)

  async function deleteBatch() {
    const ids = chosenIds()
    if (!ids || !(await showConfirmDialog('批量删除', `确定要删除选中的 ${ids.length} 个接口吗？`))) return
    // The ids travel as JSON text in one field: 3 and 5 are sent as "[3,5]".
    if (await attempt(change('jk_batch_del', { ids: JSON.stringify(ids) }), deleting)) finish(ids, '删除成功')
  }

  // 'y' activates and 'n' bans; the dialog's wording follows the same flag as the request.
  async function batchActive(ids: number[], active: 'y' | 'n') {
    const word = active === 'y' ? '激活' : '封禁'
    if (!(await showConfirmDialog(`批量${word}`, `确定要批量${word}选中的 ${ids.length} 个接口吗？`))) return
    if (await attempt(change('jk_batch_active', { ids: JSON.stringify(ids), active }), texts('操作失败', '操作中...')))
      finish(ids, '操作成功')
  }

  async function openBatchActionSheet() {
    const ids = chosenIds()
    if (!ids) return
    const chosen = await showActionSheet(['批量激活', '批量封禁', '批量续费'], {
      title: `批量操作（已选 ${ids.length} 项）`,
    })
    // The sheet gives the position: 0 activates, 1 bans, 2 hands the ids to the renewal, and
    // undefined means that it was dismissed. Testing for undefined matters, as 0 is a real choice.
    if (chosen === 2) openBatchRenew(ids)
    else if (chosen !== undefined) await batchActive(ids, chosen ? 'n' : 'y')
  }

  return { toggleActive, deleteSingle, deleteBatch, openBatchActionSheet }
}
