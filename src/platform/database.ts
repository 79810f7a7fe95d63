/** Values too large for local storage go to IndexedDB. Declare their keys as for `storage`. */
export interface DatabaseValues {}

type Key = keyof DatabaseValues & string

const TABLE = 'values'
let opening: Promise<IDBDatabase> | undefined

function open() {
  return (opening ??= new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('norv', 1)
    request.onupgradeneeded = () => request.result.createObjectStore(TABLE)
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  }))
}

async function run<Result>(mode: IDBTransactionMode, ask: (table: IDBObjectStore) => IDBRequest<Result>) {
  try {
    const transaction = (await open()).transaction(TABLE, mode)
    const request = ask(transaction.objectStore(TABLE))
    return await new Promise<Result>((resolve, reject) => {
      transaction.oncomplete = () => resolve(request.result)
      transaction.onabort = () => reject(transaction.error)
    })
  } catch (error) {
    // A phone may close the connection in the background: reconnect on the next call.
    opening = undefined
    throw error
  }
}

/** Calls run in order. They reject when storage is full or IndexedDB is unavailable. */
export const database = {
  get: (key: Key): Promise<unknown> => run('readonly', table => table.get(key)),
  /** Reads and writes in one transaction, so no other tab can interfere. Returning undefined deletes the value. */
  update: <K extends Key>(key: K, change: (stored: unknown) => DatabaseValues[K] | undefined) =>
    run('readwrite', table => {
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
