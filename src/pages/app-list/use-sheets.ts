/*
 * Keeps the map of opened sheets, each with its component and the application it was opened for.
 * `openSheet` loads the component first and adds the entry only if that worked.
 */
import { shallowReactive, type Component } from 'vue'
import type { AppRecord } from '@/api/apps/apps'
import { showToast, whileLoading } from '@/platform/dialogs'

/**
 * Each entry is a function, so an import starts only when `openSheet` calls it.
 */
const SHEETS = {
  form: () => import('./sheets/form-sheet.vue'),
  kmset: () => import('./sheets/kmset-sheet.vue'),
  update: () => import('./sheets/update-sheet.vue'),
  safe: () => import('./sheets/safe-sheet.vue'),
  apiNames: () => import('./sheets/api-name-sheet.vue'),
  subscribe: () => import('./sheets/subscribe-sheet.vue'),
  prices: () => import('./sheets/price-sheet.vue'),
  sample: () => import('./samples/sample-flow.vue'),
}
export type SheetName = keyof typeof SHEETS

/** Sheets are loaded on first use and recreated on every opening, so that nothing of another application remains. */
export function useSheets() {
  const sheets = shallowReactive(new Map<SheetName, { key: number; component: Component; app?: AppRecord }>())
  let openings = 0

  async function openSheet(name: SheetName, app?: AppRecord) {
    const loaded = await whileLoading<{ default: Component }>(SHEETS[name]()).catch(() =>
      showToast({ title: '加载失败，请检查网络后重试' }),
    )
    // The counter never repeats, so opening the same name again gives a new key. It replaces the
    // entry under that name, so a sheet is present at most once.
    if (loaded) sheets.set(name, { key: ++openings, component: loaded.default, app })
  }

  return { sheets, openSheet }
}
