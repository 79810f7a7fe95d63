import { computed, reactive, ref } from 'vue'

/** Choosing rows of a list for a batch operation. The choice survives a change of page. */
export function useSelection(rows: () => readonly { id: number }[]) {
  const batchMode = ref(false)
  const selectedIds = ref<number[]>([])
  const allSelected = computed(() => rows().length > 0 && rows().every(row => selectedIds.value.includes(row.id)))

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
    /** Chooses the rows of this page and no others, or none. */
    toggleSelectAll() {
      selectedIds.value = allSelected.value ? [] : rows().map(row => row.id)
    },
  })
}

export type Selection = ReturnType<typeof useSelection>
