import { computed, reactive, ref, type Ref } from 'vue'
import { showToast } from '@/platform/dialogs'
import { onUnload } from '@/platform/pages'

/** What tells the rows of a list apart: people have a uid, everything else an id. */
export type Listed = { id: number } | { uid: number }
export const idOf = (row: Listed) => 'id' in row ? row.id : row.uid

/** Most operations count the rows beside them in `data`; some give the bare rows there, and count them outside. */
interface PageReply<Row> {
  code: number
  msg: string
  data?: Row[] | { total?: number, list?: Row[] } | null
  total?: number
  count?: number
}

function readPage<Row>({ data, total, count }: PageReply<Row>) {
  const page = Array.isArray(data) ? { list: data, total: total ?? count } : data
  return { rows: page?.list ?? [], total: Number(page?.total) || 0 }
}

interface Wanted { page: number, limit: number }

/**
 * A list that the service hands out page by page. Only the newest request is applied, so that the rows always match the
 * controls; the page number moves on when its rows are there, and a page that has run empty gives way to the last one.
 */
export function usePagedList<Row extends Listed>(
  request: (page: number, limit: number, signal: AbortSignal) => Promise<PageReply<Row>>,
  { limit = 10, refused = '获取失败', network = '网络请求失败' } = {},
) {
  const list = ref([]) as Ref<Row[]>
  const total = ref(0)
  const shown = ref<Wanted>({ page: 1, limit })
  const loading = ref(false)
  /** Why the last load brought nothing: the rows, if there are any, are older than the controls. */
  const failure = ref('')

  /** What was asked for last, whether it has come or not. */
  let wanted = shown.value
  let newest: AbortController | undefined
  onUnload(() => {
    newest?.abort()
    newest = undefined
  })

  async function load(changes: Partial<Wanted> = {}): Promise<void> {
    newest?.abort()
    const mine = newest = new AbortController()
    const asked = wanted = { ...wanted, ...changes }
    loading.value = true
    const reply = await request(asked.page, asked.limit, mine.signal).catch(() => undefined)
    if (newest !== mine) return
    loading.value = false
    failure.value = reply?.code === 0 ? '' : reply ? reply.msg || refused : network
    if (reply?.code !== 0) return showToast({ title: failure.value })
    const found = readPage(reply)
    const lastPage = Math.max(1, Math.ceil(found.total / asked.limit))
    if (asked.page > lastPage) return load({ page: lastPage })
    list.value = found.rows
    total.value = found.total
    shown.value = asked
  }

  return reactive({
    list, total, loading, failure,
    page: computed(() => shown.value.page),
    limit: computed(() => shown.value.limit),
    totalPages: computed(() => Math.max(1, Math.ceil(total.value / shown.value.limit))),
    /** Loads a page, or the present one again. */
    loadList: (page = wanted.page) => load({ page }),
    changePagesize: (limit: number) => load({ page: 1, limit }),
    /** Shows what the service has just changed in a row, also when the list was loaded anew since the row was tapped. */
    change(row: Row, changes: Partial<Row>) {
      const present = list.value.find(other => idOf(other) === idOf(row))
      if (present) Object.assign(present, changes)
      // Rows that are still on their way may be older than the change.
      if (loading.value) void load()
    },
  })
}

export type PagedList<Row extends Listed> = ReturnType<typeof usePagedList<Row>>
