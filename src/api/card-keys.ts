import type { Operation } from './operations'

/** One card key, as the lists of the developer and of his resellers show it. */
export interface CardKeyRecord {
  id: number
  kami: string
  status: 'unused' | 'used' | 'expired' | 'banned'
  status_text: string
  note: string
  user_nickname: string
  /** A JSON array of texts, or nothing. */
  private: string
  appid: number
  appname: string
  typename: string
  type: CardKeyType
  /** How many devices the key may bind. */
  uns: number
  /** Deductions already used. */
  km_change: number
  value: string
  /** The device that is online with the key; empty when none is. */
  mac: string
  user_ip: string
  usetime: string
  endtime: string
  /** The device that the key is tied to; empty when it is free. */
  bind_mac: string
  pause_enabled: number
  pause_status: number
  addtime: string
}

export type CardKeyType = 'code' | 'timed' | 'single' | 'vip' | 'fen' | 'trial' | 'random' | 'regmachine'

/** The units of a key's time, in the order in which pickers offer them. */
export const timeOptions = [
  { label: '小时', value: 'hour' },
  { label: '天', value: 'day' },
  { label: '周', value: 'week' },
  { label: '月', value: 'month' },
  { label: '季', value: 'season' },
  { label: '年', value: 'year' },
  { label: '永久', value: 'longuse' },
] as const

export type CardKeyTimeUnit = typeof timeOptions[number]['value']

/** What a batch edit does; "all" means every key of an application, or of the account. */
export const CardKeyBatchAction = {
  ban: 1,
  unban: 2,
  exportSelected: 4,
  exportAll: 5,
  addTime: 6,
  addTimeToAll: 7,
  subtractTime: 8,
  subtractTimeFromAll: 9,
  setExpiry: 10,
  unbind: 11,
  kick: 12,
  limitDevices: 13,
} as const

export interface KeyBatchFields {
  aid: typeof CardKeyBatchAction[keyof typeof CardKeyBatchAction]
  /** Comma-joined. */
  ids?: string
  export_appid?: number
  amount?: string | number
  km_time?: CardKeyTimeUnit
  add_time_type?: CardKeyTimeUnit
  /** The new expiry, "2026-02-28 07:05:00". */
  amount1?: string
  device_count?: string
  export_format?: 'preview' | 'txt'
  export_km_type?: CardKeyType
  export_code_subtype?: CardKeyTimeUnit
}

export interface PrivateDataTemplate { id: number, title: string, data_count: number, private_data: string }

export interface KeyListFields {
  appid: number
  /** 0 all, 1 unused, 2 used, 3 expired. */
  use: number
  kw: string
  page: number
  limit: number
  search_mode: 'single' | 'batch'
  /** 1 key id, 2 key text, 3 note, 4 nickname. */
  search_type: number
  /** 1 fuzzy, 2 exact. */
  search_method: number
}

export interface CardKeyOperations {
  kami_list: Operation<KeyListFields, { total: number, list: CardKeyRecord[] }>
  /** "n" bans a key, "y" lifts the ban. */
  kami_toggle: Operation<{ id: number, state: 'y' | 'n' }>
  kami_unbind: Operation<{ id: number }>
  kami_kick: Operation<{ id: number }>
  /** 1 stops the key's clock, 0 lets it go on. */
  kami_pause: Operation<{ id: number, action: 0 | 1 }>
  kami_edit_note: Operation<{ id: number, note: string }>
  kami_save_nickname: Operation<{ id: number, user_nickname: string }>
  kami_edit_bind_mac: Operation<{ id: number, bind_mac: string }>
  kami_edit_uns: Operation<{ id: number, uns: number }>
  kami_save_private: Operation<{ id: number, private: string }>
  kami_private_templates: Operation<{ appid: number }, null, { templates: PrivateDataTemplate[] }>
  kami_delete: Operation<{ ids: string }>
  /** An export answers with a list of keys, or with a text. */
  kami_batch_edit: Operation<KeyBatchFields, string[] | string | null>
  /** 0 all keys, 1 the used, 2 the unused, 3 the expired ones. */
  kami_clear: Operation<{ type: number, danger_ticket: string }>
  kami_unbind_all: Operation<{ danger_ticket: string }>
}
