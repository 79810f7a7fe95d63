import {
  readAgentPrices,
  readKmsetConfig,
  type AgentPrices,
  type KmsetConfig,
  type UpdateConfig,
} from '../../src/api/apps/app-settings'
import { readApp, type AppRecord } from '../../src/api/apps/apps'
import { readSafeConfig, type Heartbeat, type SafeConfig } from '../../src/api/apps/ciphers'
import { DAY_MS, writeServiceTime } from '../../src/api/time'

/** How long the recycle bin keeps an application. */
export const BIN_MS = 7 * DAY_MS

type Elsewhere = 'rc4_key' | 'switch' | 'ipauth' | 'logon_check_in' | `transfer_${string}`

/** All that the service knows of an application. What several forms edit is kept once. */
export interface DemoApp extends Omit<AppRecord, Elsewhere> {
  owner: number
  safe: SafeConfig & Heartbeat
  kmset: KmsetConfig
  update: Omit<UpdateConfig, 'version' | 'version_info'>
  prices: AgentPrices
  /** How often its interfaces were really called. */
  calls: number
  /** While it lies in the recycle bin: since when. Whatever belongs to it is out of sight meanwhile. */
  deletedAt?: number
  /** A delayed transfer under way. Once `at` has come, the application belongs to `to`. */
  transfer?: { to: number; receiver: string; at: number }
}

export function newApp(given: Pick<DemoApp, 'id' | 'owner' | 'name'> & Partial<DemoApp>): DemoApp {
  return {
    img: '',
    note: '',
    appkey: '',
    appgg: '',
    version_info: '',
    template: '',
    diy_template: '',
    qq: '',
    groupchat: '',
    Trial_mode: 'close',
    trial_kami: '',
    background: '',
    api_config: '',
    ff_svip: '',
    version: '1.0',
    active: true,
    date: writeServiceTime(),
    safe: { ...readSafeConfig({}), heartbeat_timeout: '0' },
    kmset: readKmsetConfig({}),
    update: {
      app_update_must: 'n',
      app_update_url: '',
      lanzou_pass: '',
      app_update_show: '',
      use_custom_total: 'n',
      custom_total: '',
    },
    prices: readAgentPrices({}),
    calls: 0,
    ...given,
  }
}

/** The application as its owner's list shows it. */
export const recordOf = (app: DemoApp): AppRecord =>
  readApp({
    ...app,
    ...app.kmset,
    rc4_key: app.safe.rc4_key,
    transfer_pending: app.transfer !== undefined,
    transfer_pending_time: app.transfer && writeServiceTime(app.transfer.at),
    transfer_pending_receiver: app.transfer?.receiver,
  })
