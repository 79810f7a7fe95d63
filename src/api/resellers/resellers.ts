import type { AppChoice } from '../apps/apps'
import type { CardKeyRecord, KeyBatchFields } from '../keys/card-keys'
import type { Operation } from '../operations'
import { recordReader } from '../read'

/** The levels of resellers, and the quota points that each costs their developer. */
export const AGENT_LEVELS = [
  { value: 6, name: '普通代理', label: '普通', points: 1 },
  { value: 7, name: '应用代理商', label: '代理商', points: 2 },
  { value: 8, name: '应用超管', label: '超管', points: 3 },
  { value: 9, name: '合作商', label: '合作商', points: 4 },
] as const

export type AgentLevel = (typeof AGENT_LEVELS)[number]['value']

export const levelPoints = (power: number) => AGENT_LEVELS.find(({ value }) => value === power)?.points ?? 1

/** Key prices in yuan for a reseller with custom pricing. */
const PRICES = {
  price_hour: '0.00',
  price_day: '0.00',
  price_week: '0.00',
  price_month: '0.00',
  price_quarter: '0.00',
  price_year: '0.00',
  price_forever: '0.00',
}
export const readOwnPrices = recordReader(PRICES)
export type OwnPrices = typeof PRICES

/** A reseller, as the developer sees them. */
export const readAgent = recordReader({
  uid: 0,
  user: '',
  qq: '',
  /** 1 is active, anything else banned. */
  status: 0,
  /** An `AgentLevel`. */
  power: 0,
  power_name: '',
  level_name: '',
  /** The balance. */
  kmrmb: '',
  /** The main application. */
  proid: 0,
  /** The allowed applications, comma-joined; empty means all. */
  permission: '',
  custom_price_enable: 0,
  ...PRICES,
  addtime: '',
})
export type AgentRecord = ReturnType<typeof readAgent>

export const readPermission = (permission: string) => [
  ...new Set(
    permission
      .split(',')
      .map(piece => Number.parseInt(piece))
      .filter(Number.isInteger),
  ),
]

/** Settings for all resellers of an account. */
export const readAgentGlobalConfig = recordReader({
  /** They may buy a higher level, at these three prices. */
  mi_state: value => Number(Number(value) === 1),
  byprice: '',
  hjprice: '',
  zsprice: '',
  sjnote: '',
  kfqq: '',
  qqurl: '',
  qunhao: '',
  communication: '',
  agent_notice: '',
  agent_recharge_open: value => Number(Number(value) !== 0),
})
export type AgentGlobalConfig = ReturnType<typeof readAgentGlobalConfig>

export const readAgentQuota = recordReader({ daili: 0, invitecode: '' })

/** What `app_agent_recharge` does with its amount. */
export const RechargeAction = { add: 0, deduct: 1, set: 2 } as const

/** A batch action that exists only for a reseller's keys. */
export const DELETE_KEYS = 3

/** Here `ids` is a JSON array. */
export type AgentBatchFields = Pick<KeyBatchFields, 'ids' | 'amount' | 'km_time' | 'amount1'> & {
  aid: KeyBatchFields['aid'] | typeof DELETE_KEYS
}

export type ClearScope = 'all' | 'used' | 'unused' | 'expired'

type OfKeys<Fields, Data = null> = Operation<{ agent_uid: number } & Fields, Data>
type OfKey<Fields = unknown> = OfKeys<{ id: number } & Fields>

export interface ResellerOperations {
  /** `search_type`: 0 all, 1 uid, 2 name, 3 QQ. `search_method`: 1 fuzzy, 2 exact. */
  app_agent_list: Operation<
    { appid: number; kw: string; page: number; limit: number; search_type: number; search_method: number },
    { list: AgentRecord[]; total: number; daili: number; invitecode: string }
  >
  app_agent_add: Operation<
    { pwd: string } & Pick<AgentRecord, 'user' | 'qq' | 'power' | 'proid' | 'permission'>,
    { daili?: number } | null
  >
  /** An empty password keeps the current one. */
  app_agent_edit: Operation<
    { pwd: string } & Pick<AgentRecord, 'uid' | 'power' | 'permission' | 'custom_price_enable'> & OwnPrices,
    { daili?: number } | null
  >
  app_agent_toggle: Operation<{ uid: number; status: 0 | 1 }>
  app_agent_delete: Operation<{ uid: number }>
  app_agent_recharge: Operation<{
    uid: number
    actdo: (typeof RechargeAction)[keyof typeof RechargeAction]
    rmb: number
  }>
  app_agent_reset_pass: Operation<{ uid: number; pwd: string }>
  app_agent_global_config_get: Operation<object, AgentGlobalConfig>
  app_agent_global_config_save: Operation<AgentGlobalConfig>
}

/** The developer's operations on one reseller's keys. */
export interface ResellerKeyOperations {
  /** Use state 4 is "online". */
  app_agent_kami_list: OfKeys<
    { appid: number; use: number; kw: string; type: number; method: number; page: number; limit: number },
    { total: number; list: (Omit<CardKeyRecord, 'private'> & { private: string[] })[] }
  >
  app_agent_kami_apps: OfKeys<unknown, { list: AppChoice[] }>
  /** Bans the key, or lifts its ban. */
  app_agent_kami_toggle: OfKey
  app_agent_kami_unbind: OfKey
  app_agent_kami_kick: OfKey
  app_agent_kami_delete: OfKey
  app_agent_kami_note: OfKey<{ note: string }>
  app_agent_kami_nickname: OfKey<{ nickname: string }>
  app_agent_kami_uns: OfKey<{ uns: number }>
  app_agent_kami_private: OfKey<{ private: string }>
  app_agent_kami_batch: OfKeys<AgentBatchFields, { type: 'export'; content: string; count: number } | null>
  app_agent_kami_clear: OfKeys<{ scope: ClearScope }>
}
