/** What outgrows local storage is kept in the browser's database. Its keys are declared as those of `storage` are. */
export interface DatabaseValues {}

type Key = keyof DatabaseValues & string

const TABLE = 'values'
let opening: Promise<IDBDatabase> | undefined

function open() {
  return opening ??= new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('norv', 1)
    request.onupgradeneeded = () => request.result.createObjectStore(TABLE)
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

async function run<Result>(mode: IDBTransactionMode, ask: (table: IDBObjectStore) => IDBRequest<Result>) {
  try {
    const transaction = (await open()).transaction(TABLE, mode)
    const request = ask(transaction.objectStore(TABLE))
    return await new Promise<Result>((resolve, reject) => {
      transaction.oncomplete = () => resolve(request.result)
      transaction.onabort = () => reject(transaction.error)
    })
  }
  catch (error) {
    // A phone may cut the connection of an app in the background: the next call makes a new one.
    opening = undefined
    throw error
  }
}

/** Calls take effect in their order. They fail when the phone is full, or keeps no database. */
export const database = {
  get: (key: Key): Promise<unknown> => run('readonly', table => table.get(key)),
  /** Reads and writes in one step, which no other tab comes between. Nothing in place of the value removes it. */
  update: <K extends Key>(key: K, change: (stored: unknown) => DatabaseValues[K] | undefined) => run('readwrite', table => {
    const reading = table.get(key)
    reading.onsuccess = () => {
      const value = change(reading.result)
      if (value === undefined) table.delete(key)
      else table.put(value, key)
    }
    return reading
  }),
  keys: () => run('readonly', table => table.getAllKeys()) as Promise<Key[]>,
  clear: () => run('readwrite', table => table.clear()),
}
