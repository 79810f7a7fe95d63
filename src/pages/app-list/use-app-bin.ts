/*
 * Runs the recycle bin's operations along one path: ask, post, show the message, reload. The
 * returned functions wrap `restore`, `purge` or `clear` in `run`, and the batch ones first collect
 * the chosen ids through `runOnChosen`. A task signals success by resolving to a message; `run`
 * alone shows it and refreshes the bin.
 */
import { formPost } from '@/api/request'
import { confirmOperation, dangerQuestion, showToast } from '@/platform/dialogs'
import { emit } from '@/platform/events'
import { useDangerousOperation } from '@/utils/account/danger'
import { countBin, WHOLE_BIN } from '@/utils/list/bin'
import type { Selection } from '@/utils/list/selection'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'

/**
 * Shared by `purge` and `clear`, though they post different operations.
 */
const purpose = 'app_recycle_clear'

/** Restores or purges entries of the bin, one operation at a time. */
export function useAppBin(selection: Selection, reload: (page?: number) => unknown) {
  const dangerously = useDangerousOperation()
  const { once } = useOnce()
  // The callback handed to `reloading` also emits the event, so whenever it runs, the application
  // list is told along with the bin.
  const post = reloading(formPost, () => {
    emit('app-list-refresh')
    reload()
  })

  /** The task returns its success message. */
  const run = (many: boolean, task: () => Promise<string | undefined>) =>
    once('bin', async () => {
      const title = await task()
      // A declined question and a failed request both arrive here as no title. The selection and
      // the page then stay as they were, so the user can try again.
      if (!title) return
      showToast({ title })
      if (many) selection.leave()
      // After a batch the page on display may no longer exist, so loading starts at page 1. After
      // a single entry no page is passed.
      void reload(many ? 1 : undefined)
    })

  function runOnChosen(task: (ids: string, count: number) => Promise<string | undefined>) {
    // The ids travel as one joined string, so a batch is a single request. With nothing chosen the
    // string is empty and no task starts.
    const ids = selection.joinedIds('请先选择应用')
    if (ids) void run(true, () => task(ids, selection.selectedIds.length))
  }

  async function restore(ids: string, title: string, message: string) {
    if (!(await confirmOperation({ variant: 'ios', title, message, confirmText: '确认恢复' }))) return undefined
    const reply = await attempt(post('app_recycle_restore', { ids, danger_ticket: '' }), {
      loading: '恢复中...',
      refused: '恢复失败',
      network: '恢复失败，请重试',
    })
    // Restored applications belong in the application list again, so it has to refresh. `purge`
    // needs no such event on success, because its entries were in the bin already.
    if (reply) emit('app-list-refresh')
    return reply && (reply.msg || '恢复成功')
  }

  // The question is passed as a function for `dangerously` to ask, and the request is built only
  // when it hands over the ticket. `question` goes into the confirmation and `message` goes with
  // the purpose.
  async function purge(ids: string, title: string, question: string, message: string) {
    const reply = await dangerously(
      { ask: () => confirmOperation(dangerQuestion(title, question)), message, purpose },
      danger_ticket =>
        attempt(post('app_recycle_delete', { ids, danger_ticket }), {
          loading: '删除中...',
          refused: '永久删除失败',
          network: '永久删除失败，请重试',
        }),
    )
    return reply && (reply.msg || '已永久删除')
  }

  async function clear() {
    // Counted anew so that both texts name the whole bin rather than the loaded page. A count of
    // zero, or none at all, ends here without a question.
    const total = await countBin(formPost('app_recycle_list', WHOLE_BIN))
    if (!total) return undefined
    const reply = await dangerously(
      {
        ask: () =>
          confirmOperation(
            dangerQuestion('清空回收站', `将永久删除回收站中的 ${total} 个应用及关联数据，是否继续？`, '确认清空'),
          ),
        message: `永久删除回收站中的 ${total} 个应用及其关联数据，此操作不可恢复。`,
        purpose,
      },
      danger_ticket =>
        attempt(post('app_recycle_clear', { danger_ticket }), {
          loading: '删除中...',
          refused: '清空失败',
          network: '清空失败，请重试',
        }),
    )
    return reply && (reply.msg || '已清空')
  }

  return {
    restoreItem: (id: number) =>
      run(false, () => restore(String(id), '恢复应用', '恢复后应用及关联数据将重新生效，是否继续？')),
    permanentDelete: (id: number) =>
      run(false, () =>
        purge(
          String(id),
          '永久删除',
          '永久删除后，应用及关联数据均不可恢复。是否继续？',
          '永久删除 1 个回收站应用及其关联数据，此操作不可恢复。',
        ),
      ),
    batchRestore: () =>
      runOnChosen((ids, count) =>
        restore(ids, '批量恢复', `恢复后选中的 ${count} 个应用及关联数据将重新生效，是否继续？`),
      ),
    batchDelete: () =>
      runOnChosen((ids, count) =>
        purge(
          ids,
          '批量永久删除',
          `将永久删除选中的 ${count} 个应用及关联数据，是否继续？`,
          `永久删除选中的 ${count} 个回收站应用及其关联数据，此操作不可恢复。`,
        ),
      ),
    clearRecycle: () => run(true, clear),
  }
}
