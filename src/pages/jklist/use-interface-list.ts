/*
 * Loads an application's interfaces page by page and keeps the search form. The form edits search,
 * while requests read applied, so a half-finished change doesn't slip into the next page.
 * Confirming, clearing or resetting goes through apply, which updates applied and loads from page
 * 1. Each page also brings the unopened interfaces and the application's name, which goes into the
 * window title.
 */
import { computed, reactive, ref, watch } from 'vue'
import { readInterface, readOpenable, type OpenableInterface } from '@/api/apps/interfaces'
import { readList, readText } from '@/api/read'
import type { ListFilter } from '@/components/list/list-search-bar.vue'
import { showActionSheet, showToast } from '@/platform/dialogs'
import { onLoad, onShow, useLater, usePage } from '@/platform/pages'
import { needsData, usePagedList } from '@/utils/list/paged-list'
import { backOrHome } from '@/utils/page/navigation'
import { post } from './requests'

/**
 * The position is what the request sends as use, so the order matters.
 */
const useOptions = ['全部', '未激活', '已激活']
/**
 * Copied wherever it is used, so it stays intact as the state that reset returns to.
 */
const START = { keyword: '', searchMode: 'single', searchType: 0, searchMethod: 1, useIndex: 0 }

/** An application's interfaces, opened or not, and their search. Filters apply only once confirmed. */
export function useInterfaceList() {
  const page = usePage()
  const later = useLater()
  // A missing, unreadable or negative id becomes 0, which onLoad takes as a wrong parameter.
  const appId = Math.max(0, Number.parseInt(page.query.id ?? '') || 0)
  const appName = ref('')
  const unopenedList = ref<OpenableInterface[]>([])
  const search = reactive({ ...START })
  let applied = { ...START }

  const interfaces = usePagedList(
    async (page, limit, signal) => {
      const { keyword, useIndex: use, searchType: type, searchMethod } = applied
      // The form's methods are 1 for fuzzy and 2 for exact; the request takes 1 and 0. An empty
      // keyword is sent as undefined.
      const reply = await post(
        'jklist_get',
        { appid: appId, page, limit, use, type, method: searchMethod === 2 ? 0 : 1, kw: keyword || undefined },
        { signal },
      )
      // The paged list looks for its rows under list, so the opened interfaces are put there; the
      // rest of the data stays for onPage.
      return needsData({ ...reply, data: reply.data && { ...reply.data, list: reply.data.opened } })
    },
    {
      read: readInterface,
      limit: 20,
      refused: '加载失败',
      network: '网络错误',
      onPage({ data }) {
        unopenedList.value = readList(data?.unopened, readOpenable)
        appName.value = readText(data?.app_name)
      },
    },
  )

  onLoad(() => {
    // Without a valid id nothing is requested; the user gets a message and is taken back after a
    // second.
    if (appId) return void interfaces.loadList()
    showToast({ title: '参数错误' })
    later(1000, backOrHome)
  })

  function nameWindow() {
    // A hidden page must not change the title of the one on view, so this runs again when the page
    // shows.
    if (page.shown && appName.value) document.title = `接口列表 - ${appName.value}`
  }
  watch(appName, nameWindow)
  onShow(nameWindow)

  const searchFilters = computed((): ListFilter[] => [
    {
      key: 'searchMode',
      label: '搜索模式',
      value: search.searchMode,
      options: [
        { label: '单个', value: 'single' },
        { label: '批量', value: 'batch' },
      ],
    },
    {
      key: 'searchType',
      label: '搜索类型',
      value: search.searchType,
      options: [
        { label: '接口ID', value: 0 },
        { label: '累计调用', value: 2 },
      ],
    },
    {
      key: 'searchMethod',
      label: '匹配方式',
      value: search.searchMethod,
      options: [
        { label: '模糊', value: 1 },
        { label: '精确', value: 2 },
      ],
      hidden: search.searchMode === 'batch',
    },
    { key: 'useIndex', label: '接口状态', type: 'picker', text: useOptions[search.useIndex] },
  ])

  function apply(changes: Partial<typeof START>) {
    // Makes a copy, so later edits of the form don't reach applied.
    applied = { ...applied, ...changes }
    void interfaces.loadList(1)
  }

  const searchEvents = {
    search: () => apply(search),
    confirm: () => apply(search),
    // Drops the keyword alone; the other filters stay as last confirmed.
    clear: () => apply({ keyword: '' }),
    // Object.assign returns the form itself, so this one call resets both the form and applied.
    reset: () => apply(Object.assign(search, START)),
    filterChange: ({ key, value }: { key: string; value: string | number }) => Object.assign(search, { [key]: value }),
    // A dismissed sheet keeps the earlier choice. The new one waits in the form until it is
    // confirmed.
    picker: async () =>
      (search.useIndex = (await showActionSheet(useOptions, { title: '选择接口状态' })) ?? search.useIndex),
  }

  return { appId, appName, interfaces, unopenedList, search, searchFilters, searchEvents }
}
