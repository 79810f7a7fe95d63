import type { Operation } from '../operations'
import { readFields, readText, recordReader } from '../read'

/** The update notice that an application shows its users. */
export const readUpdateConfig = recordReader({
  version: '',
  version_info: '',
  app_update_must: 'n',
  app_update_url: '',
  /** The download's password; empty when it has none. */
  lanzou_pass: '',
  app_update_show: '',
  use_custom_total: 'n',
  custom_total: '',
})
export type UpdateConfig = ReturnType<typeof readUpdateConfig>

const whole = (value: unknown) => Number.parseInt(readText(value)) || 0
/** Kept as text, for its input field. */
const count = (value: unknown) => String(whole(value))

/** How card keys are checked and unbound. The fields are sent in this order. */
export const readKmsetConfig = recordReader({
  switch: 'y',
  logon_check_in: 'n',
  ipauth: 'n',
  private_state: 'n',
  logo_time: count,
  mac_time: count,
  online: 'n',
  online_mac: 'n',
  online_mode_mac: whole,
  km_unbind: 'y',
  km_unmachine: 'n',
  km_change_num: count,
  single_km_change_num: count,
  daily_unbind_limit: count,
  km_change: count,
  longuse_km_change: count,
  km_change_time: count,
})
export type KmsetConfig = ReturnType<typeof readKmsetConfig>

export const CARD_PRICES = [
  'hourprice',
  'dayprice',
  'weekprice',
  'monthprice',
  'seasonprice',
  'yearprice',
  'longuseprice',
] as const
/** What resellers of the levels 6, 7 and 8 pay on top of the default price. */
export const PRICE_DIFFERENCES = ['sqprice', 'sqprice2', 'sqprice3'] as const
export const PRICED_LEVELS = [6, 7, 8] as const

const DEFAULT_FIELDS = [...PRICE_DIFFERENCES, ...CARD_PRICES]
const INDEPENDENT_FIELDS = PRICED_LEVELS.flatMap(level => CARD_PRICES.map(card => `power${level}_${card}` as const))

export type PriceField = (typeof DEFAULT_FIELDS)[number] | (typeof INDEPENDENT_FIELDS)[number]
/** What resellers pay for an application's keys, as texts of yuan. */
export type AgentPrices = { price_mode: string } & Record<PriceField, string>

export const priceFieldsOf = (mode: string): readonly PriceField[] =>
  mode === 'independent' ? INDEPENDENT_FIELDS : DEFAULT_FIELDS
export const defaultPrice = (field: PriceField) => (field.startsWith('sqprice') ? '0.01' : '0.00')

export function readAgentPrices(value: unknown) {
  const given = readFields(value)
  const prices = [...DEFAULT_FIELDS, ...INDEPENDENT_FIELDS].map(field => [
    field,
    readText(given[field], defaultPrice(field)),
  ])
  return { price_mode: readText(given.price_mode, 'default'), ...Object.fromEntries(prices) } as AgentPrices
}

export interface AppSettingOperations {
  /** With only the id it loads; with more fields it saves. */
  app_update_config: Operation<
    { id: number } & Partial<UpdateConfig & { appgg: string; type: 'other' }>,
    (UpdateConfig & { app_gg: string; real_total: number }) | null
  >
  app_subscribe_save: Operation<{ appid: number; ff_svip: string }>
  app_agent_config_get: Operation<{ appid: number }, AgentPrices>
  /** Takes the prices of the chosen mode only. */
  app_agent_config_save: Operation<{ appid: number } & Partial<AgentPrices>>
  app_api_config_save: Operation<{ id: number; config_json: string }>
  kami_kmset_get: Operation<{ id: number }, KmsetConfig>
  kami_kmset: Operation<{ id: number } & KmsetConfig>
}
