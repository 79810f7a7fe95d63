/*
 * Fetches gifts from the service, remembers them for each account and passes the new ones to a
 * queue that shows them through events. `records` tells new gifts from known ones and is stored
 * together with the queue under one key per uid. The queue's callbacks load and save both, so
 * `records` must be up to date before the queue saves.
 */
import { readAdminGifts, type AdminGiftReceipt } from '@/api/system/notices'
import { callApiOrNull } from '@/api/request'
import { emit, on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { notificationsAllowed } from './notifications'
import { isLogin } from '@/utils/account/session'
import { askForNews } from './news'
import { ReceiptQueue, type ReceiptClosedEvent, type ReceiptShowEvent } from './receipt-queue'

interface AdminGiftReceiptStore {
  /** Gifts that wait to be shown. */
  queue: AdminGiftReceipt[]
  /** Every gift received so far. */
  records: AdminGiftReceipt[]
}

declare module '@/platform/storage' {
  interface StoredValues {
    [gifts: `admin_gift_receipts_${number}`]: AdminGiftReceiptStore
  }
}
declare module '@/platform/events' {
  interface AppEvents {
    'admin-gift-receipt-show': ReceiptShowEvent<AdminGiftReceipt>
    'admin-gift-receipt-hide': void
    'admin-gift-receipt-closed': ReceiptClosedEvent<AdminGiftReceipt, 'later' | 'acknowledge'>
  }
}

const adminGiftReceiptKey = (uid: number) => `admin_gift_receipts_${uid}` as const
/**
 * Prefers `receive_id`; a gift with neither id gives an empty text, which the poll discards.
 */
export const adminGiftReceiptId = ({ receive_id, id }: AdminGiftReceipt) => String(receive_id || id || '')

let records: AdminGiftReceipt[] = []

const gifts = new ReceiptQueue<AdminGiftReceipt>({
  idOf: adminGiftReceiptId,
  // Also replaces `records`, so that they belong to the same account as the queue.
  load(uid) {
    const stored = storage.get(adminGiftReceiptKey(uid))
    records = readAdminGifts(stored?.records)
    return readAdminGifts(stored?.queue)
  },
  save: (uid, queue) => storage.set(adminGiftReceiptKey(uid), { queue, records }),
  show: event => emit('admin-gift-receipt-show', event),
  hide: () => emit('admin-gift-receipt-hide'),
})

on('admin-gift-receipt-closed', ({ item }) => {
  // Updated before `close`, so that a save made there includes the closed item's new state.
  records = records.map(known => (adminGiftReceiptId(known) === adminGiftReceiptId(item) ? item : known))
  gifts.close(item)
})

/** Gifts are fetched and queued even while notices are off. */
export async function pollAdminGiftReceipts() {
  gifts.showNext()
  const news = await askForNews('app_admin_gift_receipts', {}, isLogin)
  // The reply is either the list itself or an object with a `list`. Keying by id keeps one gift
  // for each id, the last.
  const granted = new Map(
    readAdminGifts(Array.isArray(news) ? news : news?.list).map(gift => [adminGiftReceiptId(gift), gift]),
  )
  granted.delete('')
  if (!granted.size) return
  const known = new Set(records.map(adminGiftReceiptId))
  const fresh = [...granted].filter(([id]) => !known.has(id)).map(([, gift]) => gift)
  // Comes before `gifts.add`, because `save` writes `records` along with the queue.
  records.push(...fresh)
  // The service never resends an acknowledged gift, so acknowledge only after storing it.
  if (!gifts.add(fresh)) return
  // Names each gift in the reply, also those already recorded, in case an earlier acknowledgement
  // failed. It isn't awaited, so showing doesn't wait for it.
  void callApiOrNull(
    'app_admin_gift_receipts_ack',
    { receive_ids: JSON.stringify([...granted.keys()]) },
    { timeout: 8000, silent: true },
  )
  gifts.showNext()
}

/** After the user has switched notices on or off. */
export function applyAdminGiftNoticeSetting() {
  if (notificationsAllowed()) void pollAdminGiftReceipts()
  else gifts.withdraw()
}

/** Call on sign-out; `clearStorage` also deletes the account's stored gifts. */
export function resetAdminGiftReceiptState({ clearStorage = false } = {}) {
  // Read before `leave`, so the key to delete doesn't depend on what that does to the queue.
  // Without any uid it is 0 and nothing is deleted.
  const uid = gifts.uid || Number(storage.get('user_uid')) || 0
  gifts.leave()
  records = []
  if (clearStorage && uid) storage.remove(adminGiftReceiptKey(uid))
}
