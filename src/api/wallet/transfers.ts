import { readFen, type BalanceType } from '../money'
import type { Operation } from '../operations'
import { choiceReader, readFields, readText, recordReader } from '../read'
import { isOne, readBalanceOptions, type SentBalances } from './wallet'

export const readTransferConfig = recordReader({
  enabled: isOne,
  rmb: readFen,
  rmb_tc: readFen,
  balance_types: readBalanceOptions,
})

export const readRecentTransfer = recordReader({
  receiver_uid: '',
  receiver_username: '',
  receiver_avatar: '',
  amount: '--',
  delay_text: '',
  balance_type: choiceReader('rmb', 'rmb_tc'),
})
export type RecentTransfer = ReturnType<typeof readRecentTransfer>

export const readTransferReceiver = recordReader({
  uid: '',
  username: '',
  display_name: '',
  avatar: '',
  account_status: '账号正常',
  signature: '',
  power_name: '',
  masked_qq: '',
  masked_email: '',
})
export type TransferReceiver = ReturnType<typeof readTransferReceiver>

/** `status` is "pending" until a delayed transfer arrives. */
export const readTransferResult = recordReader({
  transfer_no: '-',
  status: '',
  amount: '',
  receiver_username: '',
  receiver_display_name: '',
  arrival_time: '-',
  current_balance: readFen,
})
export type TransferResult = ReturnType<typeof readTransferResult>

/** Any other number counts as completed. */
export const TransferStatus = { completed: 1, rejected: 2, pending: 3, withdrawn: 4 } as const

const readRecordFields = recordReader({
  transfer_no: '',
  direction: choiceReader('in', 'out'),
  direction_text: '',
  counterparty_display_name: '',
  counterparty_username: '',
  amount: '--',
  balance_type_text: '',
  status: 1,
  status_text: '已完成',
  time: '',
  arrival_time: '',
  can_cancel: false,
})

/** The transfer number is the row's key. */
export const readTransferRecord = (row: unknown) => ({
  ...readRecordFields(row),
  key: readText(readFields(row).transfer_no),
})
export type TransferRecord = ReturnType<typeof readTransferRecord>

export type TransferDirection = 'all' | 'out' | 'in'

export interface TransferOperations {
  app_transfer_config: Operation<
    object,
    SentBalances & { enabled: number; balance_types: { value: BalanceType; text: string }[] }
  >
  app_transfer_recent: Operation<object, { list: RecentTransfer[] }>
  app_transfer_receiver: Operation<{ receiver_uid: string }, TransferReceiver>
  /** Idempotent: a known `request_id` gets the first reply again and transfers nothing. */
  app_transfer_submit: Operation<
    {
      receiver_username: string
      receiver_uid: string
      balance_type: BalanceType
      amount: string
      delay_minutes: number
      request_id: string
      danger_ticket: string
    },
    Omit<TransferResult, 'current_balance'> & { current_balance: string }
  >
  app_transfer_records: Operation<
    { page: number; limit: number; direction: TransferDirection; balance_type: BalanceType | 'all' },
    { list: Omit<TransferRecord, 'key'>[]; has_more: boolean }
  >
  app_transfer_arrive_now: Operation<{ transfer_no: string }>
  app_transfer_cancel: Operation<{ transfer_no: string }>
}
