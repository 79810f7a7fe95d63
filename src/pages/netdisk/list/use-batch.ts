/*
 * Runs a deletion or a move over the selected files and folders. The folder tree is fetched first,
 * so that the plan can drop items already covered by a selected folder; after the user's
 * confirmation or choice of target, the remaining roots are sent one by one. Finished items then
 * leave the selection, the list reloads and a summary is shown. `batchBusy` spans all of this and
 * turns further batches away.
 */
import { reactive, ref } from 'vue'
import { readFolderEntry, type NetdiskFolderEntry, type NetdiskItem } from '@/api/netdisk/netdisk'
import { readList } from '@/api/read'
import { isErrorPage } from '@/api/request'
import { confirmOperation, dangerQuestion } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import { attempt } from '@/utils/request/attempt'
import { get, post, UNVERIFIED } from '../requests'
import { planBatch, type BatchPlan } from './batch-plan'
import type { Files } from './use-files'

/** Lets the user choose a folder; resolves on cancel or once `move` has finished. */
type ChooseTarget = (
  folders: NetdiskFolderEntry[],
  move: (target: number) => Promise<unknown>,
) => Promise<void> | undefined

/** Moves or deletes the selection, one item at a time. Leaving the page stops it. */
export function useBatch(files: Files, chooseTarget: ChooseTarget) {
  const page = usePage()
  const batchBusy = ref(false)

  async function prepareBatch(carryOut: (plan: BatchPlan) => Promise<unknown>) {
    if (batchBusy.value || files.rows.loading || !files.selection.selectedItems.length) return
    batchBusy.value = true
    // The selection replaces its array on a change and never edits it, so this reference stays as
    // it was during the awaits.
    const snapshot = files.selection.selectedItems
    const tree = await attempt(get('netdisk_folder_list_simple', {}), UNVERIFIED)
    if (tree && !page.gone) await carryOut(planBatch(snapshot, readList(tree.data, readFolderEntry)))
    batchBusy.value = false
  }

  async function runBatch({ roots, isLeft }: BatchPlan, send: (id: number) => Promise<{ code: number }>) {
    const done: NetdiskItem[] = []
    let failed = 0
    let stopped = false
    for (const item of roots) {
      const reply = await send(item.id).catch(() => undefined)
      if (page.gone) return true
      if (reply?.code === 0) done.push(item)
      else failed++
      // A refusal counts as failed and the loop goes on; a lost reply or an error page ends it,
      // because the outcome of that item is unknown.
      stopped = !reply || isErrorPage(reply)
      if (stopped) break
    }
    files.selection.keep(item => isLeft(item, done))
    void files.refresh({ keepSelection: true })
    // With five roots, two done and the third unanswered, it reports 2 succeeded, 1 failed or
    // unverified and 5 - 2 - 1 = 2 not attempted.
    const message =
      `根项成功 ${done.length}，${stopped ? '失败或结果待核实' : '失败'} ${failed}，未执行 ${roots.length - done.length - failed}。` +
      `${stopped ? '网络异常已停止，未自动重试；请刷新核实结果。' : ''}已成功项未回滚；未成功项保留选择（仍存在时可重试）。`
    // Not awaited, so the batch counts as finished while the summary is still open.
    void confirmOperation({
      variant: 'ios',
      title: '批量操作结果',
      message,
      confirmText: '知道了',
      showCancel: false,
      backClosable: true,
    })
    return true
  }

  const confirmBatchDelete = () =>
    prepareBatch(async plan => {
      const message = `已选 ${plan.snapshot.length} 项，归约后执行 ${plan.roots.length} 项。文件夹及全部内容将被删除，相关目录分享失效，无法恢复。逐项执行，失败不会回滚。`
      if ((await confirmOperation(dangerQuestion('批量删除', message))) && !page.gone)
        await runBatch(plan, id => post('netdisk_del', { id }))
    })

  const openBatchMove = () =>
    prepareBatch(async plan =>
      chooseTarget(plan.allowed, parent_id => runBatch(plan, id => post('netdisk_move', { id, parent_id }))),
    )

  return reactive({ batchBusy, confirmBatchDelete, openBatchMove })
}
