/** Stands in for the browser's database: `vi.mock('@/platform/database', () => import('../database'))`. */
export const kept = new Map<string, unknown>()
/**
 * A test sets `full` to make `update` throw before anything is changed.
 */
export const disk = { full: false }

export const database = {
  get: async (key: string) => kept.get(key),
  async update(key: string, change: (stored: unknown) => unknown) {
    if (disk.full) throw new Error('full')
    const value = change(kept.get(key))
    // The copy keeps later changes to the value out of the store. A falsy result removes the key.
    if (value) kept.set(key, structuredClone(value))
    else kept.delete(key)
  },
  keys: async () => [...kept.keys()],
  clear: async () => kept.clear(),
}
