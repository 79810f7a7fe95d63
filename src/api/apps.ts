import type { Operation } from './operations'

/** One application of the developer. */
export interface AppRecord {
  id: number
  name: string
}

export interface AppOperations {
  /** Without fields it gives the applications for a picker. */
  app_list: Operation<object, { total: number, list: AppRecord[] }>
}
