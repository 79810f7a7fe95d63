import { reactive } from 'vue'

/**
 * What a list is searched by, from the keyword to the filters of the panel. Filters wait for the panel's "确定";
 * everything else loads the list at once.
 *
 *     const { search, searchEvents } = useSearch({ keyword: '', searchType: 0 }, () => keys.loadList(1))
 *
 *     <ListSearchBar v-model="search.keyword" :filters="filters" v-on="searchEvents" />
 */
export function useSearch<Search extends { keyword: string }>(start: Search, load: () => unknown) {
  const search = reactive({ ...start })
  return {
    search,
    searchEvents: {
      search: load,
      clear: load,
      confirm: load,
      filterChange: ({ key, value }: { key: string, value: string | number }) => Object.assign(search, { [key]: value }),
      reset() {
        Object.assign(search, start)
        load()
      },
    },
  }
}
