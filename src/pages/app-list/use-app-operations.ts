/*
 * Switches applications on or off and moves them to the recycle bin, keeping the loaded page in
 * step without fetching it after each success. Single operations post through `reloading`; batches
 * send plain requests through `forEachChosen`, which reports the outcome and returns the ids that
 * worked. Only those ids are then removed by `remove` or changed in the list. Both kinds of
 * deletion end in `remove`, which decides whether a reload is needed after all.
 */
import type { AppRecord, AppSwitch } from '@/api/apps/apps'
import { readTruth } from '@/api/read'
import { formPost } from '@/api/request'
import { confirmOperation, dangerQuestion, showToast, whileLoading } from '@/platform/dialogs'
import { signedInOrTold } from '@/utils/account/ensure-login'
import { needsFlip } from '@/utils/list/flip'
import type { PagedList } from '@/utils/list/paged-list'
import type { Selection } from '@/utils/list/selection'
import { attempt } from '@/utils/request/attempt'
import { reloading } from '@/utils/request/reloading'
import { batchDeleteQuestion } from './app-texts'

const confirmDelete = (title: string, message: string) => confirmOperation(dangerQuestion(title, message))

/** Switching and deleting applications, one or the chosen ones. */
export function useAppOperations(apps: PagedList<AppRecord>, selection: Selection) {
  const post = reloading(formPost, apps.loadList)

  // Takes deleted rows out of the list, the total and the selection, in that order, since the test
  // below compares the new list with the new total. With 10 rows a page and 11 in total, deleting
  // one on page 1 leaves 9 rows and a total of 10. If that page is now the last, 9 differs from 10
  // and the list reloads to fetch the missing row.
  function remove(ids: readonly number[]) {
    apps.list = apps.list.filter(app => !ids.includes(app.id))
    apps.total = Math.max(0, apps.total - ids.length)
    selection.drop(ids)
    // Reload if this page has run empty, or if it is now the last and misses rows that have moved up.
    const outOfReach = apps.page >= apps.totalPages && apps.list.length !== apps.total - (apps.page - 1) * apps.limit
    // A load already under way may have read the rows before they were deleted, so another one
    // follows it.
    if (apps.loading || outOfReach || (apps.total > 0 && !apps.list.length)) void apps.loadList()
  }

  async function toggleApp(app: AppRecord, field: AppSwitch) {
    if (!signedInOrTold() || !(await needsFlip(apps, app, row => row[field]))) return
    const reply = await attempt(post('app_toggle', { id: app.id, field }), {
      loading: '处理中...',
      network: '网络错误',
    })
    if (!reply) return
    apps.change(app, { [field]: readTruth(reply.value, !app[field]) })
    showToast({ title: '操作成功', icon: 'success' })
  }

  async function deleteApp({ id, name }: AppRecord) {
    if (
      !(await confirmDelete('确认删除', `确定要删除应用「${name}」吗？应用将移入回收站，7天内可恢复。`)) ||
      !signedInOrTold()
    )
      return
    const reply = await attempt(post('app_delete', { id }), {
      loading: '删除中...',
      refused: '删除失败',
      network: '网络错误',
    })
    if (!reply) return
    showToast({ title: reply.msg || '已移入回收站', icon: 'success' })
    remove([id])
  }

  /** Sends one request for each chosen application, tells how it went, and gives the ids for which it worked. */
  async function forEachChosen(word: '删除' | '操作', send: (id: number) => Promise<{ code: number }>) {
    // A copy, because `codes` is matched to the ids by position and the selection may change while
    // the requests run.
    const ids = [...selection.selectedIds]
    const codes = await whileLoading(
      Promise.all(
        ids.map(id =>
          send(id).then(
            ({ code }) => code,
            () => Number.NaN,
          ),
        ),
      ),
      `批量${word}中...`,
    )
    // A rejected request was turned into NaN, so one failure doesn't hide the other results. For
    // ids 7, 8 and 9 with codes 0, 3 and NaN, only 7 is done and two failures are reported.
    const done = ids.filter((_, place) => codes[place] === 0)
    const failures = ids.length - done.length
    showToast(
      failures
        ? { title: `${word}完成，${failures} 个失败` }
        : { title: `批量${word}成功 (${ids.length} 个)`, icon: 'success' },
    )
    // NaN means that no code came back, so the request may have worked all the same. Only a reload
    // can show that; a refusal with a code needs none.
    if (codes.some(Number.isNaN)) void apps.loadList()
    return done
  }

  async function batchDelete() {
    if (!selection.joinedIds('请先选择应用')) return
    // Names are known only for rows on the loaded page, so there can be fewer of them than the
    // count passed beside them.
    const names = apps.list.filter(app => selection.selectedIds.includes(app.id)).map(app => app.name)
    if (
      !(await confirmDelete('批量删除', batchDeleteQuestion(names, selection.selectedIds.length))) ||
      !signedInOrTold()
    )
      return
    remove(await forEachChosen('删除', id => formPost('app_delete', { id })))
    selection.selectedIds = []
  }

  async function batchToggle(field: AppSwitch, value: 'y' | 'n') {
    if (!selection.joinedIds('请先选择应用') || !signedInOrTold()) return
    // Names the wanted value, where `toggleApp` sends only the field. Chosen applications outside
    // the loaded page are switched too, but have no row to change here.
    const done = await forEachChosen('操作', id => formPost('app_toggle', { id, field, value }))
    for (const app of apps.list) if (done.includes(app.id)) apps.change(app, { [field]: value === 'y' })
  }

  return { toggleApp, deleteApp, batchDelete, batchToggle }
}
