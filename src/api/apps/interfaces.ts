import type { CryptoType } from './ciphers'
import { readFen } from '../money'
import type { Operation } from '../operations'
import { recordReader } from '../read'

/** An interface of the service that was opened for an application. */
export const readInterface = recordReader({
  id: 0,
  /** The id of its kind, used to request prices. */
  proid: 0,
  program_name: '',
  desc: '',
  active: false,
  /** How often it was called. */
  total: 0,
  endtime: '',
  date: '',
  /** A path under the service. */
  api_url: '',
  /** The key for requesting its documentation. */
  api_path: '',
  note: '',
})
export type InterfaceRecord = ReturnType<typeof readInterface>

/** An interface that the application hasn't opened yet. Its id is that of its kind. */
export const readOpenable = recordReader({ id: 0, name: '', desc: '', api_path: '' })
export type OpenableInterface = ReturnType<typeof readOpenable>

/** In fen. A missing price is undefined, not 0. */
export const readInterfacePrice = recordReader({
  monthly: readFen,
  season: readFen,
  year: readFen,
  free: false,
  longfree: false,
})
export type InterfacePrice = ReturnType<typeof readInterfacePrice>

export const PERIODS = {
  month: { label: '一个月', price: 'monthly' },
  season: { label: '一个季度', price: 'season' },
  year: { label: '一年', price: 'year' },
} as const
export type Period = keyof typeof PERIODS

/** An interface's own protection, which replaces the application's while `mi_state` is "y". */
export const readInterfaceConfig = recordReader({
  mi_state: 'n',
  mi_type: 0,
  mi_sign: 'n',
  mi_sign_in: 'y',
  /** Seconds, as typed. */
  mi_time: '10',
  rc4_key: '',
  aes_key: '',
  aes_iv: '',
  rsa_public_key: '',
  rsa_private_key: '',
})
export type InterfaceCryptoConfig = ReturnType<typeof readInterfaceConfig>

export const readInterfaceDoc = recordReader({
  name: '',
  desc: '',
  active: false,
  apiUrl: '',
  apiReturn: '',
  apiRequest: '',
  requestExample: '',
  // These four are HTML table rows.
  requestTable: '',
  returnTable: '',
  defaultErrorHtml: '',
  errorHtml: '',
  // These two are plain text.
  demoHtml: '',
  exampleHtml: '',
})
export type InterfaceDoc = ReturnType<typeof readInterfaceDoc>

export interface InterfaceListFields {
  appid: number
  page: number
  limit: number
  /** 0 all, 1 banned, 2 active. */
  use: number
  /** 0 id or note, 2 calls. */
  type: number
  /** 1 fuzzy, 0 exact. */
  method: number
  kw?: string
}

/** `ids` are a JSON array, but joined by commas for `jk_batch_add`. */
export interface InterfaceOperations {
  jklist_get: Operation<
    InterfaceListFields,
    { opened: InterfaceRecord[]; unopened: OpenableInterface[]; total: number; totalPages: number; app_name: string }
  >
  /** Toggles it. */
  jk_active: Operation<{ id: number }, null, { active: number }>
  jk_del: Operation<{ id: number }>
  jk_note_edit: Operation<{ id: number; note: string }>
  jk_batch_active: Operation<{ ids: string; active: 'y' | 'n' }>
  jk_batch_del: Operation<{ ids: string }>
  jk_config_get: Operation<{ id: number }, InterfaceCryptoConfig & { crypto_types: CryptoType[] }>
  jk_config_save: Operation<{ id: number } & InterfaceCryptoConfig>
  jk_doc: Operation<{ api_path: string }, InterfaceDoc>
  /** In yuan. */
  jk_price: Operation<
    { proid: number },
    { monthly: number; season: number; year: number; free: boolean; longfree: boolean }
  >
  jk_add: Operation<{ appid: number; proid: number }>
  jk_batch_add: Operation<{ appid: number; ids: string }>
  jk_xf: Operation<{ id: number; xftime: Period }>
  jk_batch_xf: Operation<{ ids: string; xftime: Period }>
}
