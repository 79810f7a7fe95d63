/**
 * Every key that the app stores, with the type of its value. Each area adds its own beside the code that owns them:
 *
 *     declare module '@/platform/storage' { interface StoredValues { theme_manual: 'auto' | 'dark' | 'light' } }
 */
export interface StoredValues {}

type Key = keyof StoredValues & string

/** What local storage didn't take. The app works with it until it is closed. */
const unkept = new Map<string, string>()

/** Local storage that never throws: it may be full, or switched off in a private window. */
export const storage = {
  get<K extends Key>(key: K): StoredValues[K] | undefined {
    const text = unkept.get(key) ?? attempt(() => localStorage.getItem(key))
    if (typeof text !== 'string') return undefined
    try {
      return JSON.parse(text)
    }
    catch {
      return text as StoredValues[K]
    }
  },

  /** Tells whether the value outlives the app. */
  set<K extends Key>(key: K, value: StoredValues[K]): boolean {
    const text = JSON.stringify(value)
    try {
      localStorage.setItem(key, text)
      unkept.delete(key)
      return true
    }
    catch {
      unkept.set(key, text)
      return false
    }
  },

  remove(...keys: Key[]) {
    for (const key of keys) {
      unkept.delete(key)
      attempt(() => localStorage.removeItem(key))
    }
  },

  clear() {
    unkept.clear()
    attempt(() => localStorage.clear())
  },

  keys(): Key[] {
    return [...new Set([...attempt(() => Object.keys(localStorage)) ?? [], ...unkept.keys()])] as Key[]
  },

  /** What the stored values take up, in bytes. */
  size(): number {
    return attempt(() => Object.entries(localStorage).reduce((sum, [key, text]) => sum + 2 * (key.length + String(text).length), 0)) ?? 0
  },
}

function attempt<T>(action: () => T): T | undefined {
  try {
    return action()
  }
  catch {
    return undefined
  }
}
