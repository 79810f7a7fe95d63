import { computed, reactive, ref } from 'vue'
import { showToast } from '@/platform/dialogs'
import { idOf, type Listed } from './paged-list'

/** Row selection for batch operations. It survives a change of page. */
export function useSelection(rows: () => readonly Listed[]) {
  const batchMode = ref(false)
  const selectedIds = ref<number[]>([])
  const allSelected = computed(() => rows().length > 0 && rows().every(row => selectedIds.value.includes(idOf(row))))

  function leave() {
    batchMode.value = false
    selectedIds.value = []
  }

  return reactive({
    batchMode,
    selectedIds,
    allSelected,
    leave,
    toggleBatchMode() {
      if (batchMode.value) leave()
      else batchMode.value = true
    },
    toggleSelect(id: number) {
      selectedIds.value = selectedIds.value.includes(id)
        ? selectedIds.value.filter(other => other !== id)
        : [...selectedIds.value, id]
    },
    /** Deselects deleted rows: the service would refuse a whole batch that still named them. */
    drop(ids: readonly number[]) {
      selectedIds.value = selectedIds.value.filter(id => !ids.includes(id))
    },
    /** Selects exactly this page's rows, or clears the selection. */
    toggleSelectAll() {
      selectedIds.value = allSelected.value ? [] : rows().map(idOf)
    },
    /** The selected ids, comma-separated. Shows the toast `none` when there are none. */
    joinedIds(none: string) {
      if (!selectedIds.value.length) showToast({ title: none })
      return selectedIds.value.join(',')
    },
  })
}

export type Selection = ReturnType<typeof useSelection>
