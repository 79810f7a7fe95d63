import type { Operation } from '../operations'
import { listReader, partialReader, readId, readNumber, texts } from '../read'

/** Balance that another user has transferred to the signed-in developer. */
export interface TransferReceipt {
  id: number | string
  /** Yuan with two decimals. */
  amount?: string
  balance_type_text?: string
  sender_avatar?: string
  sender_username?: string
  sender_uid?: number | string
  time?: string
  transfer_no?: string
}

/** A sponsorship that every running app shows. */
export interface SponsorBroadcast {
  id: number
  display_name?: string
  username?: string
  avatar?: string
  remark?: string
  /** Yuan with two decimals. */
  amount?: string
}

/** A gift that the platform granted to a developer. Older and newer grants use different field names. */
export interface AdminGiftReceipt {
  receive_id?: number | string
  id?: number | string
  gift_name?: string
  name?: string
  gift_type_label?: string
  gift_type_text?: string
  type_text?: string
  gift_type?: string
  type?: string
  gift_value_text?: string
  quantity?: number | string | null
  gift_value?: number | string | null
  value?: number | string | null
  reason?: string
  message?: string
  deliver_msg?: string
  remark?: string
  description?: string
  issue_note?: string
  time?: string
  created_at?: string
  create_time?: string
  issued_at?: string
  signed?: boolean | number | string
  status?: number | string
  status_text?: string
}

export const readTransferReceipts = listReader(
  partialReader<TransferReceipt>({
    id: readId,
    sender_uid: readId,
    ...texts('amount', 'balance_type_text', 'sender_avatar', 'sender_username', 'time', 'transfer_no'),
  }),
)

export const readSponsorBroadcasts = listReader(
  partialReader<SponsorBroadcast>({
    id: readNumber,
    ...texts('display_name', 'username', 'avatar', 'remark', 'amount'),
  }),
)

export const readAdminGifts = listReader(
  partialReader<AdminGiftReceipt>({
    receive_id: readId,
    id: readId,
    ...texts(
      'gift_name',
      'name',
      'gift_type_label',
      'gift_type_text',
      'type_text',
      'gift_type',
      'type',
      'gift_value_text',
      'quantity',
      'gift_value',
      'value',
    ),
    ...texts(
      'reason',
      'message',
      'deliver_msg',
      'remark',
      'description',
      'issue_note',
      'time',
      'created_at',
      'create_time',
      'issued_at',
      'status_text',
    ),
  }),
)

export interface NoticeOperations {
  /** `after_id` and `known_uid` are the `latest_id` and `uid` of this account's last reply; 0 before the first. */
  app_transfer_receipts: Operation<
    { known_uid: number; after_id: number },
    { uid: number; latest_id: number; list: TransferReceipt[] }
  >
  /** Sends the amount back to the sender. */
  app_transfer_reject: Operation<{ transfer_no: string }>
  /** Public; `_t` bypasses HTTP caches. */
  app_sponsor_broadcast: Operation<
    { since_id: number; limit: number; _t: number },
    { latest_id: number; list: SponsorBroadcast[] }
  >
  app_admin_gift_receipts: Operation<object, AdminGiftReceipt[] | { list?: AdminGiftReceipt[] }>
  /** `receive_ids` is a JSON array of texts. */
  app_admin_gift_receipts_ack: Operation<{ receive_ids: string }>
  /** Signing twice is refused with "already_signed" as the code, status or message. */
  app_admin_gift_sign: Operation<{ receive_id: string }>
}
