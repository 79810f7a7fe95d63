import { reactive } from 'vue'

/** Options whose values are their places. */
export const numbered = (...labels: string[]) => labels.map((label, value) => ({ label, value }))

export interface Searched { loadList: (page: number) => unknown }

/**
 * What a list is searched by, from the keyword to the filters of the panel. Chips wait for the panel's "确定";
 * everything else loads the list at once.
 *
 *     const { search, searchEvents } = useSearch({ keyword: '', searchType: 0 })
 *     const keys = usePagedList((page, limit) => queryGet('kami_list', { kw: search.keyword, … }))
 *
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
      filterChange: ({ key, value }: { key: string, value: string | number }) => Object.assign(search, { [key]: value }),
      reset() {
        Object.assign(search, start)
        load()
      },
    }
  }

  return { search, searchEvents }
}
