/*
 * Tracks which netdisk items are selected and whether selection mode is on. Changes to the items
 * go through `select`, `keep` or `exitSelection`, and each assigns a new array, because the
 * shallow ref doesn't notice edits in place. Emptying the selection with `keep` leaves the mode
 * on; only `exitSelection` ends it.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import type { NetdiskItem } from '@/api/netdisk/netdisk'

/**
 * Holds the selected items, not just their ids, so that a batch's leftovers stay selected while their page isn't
 * loaded.
 */
export function useFileSelection(loaded: () => NetdiskItem[]) {
  const selectionMode = ref(false)
  const selectedItems = shallowRef<NetdiskItem[]>([])
  const selectedIds = computed(() => new Set(selectedItems.value.map(item => item.id)))

  const isSelected = (item: NetdiskItem) => selectedIds.value.has(item.id)
  const isLoaded = ({ id }: NetdiskItem) => loaded().some(item => item.id === id)
  // An empty list doesn't count as fully selected, though `every` alone would say so.
  const allLoadedSelected = computed(() => loaded().length > 0 && loaded().every(isSelected))
  const keep = (wanted: (item: NetdiskItem) => boolean) => (selectedItems.value = selectedItems.value.filter(wanted))

  function select(items: NetdiskItem[]) {
    selectionMode.value = true
    selectedItems.value = [...selectedItems.value, ...items.filter(item => !isSelected(item))]
  }

  return reactive({
    selectionMode,
    selectedItems,
    allLoadedSelected,
    isSelected,
    select,
    keep,
    keepLoaded: () => keep(isLoaded),
    toggleSelection: (item: NetdiskItem) => (isSelected(item) ? keep(other => other.id !== item.id) : select([item])),
    // Clearing affects loaded items only: with A and B loaded and A, B and C selected, C stays.
    toggleSelectAll: () => (allLoadedSelected.value ? keep(item => !isLoaded(item)) : select(loaded())),
    exitSelection() {
      selectionMode.value = false
      selectedItems.value = []
    },
  })
}
