import type { Operation } from '../operations'
import { recordReader } from '../read'

/** A named list of private texts, as its own page knows it. `agent_levels` comes with the detail only. */
export const readTemplate = recordReader({
  id: 0,
  appid: 0,
  app_name: '',
  title: '',
  agent_support: 0,
  agent_levels: '',
  private_data: '',
  data_count: 0,
  create_time: '',
})
export type TemplateRecord = ReturnType<typeof readTemplate>
export type TemplateFields = Pick<TemplateRecord, 'appid' | 'title' | 'agent_support' | 'agent_levels' | 'private_data'>
export type TemplateBatchAction = 'delete' | 'enable_agent' | 'disable_agent'

/** How many days the bin keeps a key. */
export const KEY_BIN_DAYS = 30

/** A deleted key. `id` names the entry of the bin, `km_id` the key; `use_time` and `end_time` are Unix seconds. */
export const readRecycledKey = recordReader({
  id: 0,
  kami: '',
  km_id: 0,
  note: '',
  app_name: '',
  type: '',
  amount: 0,
  km_time: '',
  km_use: 'n',
  state: 'y',
  use_time: '',
  end_time: 0,
  user: '',
  bind_mac: '',
  user_ip: '',
  delete_time: '',
})
export type CardKeyRecycleRecord = ReturnType<typeof readRecycledKey>

export interface BinSearch {
  page: number
  limit: number
  keyword: string
  search_type: number
  /** 1 fuzzy, 0 exact. */
  search_method: number
}

/** A banned device (`type` 0) or IP range (2), in force with `status` 1. `ban_time` is in hours, 0 for good; `end_time` in Unix seconds. */
export const readDeviceBan = recordReader({
  id: 0,
  device_code: '',
  app_name: '',
  status: 0,
  is_expired: false,
  type: 0,
  ip: '',
  ban_time: 0,
  reason: '',
  addtime: '',
  end_time: 0,
})
export type DeviceBanRecord = ReturnType<typeof readDeviceBan>

export interface KeyTemplateOperations {
  kami_private_data_list: Operation<
    { appid: number; agent_support: string; keyword: string; page: number; limit: number },
    TemplateRecord[],
    { count: number }
  >
  kami_private_data_detail: Operation<{ id: number }, TemplateRecord>
  kami_private_data_add: Operation<TemplateFields>
  kami_private_data_edit: Operation<TemplateFields & { id: number }>
  kami_private_data_delete: Operation<{ id: number }>
  /** `ids` is a JSON array. */
  kami_private_data_batch: Operation<{ action: TemplateBatchAction; ids: string }>
}

export interface KeyBinOperations {
  /** Searches 0 all, 1 key id, 2 key text, 3 note; `use` is 0 all, 1 unused, 2 used, 3 expired, 4 banned. */
  kami_recycle_list: Operation<BinSearch & { appid: number; use: number }, CardKeyRecycleRecord[], { total: number }>
  kami_recycle_restore: Operation<{ ids: string }>
  kami_recycle_delete: Operation<{ ids: string; danger_ticket: string }>
  /** Purges the entries older than `KEY_BIN_DAYS`. */
  kami_recycle_cleanup: Operation<object>
  kami_recycle_clear: Operation<{ danger_ticket: string }>
}

export interface DeviceBanOperations {
  /** `appid` is 0 for all, -1 for the global entries; `status` 0 all, 1 in force, 2 lifted, 3 expired. */
  kami_device_list: Operation<
    { page: number; limit: number; status: number; keyword: string; appid: number },
    { list: DeviceBanRecord[]; total: number }
  >
  /** Here 0 is the global `appid`. */
  kami_device_add: Operation<{
    appid: number
    ban_type: 'device' | 'ip'
    ban_time: string
    reason: string
    device_code: string
    ban_ip?: string
  }>
  kami_device_addtime: Operation<{ id: number; add_time: string }>
  kami_device_reban: Operation<{ id: number; ban_time: string }>
  kami_device_unban: Operation<{ id: number }>
  kami_device_delete: Operation<{ id: number }>
  kami_device_edit_reason: Operation<{ id: number; reason: string }>
  kami_device_batch: Operation<{ action: 'unban' | 'delete' | 'addtime'; ids: string; add_time?: string }>
}
