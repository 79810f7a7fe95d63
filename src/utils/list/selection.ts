import { computed, reactive, ref } from 'vue'
import { showToast } from '@/platform/dialogs'
import { idOf, type Listed } from './paged-list'

/** Choosing rows of a list for a batch operation. The choice survives a change of page. */
export function useSelection(rows: () => readonly Listed[]) {
  const batchMode = ref(false)
  const selectedIds = ref<number[]>([])
  const allSelected = computed(() => rows().length > 0 && rows().every(row => selectedIds.value.includes(idOf(row))))

  function leave() {
    batchMode.value = false
    selectedIds.value = []
  }

  return reactive({
    batchMode, selectedIds, allSelected, leave,
    toggleBatchMode() {
      if (batchMode.value) leave()
      else batchMode.value = true
    },
    toggleSelect(id: number) {
      selectedIds.value = selectedIds.value.includes(id) ? selectedIds.value.filter(other => other !== id) : [...selectedIds.value, id]
    },
    /** Forgets rows that are gone: a batch that still named them would be refused whole. */
    drop(ids: readonly number[]) {
      selectedIds.value = selectedIds.value.filter(id => !ids.includes(id))
    },
    /** Chooses the rows of this page and no others, or none. */
    toggleSelectAll() {
      selectedIds.value = allSelected.value ? [] : rows().map(idOf)
    },
    /** The chosen rows as the service takes them. When there are none it says so. */
    joinedIds(none: string) {
      if (!selectedIds.value.length) showToast({ title: none })
      return selectedIds.value.join(',')
    },
  })
}

export type Selection = ReturnType<typeof useSelection>
