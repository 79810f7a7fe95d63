import { computed, reactive, ref, type Ref } from 'vue'
import { readFields, readList, readOptionalNumber, readTruth } from '@/api/read'
import { showFailure } from '@/platform/dialogs'
import { useEvent } from '@/platform/events'
import { onReachBottom, onUnload } from '@/platform/pages'
import type {} from '@/utils/request/doubts'

/** A row's identity: people have a uid, everything else an id. */
export type Listed = { id: number } | { uid: number }
export const idOf = (row: Listed) => ('id' in row ? row.id : row.uid)

/** Rows identified by a text, such as a transfer number, carry it as `key`. */
export type Keyed = Listed | { key: string }
export const keyOf = (row: Keyed) => ('id' in row || 'uid' in row ? idOf(row) : row.key)

/**
 * Most operations return `data: { list, total }`. Some return the rows as `data` with the total beside it, and some
 * only `has_more`.
 */
interface PageReply {
  code: number
  msg: string
  data?: unknown
}

function readPage(reply: PageReply) {
  const { list, total, count, has_more } = Array.isArray(reply.data)
    ? ({ ...readFields(reply), list: reply.data } as Record<string, unknown>)
    : readFields(reply.data)
  return {
    rows: Array.isArray(list) ? list : [],
    total: readOptionalNumber(total ?? count),
    more: has_more === undefined ? undefined : readTruth(has_more),
  }
}

/** Turns a success without `data` into a failure, so that it doesn't show as an empty list. */
export const needsData = <Reply extends PageReply>(reply: Reply): Reply =>
  reply.code === 0 && !reply.data ? { ...reply, code: 1, msg: '' } : reply

interface Wanted {
  page: number
  limit: number
}

export interface ListOptions<Row, Reply> {
  /** Converts a raw row; returning undefined drops it. */
  read?: (row: unknown) => Row | undefined
  limit?: number
  refused?: string
  network?: string
  /** No toast: the page shows `failure` itself. */
  quiet?: boolean
  /** Appends pages instead of replacing them: on a tap at the list's foot, or also on scrolling to the end. */
  grow?: 'tap' | 'scroll'
  /** Called with each applied reply, for data that comes beside the rows. */
  onPage?: (reply: Reply, page: number) => void
}

/**
 * A paged list. Only the newest request is applied, so the rows always match the filters. The page number changes when
 * its rows arrive, and a page beyond the end falls back to the last one.
 */
export function usePagedList<Row extends Keyed, Reply extends PageReply = PageReply>(
  request: (page: number, limit: number, signal: AbortSignal) => Promise<Reply>,
  {
    read = row => row as Row,
    limit = 10,
    refused = '获取失败',
    network = '网络请求失败',
    quiet,
    grow,
    onPage,
  }: ListOptions<Row, Reply> = {},
) {
  const list = ref([]) as Ref<Row[]>
  const total = ref(0)
  const hasMore = ref(false)
  const shown = ref<Wanted>({ page: 1, limit })
  const loading = ref(false)
  /** Why the last load failed; any rows still shown are stale. */
  const failure = ref('')

  /** The page last requested, loaded or not. */
  const wanted = ref(shown.value)
  /** The current or failed load appends a page, so the rows shown are still valid. */
  const adding = computed(() => grow !== undefined && wanted.value.page > 1)
  /** The load or refresh that is running. */
  let newest: AbortController | undefined
  let newestLoad: Promise<void> | undefined
  onUnload(() => {
    newest?.abort()
    newest = undefined
  })

  function succeeded(reply?: Reply): reply is Reply {
    failure.value = reply?.code === 0 ? '' : reply ? reply.msg || refused : network
    if (!quiet) showFailure(failure.value)
    return !failure.value
  }

  /** A load that a newer one replaces ends with that one. */
  const load = (changes?: Partial<Wanted>) => (newestLoad = run(changes))

  async function run(changes: Partial<Wanted> = {}): Promise<void> {
    newest?.abort()
    const mine = (newest = new AbortController())
    const asked = (wanted.value = { ...wanted.value, ...changes })
    loading.value = true
    const reply = await request(asked.page, asked.limit, mine.signal).catch(() => undefined)
    if (newest !== mine) return newest && newestLoad
    newest = undefined
    loading.value = false
    if (!succeeded(reply)) return
    const found = readPage(reply)
    const lastPage = Math.max(1, Math.ceil((found.total ?? 0) / asked.limit))
    if (!grow && asked.page > lastPage) return load({ page: lastPage })
    // New rows at the top push rows that are already shown into the next page: skip the duplicates.
    const kept = adding.value ? list.value : []
    const known = new Set(kept.map(keyOf))
    list.value = [...kept, ...readList(found.rows, read).filter(row => !known.has(keyOf(row)))]
    total.value = found.total ?? list.value.length
    hasMore.value =
      list.value.length > 0 &&
      (found.more ?? (found.total === undefined ? found.rows.length >= asked.limit : asked.page < lastPage))
    shown.value = asked
    onPage?.(reply, asked.page)
  }

  /** Reloads what is shown, every page of a growing list, while the rows and the scroll position stay as they are. */
  async function refresh() {
    if (loading.value || !list.value.length) return load(grow && { page: 1 })
    const { page, limit } = (wanted.value = shown.value)
    newest?.abort()
    const mine = (newest = new AbortController())
    const first = grow ? 1 : page
    const replies: (Reply | undefined)[] = await Promise.all(
      Array.from({ length: page - first + 1 }, (_, place) =>
        request(first + place, limit, mine.signal).catch(() => undefined),
      ),
    )
    if (newest !== mine) return newest && newestLoad
    newest = undefined
    if (!replies.every(succeeded)) return void (wanted.value = { page: first, limit })
    const pages = replies.map(readPage)
    const rows = pages.flatMap(({ rows }) => readList(rows, read))
    // The page that is shown may be gone: loading finds the last one.
    if (!grow && !rows.length) return load()
    list.value = [...new Map(rows.map(row => [keyOf(row), row])).values()]
    total.value = pages[0]?.total ?? list.value.length
    // Either sign is enough: what a page says of itself may leave out the others.
    hasMore.value = Boolean(pages.at(-1)?.more) || list.value.length < total.value
    replies.forEach((reply, place) => onPage?.(reply, first + place))
  }

  /** Loads the next page, or retries the one that failed. */
  async function loadMore() {
    if (loading.value) return
    if (failure.value) await load()
    else if (hasMore.value) await load({ page: shown.value.page + 1 })
  }
  if (grow === 'scroll') onReachBottom(loadMore)
  // An empty list too: its first rows may have come.
  useEvent('figures-outdated', () => void (newestLoad && refresh()))

  /** A row as the list has it now: every load makes new row objects. */
  const present = (row: Row) => list.value.find(other => keyOf(other) === keyOf(row))

  return reactive({
    list,
    total,
    hasMore,
    loading,
    failure,
    adding,
    loadMore,
    refresh,
    present,
    grows: grow !== undefined,
    /** The rows are as the service had them a moment ago: no load is running, and the last one has succeeded. */
    fresh: computed(() => !loading.value && !failure.value),
    page: computed(() => shown.value.page),
    limit: computed(() => shown.value.limit),
    totalPages: computed(() => Math.max(1, Math.ceil(total.value / shown.value.limit))),
    /** Waits for the load that is running, or starts one. */
    ready: () => (loading.value && newestLoad) || load(),
    /** Loads a page, by default the current one; a growing list restarts at page 1. */
    loadList: (page = grow ? 1 : wanted.value.page) => load({ page }),
    changePagesize: (limit: number) => load({ page: 1, limit }),
    /** Applies a confirmed change to a row, also if the list was reloaded since the row was tapped. */
    change(row: Row, changes: Partial<Row>) {
      Object.assign(present(row) ?? {}, changes)
      // What is in flight may predate the change, so restart it.
      if (loading.value) void load()
      else if (newest) void refresh()
    },
  })
}

export type PagedList<Row extends Keyed> = ReturnType<typeof usePagedList<Row>>
