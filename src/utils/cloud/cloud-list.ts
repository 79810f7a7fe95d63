import { reactive, ref } from 'vue'
import { readAppChoice, type AppChoice } from '@/api/apps/apps'
import { readCloudState, type CloudState } from '@/api/apps/cloud'
import { readFields, readList } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import { showToast, whileLoading } from '@/platform/dialogs'
import { onPullDownRefresh, onShow } from '@/platform/pages'
import { usePagedList } from '@/utils/list/paged-list'
import { push } from '@/utils/page/navigation'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'
import { signedIn } from '@/utils/request/signed-in'

/** The prefix of the operation names. */
export type CloudKind = 'app_variable' | 'app_cloud_function'
export interface CloudRow {
  id: number
  state: CloudState
}

export const cloudGet = signedIn(queryGet)
export const cloudPost = signedIn(formPost)

/** The list of variables or functions, reloaded whenever its page shows. `editor` is the route of their form. */
export function useCloudList<Row extends CloudRow>(kind: CloudKind, read: (row: unknown) => Row, editor: string) {
  const filter = reactive({ keyword: '', appid: 0 })
  /** Undefined until the first page has loaded. */
  const apps = ref<AppChoice[]>()
  /** Later pages use the search of the first page, whatever was typed since. */
  let searched = { ...filter }

  const rows = usePagedList(
    (page, limit, signal) => {
      if (page === 1) searched = { ...filter }
      return cloudGet(`${kind}_list`, { ...searched, page, limit }, { signal })
    },
    {
      read,
      grow: 'scroll',
      refused: '操作失败',
      onPage({ data }) {
        const given = readFields(data).apps
        apps.value = given ? readList(given, readAppChoice) : (apps.value ?? [])
      },
    },
  )
  onShow(() => rows.loadList())
  onPullDownRefresh(() => rows.loadList())

  function selectApp(id: number) {
    if (id === filter.appid) return
    filter.appid = id
    void rows.loadList()
  }

  async function openAdd() {
    if (!apps.value) await whileLoading(rows.ready())
    const appid = filter.appid || apps.value?.[0]?.id
    if (appid) void push(editor, { appid })
    else if (apps.value) showToast({ title: '请先创建应用' })
  }

  const { running, once } = useOnce<number>()
  const post = reloading(cloudPost, rows.loadList)

  const toggleState = (row: Row) =>
    once(row.id, async () => {
      const state = row.state === 'y' ? 'n' : 'y'
      const reply = await attempt(post(`${kind}_toggle`, { id: row.id, state }))
      if (!reply) return
      rows.change(row, { state: readCloudState(reply.data?.state || state) } as Partial<Row>)
      showToast({ title: reply.msg || '操作成功', icon: 'success' })
    })

  /** True when it was deleted. */
  async function deleteItem({ id }: Row) {
    const reply = await attempt(post(`${kind}_delete`, { id }))
    if (!reply) return false
    showToast({ title: reply.msg || '删除成功', icon: 'success' })
    void rows.loadList()
    return true
  }

  return {
    filter,
    apps,
    rows,
    running,
    once,
    selectApp,
    openAdd,
    toggleState,
    deleteItem,
    openEdit: ({ id }: Row) => push(editor, { id }),
  }
}

export type CloudList<Row extends CloudRow> = ReturnType<typeof useCloudList<Row>>
