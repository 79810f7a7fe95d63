import type { BinSearch } from '../keys/key-tools'
import type { Operation } from '../operations'
import { choiceReader, recordReader } from '../read'

/** A deleted application. `id` names the entry of the bin, `original_id` is the APPID. */
export const readRecycledApp = recordReader({
  id: 0,
  original_id: 0,
  name: '',
  img: '',
  version: '1.0',
  note: '',
  date: '',
  deleted_at: '',
  expire_at: '',
})
export type RecycledAppRecord = ReturnType<typeof readRecycledApp>

export interface AppBinOperations {
  /** Searches 0 all, 1 APPID, 2 name. */
  app_recycle_list: Operation<BinSearch, RecycledAppRecord[], { total: number }>
  app_recycle_restore: Operation<{ ids: string; danger_ticket: string }>
  app_recycle_delete: Operation<{ ids: string; danger_ticket: string }>
  app_recycle_clear: Operation<{ danger_ticket: string }>
}

export const readAppSummary = recordReader({ id: 0, name: '', version: '', img: '' })
export type AppSummary = ReturnType<typeof readAppSummary>

export const readAppReceiver = recordReader({
  uid: 0,
  username: '',
  display_name: '',
  avatar: '',
  account_status: '账号正常',
  signature: '这个用户还没有填写个性签名',
  power_name: '',
  app_count: '0',
  app_limit: '-',
  masked_qq: '未绑定',
  masked_email: '未绑定',
})
export type AppTransferReceiver = ReturnType<typeof readAppReceiver>

export const readRecentAppTransfer = recordReader({
  receiver_uid: 0,
  receiver_username: '',
  receiver_display_name: '',
  receiver_avatar: '',
  app_name: '',
  delay_text: '',
  delay_minutes: -1,
})
export type RecentAppTransfer = ReturnType<typeof readRecentAppTransfer>

/** `status` is "pending" until a delayed transfer takes effect. */
export const readAppTransferResult = recordReader({
  status: '',
  app_name: '',
  appid: 0,
  receiver_username: '',
  receiver_display_name: '',
  arrival_time: '',
})
export type AppTransferResult = ReturnType<typeof readAppTransferResult>

/** Any other status means completed. */
export const TransferStatus = { pending: 3, canceled: 4 } as const

export const readAppTransferRecord = recordReader({
  id: 0,
  direction: choiceReader('in', 'out'),
  counterparty_display_name: '',
  counterparty_username: '',
  app_name: '',
  appid: 0,
  delay_minutes: 0,
  status: 0,
  status_text: '已完成',
  time: '',
  arrival_time: '',
  can_cancel: false,
})
export type AppTransferRecord = ReturnType<typeof readAppTransferRecord>

export interface AppTransferOperations {
  app_application_transfer_info: Operation<{ appid: number }, AppSummary>
  app_application_transfer_recent: Operation<object, { list: RecentAppTransfer[] }>
  app_application_transfer_receiver: Operation<{ receiver_uid: string }, AppTransferReceiver>
  /** Idempotent: a known `request_id` gets the first reply again and transfers nothing. */
  app_application_transfer_submit: Operation<
    {
      appid: number
      receiver_username: string
      receiver_uid: number
      delay_minutes: number
      request_id: string
      danger_ticket: string
    },
    AppTransferResult
  >
  app_application_transfer_records: Operation<
    { page: number; limit: number; direction: string; status: string },
    { total: number; list: AppTransferRecord[] }
  >
  app_application_transfer_cancel: Operation<{ id: number }>
}
