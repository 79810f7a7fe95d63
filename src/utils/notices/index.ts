import { on } from '@/platform/events'
import { applyAdminGiftNoticeSetting, pollAdminGiftReceipts, resetAdminGiftReceiptState } from './admin-gift-receipts'
import { stopAsking } from './news'
import { applySponsorNoticeSetting, pollSponsorBroadcast } from './sponsor-broadcast'
import { applyTransferNoticeSetting, leaveTransferReceipts, pollTransferReceipts } from './transfer-receipts'

const polls = [
  { poll: pollTransferReceipts, every: 5000 },
  { poll: pollAdminGiftReceipts, every: 5000 },
  { poll: pollSponsorBroadcast, every: 8000 },
]

let timers: ReturnType<typeof setInterval>[] = []

/** The app has come to the foreground. */
export function startNotices() {
  stopNotices()
  timers = polls.map(({ poll, every }) => setInterval(poll, every))
  for (const { poll } of polls) void poll()
}

/** Stops polling while the app is in the background. */
export function stopNotices() {
  timers.forEach(clearInterval)
  timers = []
  stopAsking()
}

/**
 * Clears an account's notices around `signOut`: gifts before it, while the uid is still stored, and transfers after it.
 */
export function leaveNotices(signOut: () => void) {
  resetAdminGiftReceiptState({ clearStorage: true })
  signOut()
  leaveTransferReceipts()
}

on('app-setting-changed', ({ setting }) => {
  if (setting !== 'notification') return
  applyTransferNoticeSetting()
  applyAdminGiftNoticeSetting()
  applySponsorNoticeSetting()
})
