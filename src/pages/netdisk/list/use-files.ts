import { reactive, ref, shallowRef } from 'vue'
import { readCrumb, readNetdiskConfig, readNetdiskItem, type Crumb, type NetdiskItem } from '@/api/netdisk/netdisk'
import type { ApiReply, OperationName } from '@/api/operations'
import { readList } from '@/api/read'
import { queryGet, wentUnanswered } from '@/api/request'
import { usePage } from '@/platform/pages'
import { needsData, usePagedList } from '@/utils/list/paged-list'
import { attempt, type AttemptTexts } from '@/utils/request/attempt'
import { signedIn } from '@/utils/request/signed-in'
import { get, UNVERIFIED } from '../requests'
import { useFileSelection } from './use-file-selection'

/** What the netdisk shows: its figures, and one folder or the results of one search. */
export function useFiles() {
  const page = usePage()
  const config = shallowRef(readNetdiskConfig({}))
  let newestConfig = 0

  async function loadConfig() {
    const mine = ++newestConfig
    const reply = await signedIn(queryGet)('netdisk_config', {}).catch(() => undefined)
    if (mine === newestConfig && reply?.code === 0 && reply.data) config.value = readNetdiskConfig(reply.data)
  }

  const parentId = ref(0)
  const directoryPath = shallowRef<Crumb[]>([])
  const keyword = ref('')
  const searchTypeIndex = ref(0)
  /** The search that the list shows; what is only typed waits for its confirmation. */
  const searched = shallowRef<{ kw: string; type?: number; method?: 1 }>({ kw: '' })

  const rows = usePagedList<NetdiskItem, ApiReply<'netdisk_list'>>(
    (page, limit, signal) =>
      get('netdisk_list', { page, limit, parent_id: parentId.value, ...searched.value }, { signal }).then(needsData),
    { read: readNetdiskItem, limit: 20, grow: 'scroll', refused: '加载失败', network: '网络错误', onPage: takePage },
  )
  const selection = useFileSelection((): NetdiskItem[] => rows.list)

  function takePage({ data }: ApiReply<'netdisk_list'>) {
    const path = readList(data?.path, readCrumb)
    // A reply without this folder's path must not show the root while uploads go elsewhere.
    if ((path.at(-1)?.id ?? 0) === parentId.value) directoryPath.value = path
    if (!rows.hasMore) selection.keepLoaded()
  }

  async function loadList({ keepSelection = false } = {}) {
    if (page.gone) return
    if (!keepSelection) selection.exitSelection()
    await rows.loadList()
  }

  const refresh = (options?: Parameters<typeof loadList>[0]) => Promise.all([loadConfig(), loadList(options)])

  function searchFiles() {
    searched.value = keyword.value ? { kw: keyword.value, type: searchTypeIndex.value, method: 1 } : { kw: '' }
    rows.list = []
    return loadList()
  }

  /** Breadcrumb, list and upload target change together, even if the folder fails to load. */
  function enterFolder(path: Crumb[]) {
    directoryPath.value = path
    parentId.value = path.at(-1)?.id ?? 0
    keyword.value = ''
    return searchFiles()
  }

  /** For a folder found by search, only the list's reply knows its parents. */
  const openFolder = ({ id, parent_id, filename }: NetdiskItem) =>
    enterFolder([...(parent_id === parentId.value ? directoryPath.value : []), { id, name: filename }])

  /** Awaits a change and reloads, after a lost reply too. */
  async function change<Name extends OperationName>(
    request: Promise<ApiReply<Name>>,
    texts: AttemptTexts = UNVERIFIED,
  ) {
    const reply = await attempt(request, texts)
    if (reply || (await wentUnanswered(request))) void refresh()
    return reply
  }

  return reactive({
    config,
    rows,
    selection,
    parentId,
    directoryPath,
    keyword,
    searchTypeIndex,
    searched,
    loadConfig,
    refresh,
    searchFiles,
    enterFolder,
    openFolder,
    change,
    goParent: () => enterFolder(directoryPath.value.slice(0, -1)),
  })
}

export type Files = ReturnType<typeof useFiles>
