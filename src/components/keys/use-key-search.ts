/*
 * Keeps one search state for a key list and derives from it the filter controls, the placeholder
 * and the fields of a list request. A change to `search` updates the first two by itself, while
 * the request fields are read when asked for.
 */
import { computed } from 'vue'
import type { KeyListFields } from '@/api/keys/card-keys'
import type { ListFilter } from '@/components/list/list-search-bar.vue'
import { useSearch } from '@/utils/list/list-search'

/** What the developer looks for, as the search bar shows it and as the service takes it. */
export function useKeySearch({ hint = '搜索卡密或备注', moreStates = [] as string[] } = {}) {
  // The position is the value sent as `use`, so the order matters: the four fixed states take 0 to
  // 3, and the first of `moreStates` gets 4.
  const useOptions = ['全部状态', '未使用', '已使用', '已过期', ...moreStates].map((label, value) => ({ label, value }))
  const { search, searchEvents } = useSearch({
    keyword: '',
    searchMode: 'single' as 'single' | 'batch',
    searchType: 2,
    searchMethod: 1,
    useIndex: 0,
  })

  // Batch mode hides the matching method but keeps its value, which `searchFields` still sends.
  const filters = computed((): ListFilter[] => [
    {
      key: 'searchMode',
      label: '搜索模式',
      value: search.searchMode,
      options: [
        { label: '单条搜索', value: 'single' },
        { label: '批量搜索', value: 'batch' },
      ],
    },
    {
      key: 'searchType',
      label: '搜索类型',
      value: search.searchType,
      options: [
        { label: '卡密ID', value: 1 },
        { label: '卡密', value: 2 },
        { label: '备注', value: 3 },
        { label: '昵称', value: 4 },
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
    { key: 'useIndex', label: '卡密状态', type: 'picker', value: search.useIndex, options: useOptions },
  ])

  return {
    search,
    filters,
    searchEvents,
    placeholder: computed(() => (search.searchMode === 'batch' ? '批量搜索，支持换行或逗号分隔' : hint)),
    // A function, so each call reads the current state; the caller supplies the application and
    // paging fields.
    searchFields: (): Omit<KeyListFields, 'appid' | 'page' | 'limit'> => ({
      use: search.useIndex,
      kw: search.keyword,
      search_mode: search.searchMode,
      search_type: search.searchType,
      search_method: search.searchMethod,
    }),
  }
}
