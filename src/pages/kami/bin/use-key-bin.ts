import { formPost } from '@/api/request'
import { confirmOperation, dangerQuestion, showToast } from '@/platform/dialogs'
import { useDangerousOperation } from '@/utils/account/danger'
import { countBin, WHOLE_BIN } from '@/utils/list/bin'
import type { Selection } from '@/utils/list/selection'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'

const GUARD = { purpose: 'recycle_clear', slideTicket: false }

/** Restores or purges entries of the bin. */
export function useKeyBin(selection: Selection, reload: (page?: number) => unknown) {
  const dangerously = useDangerousOperation()
  const { running, once } = useOnce<number | 'many'>()
  const post = reloading(formPost, reload)

  function finishOne(id: number, title: string) {
    showToast({ title })
    selection.drop([id])
    void reload()
  }

  /** Chosen entries may be gone with the others. */
  function finishMany(title: string, page?: number) {
    showToast({ title })
    selection.leave()
    void reload(page)
  }

  const restore = (ids: string) => attempt(post('kami_recycle_restore', { ids }), { refused: '恢复失败' })

  const purge = (ids: string, title: string, question: string, message: string) =>
    dangerously(
      { ...GUARD, ask: () => confirmOperation(dangerQuestion(title, question, '永久删除')), message },
      danger_ticket =>
        attempt(post('kami_recycle_delete', { ids, danger_ticket }), {
          loading: '删除中...',
          refused: '删除失败',
          network: '删除失败，请重试',
        }),
    )

  return {
    running,
    restoreItem: (id: number) => once(id, async () => (await restore(String(id))) && finishOne(id, '恢复成功')),

    batchRestore: () =>
      once('many', async () => {
        const ids = selection.joinedIds('请先选择数据')
        const reply = ids && (await restore(ids))
        if (reply) finishMany(reply.msg || '恢复成功', 1)
      }),

    permanentDelete: (id: number) =>
      once(id, async () => {
        const reply = await purge(
          String(id),
          '永久删除卡密',
          '确定要永久删除该卡密吗？此操作不可恢复！',
          '永久删除 1 个回收站卡密，此操作不可恢复。',
        )
        if (reply) finishOne(id, reply.msg || '已永久删除')
      }),

    batchDelete: () =>
      once('many', async () => {
        const ids = selection.joinedIds('请先选择数据')
        const count = selection.selectedIds.length
        const reply =
          ids &&
          (await purge(
            ids,
            '批量永久删除',
            `确定要永久删除已选的 ${count} 个卡密吗？此操作不可恢复！`,
            `永久删除选中的 ${count} 个回收站卡密，此操作不可恢复。`,
          ))
        if (reply) finishMany(reply.msg || '删除成功', 1)
      }),

    cleanupExpired: () =>
      once('many', async () => {
        if (
          !(await confirmOperation(
            dangerQuestion('清理过期记录', '确定要清理30天前已删除的卡密吗？此操作不可恢复！', '确认清理'),
          ))
        )
          return
        const reply = await attempt(post('kami_recycle_cleanup', {}), { loading: '清理中...', refused: '清理失败' })
        if (reply) finishMany(reply.msg || '清理成功')
      }),

    clearRecycle: () =>
      once('many', async () => {
        const total = await countBin(formPost('kami_recycle_list', { ...WHOLE_BIN, appid: 0, use: 0 }))
        const reply =
          total &&
          (await dangerously(
            {
              ...GUARD,
              ask: () =>
                confirmOperation(
                  dangerQuestion('清空回收站', '确定要永久删除回收站中的所有卡密吗？此操作不可恢复！', '继续清空'),
                ),
              message: `永久删除回收站中的 ${total} 条卡密，此操作不可恢复。`,
            },
            danger_ticket =>
              attempt(post('kami_recycle_clear', { danger_ticket }), {
                loading: '删除中...',
                network: '操作失败，请重试',
              }),
          ))
        if (reply) finishMany(reply.msg || '已清空', 1)
      }),
  }
}
