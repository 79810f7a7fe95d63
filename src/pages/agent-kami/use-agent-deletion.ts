import type { ClearScope } from '@/api/resellers/resellers'
import { showActionSheet, showToast } from '@/platform/dialogs'
import { askFirst, developerPost } from '@/utils/agent/developer'
import { attempt } from '@/utils/request/attempt'
import { reloading } from '@/utils/request/reloading'
import { TEXTS, type Reach } from './key-requests'

const clearings: { scope: ClearScope; label: string; keys: string }[] = [
  { scope: 'all', label: '清空所有卡密', keys: '全部' },
  { scope: 'used', label: '清空已使用', keys: '已使用' },
  { scope: 'unused', label: '清空未使用', keys: '未使用' },
  { scope: 'expired', label: '清空已过期', keys: '已过期' },
]

/** Deletes one key of a reseller, or all of a kind. No recycle bin keeps them. */
export function useAgentDeletion({ agent_uid, allKeys, selection, reload }: Reach) {
  /** Also called after a lost reply, since the keys may have been deleted anyway. */
  function forget(gone: readonly number[]) {
    selection.drop(gone)
    reload()
  }

  function done(title: string, gone: readonly number[]) {
    showToast({ title, icon: 'success' })
    forget(gone)
  }

  async function deleteSingle({ id }: { id: number }) {
    if (!(await askFirst('确认删除', '删除后不可恢复，确定删除该卡密吗？', { danger: true }))) return
    const post = reloading(developerPost, () => forget([id]))
    if (await attempt(post('app_agent_kami_delete', { agent_uid, id }), TEXTS)) done('删除成功', [id])
  }

  async function openGlobalActionSheet() {
    const place = await showActionSheet(
      clearings.map(({ label }) => label),
      { title: '全局管理（不可恢复，谨慎操作）', itemColor: 'var(--danger)' },
    )
    const clearing = clearings[place ?? -1]
    if (
      !clearing ||
      !(await askFirst(
        `确认${clearing.label}`,
        `将清空${allKeys}${clearing.keys}卡密。\n此操作不可恢复，确定继续吗？`,
        { danger: true },
      ))
    )
      return
    // Any of the chosen keys may be gone with the others.
    const post = reloading(developerPost, () => forget(selection.selectedIds))
    if (await attempt(post('app_agent_kami_clear', { agent_uid, scope: clearing.scope }), TEXTS))
      done('清空成功', selection.selectedIds)
  }

  return { deleteSingle, openGlobalActionSheet }
}
