import { readTransferReceipts, type TransferReceipt } from '@/api/system/notices'
import { readNumber } from '@/api/read'
import { emit, on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { push } from '@/utils/page/navigation'
import { notificationsAllowed } from './notifications'
import { isLogin } from '@/utils/account/session'
import { askForNews } from './news'
import { ReceiptQueue, type ReceiptClosedEvent, type ReceiptShowEvent } from './receipt-queue'

declare module '@/platform/storage' {
  interface StoredValues {
    /** The last receipt id per account, so that a returning user gets what arrived meanwhile and nothing twice. */
    [last: `transfer_receipt_last_id_${number}`]: number
    /** The `uid` of that reply. */
    [known: `transfer_receipt_uid_${number}`]: number
    [pending: `transfer_receipt_pending_${number}`]: TransferReceipt[]
  }
}
declare module '@/platform/events' {
  interface AppEvents {
    'transfer-receipt-show': ReceiptShowEvent<TransferReceipt>
    'transfer-receipt-hide': void
    'transfer-receipt-closed': ReceiptClosedEvent<TransferReceipt, 'dismiss' | 'details' | 'reject'>
  }
}

const transferReceiptLastIdKey = (uid: number) => `transfer_receipt_last_id_${uid}` as const
const transferReceiptUidKey = (uid: number) => `transfer_receipt_uid_${uid}` as const
const transferReceiptPendingKey = (uid: number) => `transfer_receipt_pending_${uid}` as const

const receipts = new ReceiptQueue<TransferReceipt>({
  idOf: ({ id }) => String(id ?? ''),
  load: uid => readTransferReceipts(storage.get(transferReceiptPendingKey(uid))),
  save: (uid, items) => storage.set(transferReceiptPendingKey(uid), items),
  show: event => emit('transfer-receipt-show', event),
  hide: () => emit('transfer-receipt-hide'),
})

on('transfer-receipt-closed', ({ action, item }) => {
  receipts.close(item)
  if (action === 'details') void push('/pages/transfer/records')
})

export async function pollTransferReceipts() {
  receipts.showNext()
  const { uid } = receipts
  const after_id = readNumber(storage.get(transferReceiptLastIdKey(uid)))
  const known_uid = readNumber(storage.get(transferReceiptUidKey(uid)))
  const news = await askForNews(
    'app_transfer_receipts',
    { known_uid, after_id },
    () => isLogin() && notificationsAllowed(),
  )
  if (!news) return
  // Advance the last id only after the list was read and stored; otherwise the service must resend it.
  if (news.list && !Array.isArray(news.list)) return
  const arrived = readTransferReceipts(news.list)
  if (!arrived.length || receipts.add(arrived)) {
    storage.set(transferReceiptLastIdKey(uid), readNumber(news.latest_id) || after_id)
    storage.set(transferReceiptUidKey(uid), readNumber(news.uid))
  }
  receipts.showNext()
}

/** After the user has switched notices on or off. */
export function applyTransferNoticeSetting() {
  if (notificationsAllowed()) void pollTransferReceipts()
  else receipts.withdraw()
}

/** Hides the receipts of an account that has signed out; they stay stored for its return. */
export const leaveTransferReceipts = () => receipts.follow()
