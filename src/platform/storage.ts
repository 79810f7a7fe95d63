/**
 * Every key that the app stores, with the type of its value. Each area adds its own beside the code that owns them:
 *
 *     declare module '@/platform/storage' { interface StoredValues { theme_manual: 'auto' | 'dark' | 'light' } }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface StoredValues {}

type Key = keyof StoredValues & string

/** Local storage that never throws: it may be full, or switched off in a private window. */
export const storage = {
  get<K extends Key>(key: K): StoredValues[K] | undefined {
    let text: string | null = null
    try {
      text = localStorage.getItem(key)
      return text === null ? undefined : JSON.parse(text)
    }
    catch {
      return (text ?? undefined) as StoredValues[K] | undefined
    }
  },

  /** Tells whether the value was really kept. */
  set<K extends Key>(key: K, value: StoredValues[K]): boolean {
    try {
      localStorage.setItem(key, JSON.stringify(value))
      return true
    }
    catch {
      return false
    }
  },

  remove(...keys: Key[]) {
    for (const key of keys) attempt(() => localStorage.removeItem(key))
  },

  clear() {
    attempt(() => localStorage.clear())
  },

  keys(): Key[] {
    return attempt(() => Object.keys(localStorage) as Key[]) ?? []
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
