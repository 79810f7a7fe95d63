import { formPost } from '@/api/request'
import { confirm, showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import type { Selection } from '@/utils/list/selection'

/** Moves one key, or the chosen ones, into the recycle bin. */
export function useKeyDeletion(selection: Selection, reload: () => unknown) {
  async function deleteKeys(ids: readonly number[], title: string, question: string, done: string) {
    if (!await confirm(question, { title, confirmText: '确认删除' })) return false
    if (!await attempt(formPost('kami_delete', { ids: ids.join(',') }), { loading: '正在处理...', refused: '删除失败', network: '请求失败' })) return false
    showToast({ title: done })
    void reload()
    return true
  }

  return {
    async deleteSingle({ id }: { id: number }) {
      const deleted = await deleteKeys([id], '删除卡密', '确定要删除该卡密吗？删除后将移入回收站。', '删除成功')
      // A batch that still named it would be refused whole.
      if (deleted && selection.selectedIds.includes(id)) selection.toggleSelect(id)
    },
    async deleteBatch() {
      const ids = [...selection.selectedIds]
      if (ids.length && await deleteKeys(ids, '批量删除卡密', `确定要删除已选的 ${ids.length} 个卡密吗？删除后将移入回收站。`, '批量删除成功')) selection.leave()
    },
  }
}
