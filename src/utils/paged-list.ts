import { computed, reactive, ref, type Ref } from 'vue'
import { showToast } from '@/platform/dialogs'
import { onUnload } from '@/platform/pages'

interface PageReply<Row> { code: number, msg: string, data?: { total?: number, list?: Row[] } }
interface Wanted { page: number, limit: number }

/**
 * A list that the service hands out page by page. Only the newest request is applied, so that the rows always match the
 * controls; the page number moves on when its rows are there, and a page that has run empty gives way to the last one.
 */
export function usePagedList<Row>(
  request: (page: number, limit: number, signal: AbortSignal) => Promise<PageReply<Row>>,
  { limit = 10, refused = '获取失败', network = '网络请求失败' } = {},
) {
  const list = ref([]) as Ref<Row[]>
  const shown = ref<Wanted>({ page: 1, limit })
  const total = ref(0)
  const totalPages = computed(() => Math.max(1, Math.ceil(total.value / shown.value.limit)))
  const loading = ref(false)
  /** Why the last load brought nothing; an empty list says nothing then about the service's. */
  const failure = ref('')

  let newest: AbortController | undefined
  onUnload(() => {
    newest?.abort()
    newest = undefined
  })

  async function loadPage(wanted: Wanted): Promise<void> {
    newest?.abort()
    const mine = newest = new AbortController()
    loading.value = true
    const reply = await request(wanted.page, wanted.limit, mine.signal).catch(() => undefined)
    if (newest !== mine) return
    loading.value = false
    failure.value = reply?.code === 0 ? '' : reply ? reply.msg || refused : network
    if (reply?.code !== 0) return showToast({ title: failure.value })
    total.value = reply.data?.total ?? 0
    const lastPage = Math.max(1, Math.ceil(total.value / wanted.limit))
    if (wanted.page > lastPage) return loadPage({ ...wanted, page: lastPage })
    list.value = reply.data?.list ?? []
    shown.value = wanted
  }

  return reactive({
    list, total, totalPages, loading, failure,
    page: computed(() => shown.value.page),
    limit: computed(() => shown.value.limit),
    /** Loads this page of the list again, or another one. */
    loadList: (page = shown.value.page) => loadPage({ ...shown.value, page }),
    goPage(page: number) {
      if (page >= 1 && page <= totalPages.value && page !== shown.value.page) void loadPage({ ...shown.value, page })
    },
    changePagesize(limit: number) {
      if (limit !== shown.value.limit) void loadPage({ page: 1, limit })
    },
  })
}

export type PagedList<Row> = ReturnType<typeof usePagedList<Row>>
