import { database } from '@/platform/database'
import { emit } from '@/platform/events'
import { logMessage } from '@/platform/log'
import { storage, type StoredValues } from '@/platform/storage'
import { applyDisplayMode, getDisplayMode } from '@/utils/look/display-mode'
import { initTheme } from '@/utils/look/theme'
import { applyUiPrefs } from '@/utils/look/ui-prefs'
import { resetAdminGiftReceiptState } from '@/utils/notices/admin-gift-receipts'
import { leaveTransferReceipts } from '@/utils/notices/transfer-receipts'
import { dropSavedCopies } from './conversation-copies'

export type StoredKey = keyof StoredValues & string

declare module '@/platform/events' {
  interface AppEvents {
    /** Settings may be back at their defaults. */
    'storage-cleared': void
    /** Modules must drop any account data that they keep in memory. */
    'all-data-cleared': void
  }
}

/** Prefixes of keys that are not a cache: their data exists only on this phone. */
const IRREPLACEABLE = [
  // Without them an unanswered transfer or request, or an unpaid order, could be paid a second time.
  'unanswered_requests',
  'transfer_request_ids',
  'app_recharge_pending_trade_no',
  'app_sponsor_pending_trade_no',
  // The service delivers each receipt only once.
  'transfer_receipt_',
  'admin_gift_receipts_',
  // What the assistant has already carried out, and the conversations of earlier versions.
  'norv_ai_',
  'chat_favorite_emojis',
  'app_device_id',
]

const logFailure = (error: unknown) => logMessage('error', 'clearStorage', error)

/** Clears storage except for `kept` and what exists only on this phone. Resolves when the database is done too. */
export function clearStorage(kept: readonly StoredKey[]) {
  removeAllBut(key => kept.includes(key) || IRREPLACEABLE.some(start => key.startsWith(start)))
  return dropSavedCopies().catch(logFailure)
}

export function clearAllData() {
  // Do this first: listeners that reload after the events must find it empty.
  const emptied = database.clear().catch(logFailure)
  removeAllBut(() => false)
  emit('all-data-cleared')
  return emptied
}

/** Also resets the running app's look to what a new start would show. */
function removeAllBut(stays: (key: StoredKey) => boolean) {
  storage.remove(...storage.keys().filter(key => !stays(key)))
  if (!stays('user_token')) {
    resetAdminGiftReceiptState()
    leaveTransferReceipts()
    emit('account-changed')
  }
  initTheme()
  applyDisplayMode(getDisplayMode())
  applyUiPrefs()
  emit('storage-cleared')
}
