import { formPost } from '@/api/request'
import { confirm, showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'
import type { Selection } from '@/utils/list/selection'

/** Moves one key, or the chosen ones, into the recycle bin. */
export function useKeyDeletion(selection: Selection, reload: () => unknown) {
  /** A running deletion disables its own buttons, not the whole screen. */
  const { running: deleting, once } = useOnce<number | 'batch'>()

  async function deleteKeys(ids: readonly number[], title: string, question: string, done: string) {
    if (!(await confirm(question, { title, confirmText: '确认删除' }))) return false
    const forget = () => {
      selection.drop(ids)
      void reload()
    }
    // After a lost reply the keys may be gone too.
    const post = reloading(formPost, forget)
    if (!(await attempt(post('kami_delete', { ids: ids.join(',') }), { refused: '删除失败', network: '请求失败' })))
      return false
    showToast({ title: done })
    forget()
    return true
  }

  return {
    deleting,
    deleteSingle: ({ id }: { id: number }) =>
      once(id, () => deleteKeys([id], '删除卡密', '确定要删除该卡密吗？删除后将移入回收站。', '删除成功')),
    deleteBatch: () =>
      once('batch', async () => {
        const ids = [...selection.selectedIds]
        if (
          ids.length &&
          (await deleteKeys(
            ids,
            '批量删除卡密',
            `确定要删除已选的 ${ids.length} 个卡密吗？删除后将移入回收站。`,
            '批量删除成功',
          ))
        )
          selection.leave()
      }),
  }
}
