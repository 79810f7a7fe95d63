import type { Operation } from '../operations'
import { readFields, readList, recordReader } from '../read'

declare module '@/platform/events' {
  interface AppEvents {
    /** The list has changed: an application was transferred, taken back, or restored from the bin. */
    'app-list-refresh': void
    /** The assistant has changed an application. */
    'app-list-changed': { source: string; action_id: string | number }
  }
}

/** The fields of an application that a picker needs. */
export const readAppChoice = recordReader({ id: 0, name: '' })
export type AppChoice = ReturnType<typeof readAppChoice>

/** The applications come either as an array or as `{ list }`. */
export const readAppChoices = (data: unknown) =>
  readList(Array.isArray(data) ? data : readFields(data).list, readAppChoice)

/** One application of the developer. */
export const readApp = recordReader({
  id: 0,
  name: '',
  /** An address, or a path under the service. */
  img: '',
  version: '',
  note: '',
  appkey: '',
  rc4_key: '',
  /** The notice. */
  appgg: '',
  version_info: '',
  /** "0" to "6". */
  template: '',
  diy_template: '',
  qq: '',
  groupchat: '',
  /** "close", "kami", "time" or "actv". */
  Trial_mode: '',
  /** The trial key in mode "kami", else minutes. */
  trial_kami: '',
  background: '',
  /** Paid use. */
  switch: false,
  ipauth: false,
  logon_check_in: false,
  active: false,
  date: '',
  /** The interfaces' own names, as JSON. */
  api_config: '',
  ff_svip: '',
  transfer_pending: false,
  transfer_pending_time: '',
  transfer_pending_receiver: '',
})
export type AppRecord = ReturnType<typeof readApp>

export type AppSwitch = 'switch' | 'ipauth' | 'logon_check_in' | 'active'

export type AppAddFields = Pick<AppRecord, 'name' | 'img' | 'version' | 'appgg' | 'note' | 'version_info'> & {
  switchauth: string
  active: string
}
export type AppEditFields = AppAddFields &
  Pick<AppRecord, 'template' | 'diy_template' | 'qq' | 'groupchat' | 'Trial_mode' | 'trial_kami' | 'background'>

export interface AppListFields {
  page?: number
  pagesize?: number
  /** Some pickers send the page size under this name. */
  limit?: number
  kw?: string
  /** 0 all, 1 APPID, 2 name. */
  search_type?: number
  /** 1 fuzzy, 2 exact. */
  search_method?: number
}

export interface AppOperations {
  /** Without fields it gives the applications for a picker. */
  app_list: Operation<AppListFields, { total: number; list: AppRecord[] }>
  /** Without `value` the field is toggled. */
  app_toggle: Operation<{ id: number; field: AppSwitch; value?: 'y' | 'n' }, null, { value: boolean }>
  /** Into the recycle bin. */
  app_delete: Operation<{ id: number }>
  app_add: Operation<AppAddFields>
  /** Takes the whole record. */
  app_edit: Operation<{ id: number } & AppEditFields>
  /** Uploads a picture and returns the path for `img`. */
  app_upload: Operation<object, null, { path: string }>
}
