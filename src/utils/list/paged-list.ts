import { computed, reactive, ref, type Ref } from 'vue'
import { readFields, readFlag, readList, readOptionalNumber } from '@/api/read'
import { showToast } from '@/platform/dialogs'
import { onReachBottom, onUnload } from '@/platform/pages'

/** What tells the rows of a list apart: people have a uid, everything else an id. */
export type Listed = { id: number } | { uid: number }
export const idOf = (row: Listed) => 'id' in row ? row.id : row.uid

/** Rows that are known by a text, such as the number of a transfer, carry it as `key`. */
export type Keyed = Listed | { key: string }
export const keyOf = (row: Keyed) => 'id' in row || 'uid' in row ? idOf(row) : row.key

/** Most operations count the rows beside them in `data`; some give the bare rows there, and count them outside. Some only say whether there are more. */
interface PageReply { code: number, msg: string, data?: unknown }

function readPage(reply: PageReply) {
  const { list, total, count, has_more } = Array.isArray(reply.data) ? { ...readFields(reply), list: reply.data } as Record<string, unknown> : readFields(reply.data)
  return { rows: Array.isArray(list) ? list : [], total: readOptionalNumber(total ?? count), more: has_more === undefined ? undefined : readFlag(has_more) }
}

/** For operations whose success always brings `data`: without it, it is a failure and not an empty list. */
export const needsData = <Reply extends PageReply>(reply: Reply): Reply => reply.code === 0 && !reply.data ? { ...reply, code: 1, msg: '' } : reply

interface Wanted { page: number, limit: number }

export interface ListOptions<Row, Reply> {
  /** Makes a record of what the service sent; a row that gives none is left out. */
  read?: (row: unknown) => Row | undefined
  limit?: number
  refused?: string
  network?: string
  /** Leaves it to the page to show `failure`. */
  quiet?: boolean
  /** Further pages join the rows shown instead of replacing them: at a tap on the list's foot, or also when the page is scrolled to its end. */
  grow?: 'tap' | 'scroll'
  /** Hears each good reply that is applied, for what it brings beside the rows. */
  onPage?: (reply: Reply, page: number) => void
}

/**
 * A list that the service hands out page by page. Only the newest request is applied, so that the rows always match the
 * controls; the page number moves on when its rows are there, and a page that has run empty gives way to the last one.
 */
export function usePagedList<Row extends Keyed, Reply extends PageReply = PageReply>(
  request: (page: number, limit: number, signal: AbortSignal) => Promise<Reply>,
  { read = row => row as Row, limit = 10, refused = '获取失败', network = '网络请求失败', quiet, grow, onPage }: ListOptions<Row, Reply> = {},
) {
  const list = ref([]) as Ref<Row[]>
  const total = ref(0)
  const hasMore = ref(false)
  const shown = ref<Wanted>({ page: 1, limit })
  const loading = ref(false)
  /** Why the last load brought nothing: the rows, if there are any, are older than the controls. */
  const failure = ref('')

  /** What was asked for last, whether it has come or not. */
  const wanted = ref(shown.value)
  /** The load, running or failed, would add to rows that are right as they stand. */
  const adding = computed(() => grow !== undefined && wanted.value.page > 1)
  let newest: AbortController | undefined
  onUnload(() => {
    newest?.abort()
    newest = undefined
  })

  async function load(changes: Partial<Wanted> = {}): Promise<void> {
    newest?.abort()
    const mine = newest = new AbortController()
    const asked = wanted.value = { ...wanted.value, ...changes }
    loading.value = true
    const reply = await request(asked.page, asked.limit, mine.signal).catch(() => undefined)
    if (newest !== mine) return
    loading.value = false
    failure.value = reply?.code === 0 ? '' : reply ? reply.msg || refused : network
    if (reply?.code !== 0) return quiet ? undefined : showToast({ title: failure.value })
    const found = readPage(reply)
    const lastPage = Math.max(1, Math.ceil((found.total ?? 0) / asked.limit))
    if (!grow && asked.page > lastPage) return load({ page: lastPage })
    // What was added at the top meanwhile pushes rows that are shown already into the next page.
    const kept = adding.value ? list.value : []
    const known = new Set(kept.map(keyOf))
    list.value = [...kept, ...readList(found.rows, read).filter(row => !known.has(keyOf(row)))]
    total.value = found.total ?? list.value.length
    hasMore.value = found.rows.length > 0 && (found.more ?? (found.total === undefined ? found.rows.length >= asked.limit : asked.page < lastPage))
    shown.value = asked
    onPage?.(reply, asked.page)
  }

  /** Brings all the rows that a growing list shows up to date, so that the reader keeps his place. */
  async function refresh() {
    if (loading.value || !list.value.length) return load({ page: 1 })
    const { page, limit } = shown.value
    const mine = newest = new AbortController()
    const replies = await Promise.all(Array.from({ length: page }, (_, before) => request(before + 1, limit, mine.signal).catch(() => undefined)))
    if (newest !== mine) return
    const good = replies.filter(reply => reply?.code === 0) as Reply[]
    if (good.length < page) return load({ page: 1 })
    const pages = good.map(readPage)
    list.value = [...new Map(pages.flatMap(({ rows }) => readList(rows, read)).map(row => [keyOf(row), row])).values()]
    total.value = pages[0]?.total ?? list.value.length
    hasMore.value = pages.at(-1)?.more ?? list.value.length < total.value
    failure.value = ''
    good.forEach((reply, before) => onPage?.(reply, before + 1))
  }

  /** The next page, or the one that failed. */
  async function loadMore() {
    if (loading.value) return
    if (failure.value) await load()
    else if (hasMore.value) await load({ page: shown.value.page + 1 })
  }
  if (grow === 'scroll') onReachBottom(loadMore)

  /** A row as the list has it now: every load makes new row objects. */
  const present = (row: Row) => list.value.find(other => keyOf(other) === keyOf(row))

  return reactive({
    list, total, hasMore, loading, failure, adding, loadMore, refresh, present,
    grows: grow !== undefined,
    page: computed(() => shown.value.page),
    limit: computed(() => shown.value.limit),
    totalPages: computed(() => Math.max(1, Math.ceil(total.value / shown.value.limit))),
    /** Loads a page, or the present one again; a growing list begins anew. */
    loadList: (page = grow ? 1 : wanted.value.page) => load({ page }),
    changePagesize: (limit: number) => load({ page: 1, limit }),
    /** Shows what the service has just changed in a row, also when the list was loaded anew since the row was tapped. */
    change(row: Row, changes: Partial<Row>) {
      Object.assign(present(row) ?? {}, changes)
      // Rows that are still on their way may be older than the change.
      if (loading.value) void load()
    },
  })
}

export type PagedList<Row extends Keyed> = ReturnType<typeof usePagedList<Row>>
