import type { Operation } from '../operations'
import { choiceReader, isRecord, readList, readText, recordReader } from '../read'
import { isPast } from '../time'

/** One card key, as the lists of the developer and of his resellers show it. */
export interface CardKeyRecord {
  id: number
  kami: string
  status: keyof typeof KEY_STATES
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

export const KEY_STATES = {
  unused: { text: '未使用', tone: 'accent' },
  used: { text: '已使用', tone: 'success' },
  expired: { text: '已过期', tone: 'warning' },
  banned: { text: '已封禁', tone: 'danger' },
} as const

export const keyState = (status: CardKeyRecord['status']) => ({ status, status_text: KEY_STATES[status].text })

/** A key's state apart from any ban, so that an unbanned used key doesn't show as unused. */
export const restingState = ({ usetime, endtime }: Pick<CardKeyRecord, 'usetime' | 'endtime'>) =>
  keyState(!usetime ? 'unused' : isPast(endtime) ? 'expired' : 'used')

/** Only the number 1 counts. */
const readOne = (value: unknown) => Number(value === 1)

export const readCardKey: (value: unknown) => CardKeyRecord = recordReader({
  id: 0,
  kami: '',
  status: choiceReader('unused', 'used', 'expired', 'banned'),
  status_text: '',
  note: '',
  user_nickname: '',
  private: value => (Array.isArray(value) ? JSON.stringify(value) : readText(value)),
  appid: 0,
  appname: '',
  typename: '',
  type: value => readText(value) as CardKeyType,
  uns: 0,
  km_change: 0,
  value: '',
  mac: '',
  user_ip: '',
  usetime: '',
  endtime: '',
  bind_mac: '',
  pause_enabled: readOne,
  pause_status: readOne,
  addtime: '',
})

/** The keys that were just made: a list, a map, or a text with one on each line. */
export function readNewKeys(kms: unknown) {
  const items = Array.isArray(kms) || isRecord(kms) ? Object.values(kms) : readText(kms).split(/\r?\n/)
  return readList(items, item => readText(item) || undefined)
}

/** The types of keys, in the order in which pickers offer them. */
export const typeOptions = [
  { label: '单码卡密', value: 'code' },
  { label: '卡密计时', value: 'timed' },
  { label: '次数卡密', value: 'single' },
  { label: '会员兑换卡', value: 'vip' },
  { label: '积分兑换卡', value: 'fen' },
  { label: '试用卡', value: 'trial' },
  { label: '随机卡', value: 'random' },
  { label: '注册机卡密', value: 'regmachine' },
] as const

function parsePrivateTexts(json: string): string[] | undefined {
  try {
    const texts: unknown = JSON.parse(json)
    return Array.isArray(texts)
      ? texts.map(text => (typeof text === 'string' ? text : JSON.stringify(text)))
      : undefined
  } catch {
    return undefined
  }
}

/** The texts of a key or a template; none when there is nothing usable. */
export const readPrivateTexts = (json = '') => parsePrivateTexts(json) ?? []

/**
 * `readPrivateTexts` for an editor: a value that isn't a JSON list is kept as one text, so that saving doesn't lose it.
 */
export const editablePrivateTexts = (json = '') => parsePrivateTexts(json) ?? (json.trim() ? [json] : [])

export type CardKeyType = (typeof typeOptions)[number]['value']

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

export type CardKeyTimeUnit = (typeof timeOptions)[number]['value']

/** Trials are also counted in minutes. */
export const trialTimeOptions = [{ label: '分钟', value: 'trial' }, ...timeOptions] as const

export type TrialTimeUnit = (typeof trialTimeOptions)[number]['value']

/** The characters that a key is made of. */
export const structureOptions = [
  { label: '随机大小写字母+数字', value: 1 },
  { label: '随机大小写字母', value: 2 },
  { label: '随机小写字母+数字', value: 6 },
  { label: '随机小写字母', value: 3 },
  { label: '随机大写字母+数字', value: 7 },
  { label: '随机大写字母', value: 4 },
  { label: '纯数字', value: 5 },
  { label: '国际标准激活码(大写+数字)', value: 8 },
  { label: '国际标准激活码(大写+小写+数字)', value: 9 },
] as const

export type KeyStructure = (typeof structureOptions)[number]['value']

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
  aid: (typeof CardKeyBatchAction)[keyof typeof CardKeyBatchAction]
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

const readTemplateFields = recordReader({
  id: 0,
  title: '',
  data_count: 0,
  private_data: value => (Array.isArray(value) ? JSON.stringify(value) : readText(value)),
})
export type PrivateDataTemplate = ReturnType<typeof readTemplateFields>

/** Skips a template without an id, which couldn't be chosen. */
export function readTemplate(value: unknown) {
  const template = readTemplateFields(value)
  return template.id ? template : undefined
}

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

/** The fields shared by generated and imported keys. */
export interface NewKeyFields {
  appid: number
  type: CardKeyType
  /** "random" gives each key a random duration; "custom" one between two units. */
  km_time: TrialTimeUnit | 'random' | 'custom'
  amount: string
  uns: string
  note: string
  user_nickname: string
  private_data_mode: 'manual' | 'template'
  private_template_id?: number
  /** A JSON array of texts. */
  private?: string
}

export interface MadeKeyFields extends NewKeyFields {
  num: string
  prefix: string
  length: string
  kmstructure: KeyStructure
  bind_mac: string
  min_time?: CardKeyTimeUnit
  max_time?: CardKeyTimeUnit
}

export interface CardKeyOperations {
  kami_list: Operation<KeyListFields, { total: number; list: CardKeyRecord[] }>
  /** "n" bans a key, "y" lifts the ban. */
  kami_toggle: Operation<{ id: number; state: 'y' | 'n' }>
  kami_unbind: Operation<{ id: number }>
  kami_kick: Operation<{ id: number }>
  /** 1 pauses the key's time, 0 resumes it. */
  kami_pause: Operation<{ id: number; action: 0 | 1 }>
  kami_edit_note: Operation<{ id: number; note: string }>
  kami_save_nickname: Operation<{ id: number; user_nickname: string }>
  kami_edit_bind_mac: Operation<{ id: number; bind_mac: string }>
  kami_edit_uns: Operation<{ id: number; uns: number }>
  kami_save_private: Operation<{ id: number; private: string }>
  kami_private_templates: Operation<{ appid: number }, null, { templates: PrivateDataTemplate[] }>
  kami_add: Operation<MadeKeyFields, { kms?: string[] } | null>
  /** Imports existing keys, one per line. */
  kami_import: Operation<NewKeyFields & { kmlist: string }>
  /** Makes a code for one device, to be used by the deadline. */
  kami_regmachine: Operation<
    { appid: number; mac: string; expiry_date: string; add_amount: string; km_time: TrialTimeUnit },
    { registration_code: string }
  >
  kami_delete: Operation<{ ids: string }>
  /** An export answers with a list of keys, or with a text. */
  kami_batch_edit: Operation<KeyBatchFields, string[] | string | null>
  /** 0 all keys, 1 the used, 2 the unused, 3 the expired ones. */
  kami_clear: Operation<{ type: number; danger_ticket: string }>
  kami_unbind_all: Operation<{ danger_ticket: string }>
}
