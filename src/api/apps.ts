import type { Operation } from './operations'
import { recordReader } from './read'

/** As much of an application as a picker needs. */
export const readAppChoice = recordReader({ id: 0, name: '' })
export type AppChoice = ReturnType<typeof readAppChoice>

/** One application of the developer. */
export interface AppRecord {
  id: number
  name: string
}

export interface AppOperations {
  /** Without fields it gives the applications for a picker. */
  app_list: Operation<object, { total: number, list: AppRecord[] }>
}
