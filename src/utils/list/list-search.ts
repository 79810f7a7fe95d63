import { reactive } from 'vue'

/** Options whose values are their indexes. */
export const numbered = (...labels: string[]) => labels.map((label, value) => ({ label, value }))

export interface Searched {
  loadList: (page: number) => unknown
}

/**
 * A list's keyword and filters. Chips apply on the panel's "确定"; everything else reloads the list at once.
 *
 *     const { search, searchEvents } = useSearch({ keyword: '', searchType: 0 })
 *     const keys = usePagedList((page, limit) => queryGet('kami_list', { kw: search.keyword, … }))
 *     <ListSearchBar v-model="search.keyword" :filters="filters" v-on="searchEvents(keys)" />
 */
export function useSearch<Search extends { keyword: string }>(start: Search) {
  const search = reactive({ ...start })

  function searchEvents(list: Searched) {
    const load = () => list.loadList(1)
    return {
      search: load,
      clear: load,
      confirm: load,
      picker: load,
      filterChange: ({ key, value }: { key: string; value: string | number }) =>
        Object.assign(search, { [key]: value }),
      reset() {
        Object.assign(search, start)
        load()
      },
    }
  }

  return { search, searchEvents }
}
