/**
 * Every key that the app stores, with the type of its value. Each area adds its own beside the code that owns them:
 *
 *     declare module '@/platform/storage' { interface StoredValues { theme_manual: 'auto' | 'dark' | 'light' } }
 */
export interface StoredValues {}

type Key = keyof StoredValues & string

/** Values that local storage refused, kept in memory until the app closes. */
const unkept = new Map<string, string>()

/** Listeners for this tab's own writes; no key means that everything was cleared. */
const ownWrites = new Set<(key?: Key) => void>()
const wrote = (key?: Key) => ownWrites.forEach(listener => listener(key))

/** Local storage that never throws: it may be full, or switched off in a private window. */
export const storage = {
  get<K extends Key>(key: K): StoredValues[K] | undefined {
    const text = unkept.get(key) ?? attempt(() => localStorage.getItem(key))
    if (typeof text !== 'string') return undefined
    try {
      return JSON.parse(text)
    } catch {
      return text as StoredValues[K]
    }
  },

  /** False when the value could be kept only in memory. */
  set<K extends Key>(key: K, value: StoredValues[K]): boolean {
    const text = JSON.stringify(value)
    try {
      localStorage.setItem(key, text)
      unkept.delete(key)
      return true
    } catch {
      unkept.set(key, text)
      return false
    } finally {
      wrote(key)
    }
  },

  remove(...keys: Key[]) {
    for (const key of keys) {
      unkept.delete(key)
      attempt(() => localStorage.removeItem(key))
      wrote(key)
    }
  },

  clear() {
    unkept.clear()
    attempt(() => localStorage.clear())
    wrote()
  },

  keys(): Key[] {
    return [...new Set([...(attempt(() => Object.keys(localStorage)) ?? []), ...unkept.keys()])] as Key[]
  },

  /** The size of the stored values, in bytes. */
  size(): number {
    return (
      attempt(() =>
        Object.entries(localStorage).reduce((sum, [key, text]) => sum + 2 * (key.length + String(text).length), 0),
      ) ?? 0
    )
  },
}

/** Calls `changed` when another browser tab changes the result of `read`, which depends on `keys`. */
export function onStoredElsewhere(keys: Key[], read: () => string, changed: () => void) {
  let known = read()
  ownWrites.add(key => {
    if (!key || keys.includes(key)) known = read()
  })
  const compare = () => read() !== known && changed()
  addEventListener('storage', compare)
  // A tab restored from the back-forward cache has missed its storage events.
  addEventListener('pageshow', compare)
}

function attempt<T>(action: () => T): T | undefined {
  try {
    return action()
  } catch {
    return undefined
  }
}
