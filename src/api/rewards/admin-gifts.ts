import type { Operation } from '../operations'
import { recordReader } from '../read'

const readRecordFields = recordReader({
  receive_id: '',
  gift_name: '平台礼品',
  gift_value_text: '',
  gift_type_label: '',
  gift_type: '',
  /** 1 means received; only then can the record be deleted. */
  status: (value: unknown): number => (value === 1 ? 1 : 0),
  status_text: '',
  pending_sign: false,
  expired: false,
  reason: '平台后台发放',
  deliver_msg: '',
  addtime: '',
  signed_at: '',
  deliver_time: '',
  expire_at: '',
})

/** A platform gift in its owner's list. A received one is never pending. */
export function readAdminGiftRecord(value: unknown) {
  const record = readRecordFields(value)
  return record.status === 1 ? { ...record, pending_sign: false, expired: false } : record
}
export type AdminGiftRecord = ReturnType<typeof readRecordFields>

export type AdminGiftFilter = 'all' | 'pending' | 'received'

export interface AdminGiftOperations {
  app_admin_gift_records: Operation<
    { page: number; pagesize: number; status_filter: AdminGiftFilter },
    { list: Partial<AdminGiftRecord>[]; total: number; has_more: boolean }
  >
  /** Hides the record of one received gift, or of all; the gifts themselves stay. */
  app_admin_gift_delete: Operation<{ receive_id?: string; clear_received?: 1 }, { count: number }>
}
