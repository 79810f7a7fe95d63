import { ref } from 'vue'
import { on } from '@/platform/events'
import { playSound } from '@/platform/sound'
import { notificationsAllowed } from '@/utils/notices/notifications'

/** What the badges show: unread platform notifications, and everything unread on the discover tab. */
export const unreadNotificationCount = ref(0)
export const discoverUnreadCount = ref(0)
on('all-data-cleared', () => (unreadNotificationCount.value = discoverUnreadCount.value = 0))

const SOUND_GAP_MS = 1200
let lastMessageSoundTime = 0

function playMessageSound() {
  const now = Date.now()
  if (!notificationsAllowed() || now - lastMessageSoundTime < SOUND_GAP_MS) return
  lastMessageSoundTime = now
  void playSound('/static/res/tz.wav')
}

/** The first count after a start or a sign-in plays no sound. */
let counted = false

on('account-changed', () => {
  unreadNotificationCount.value = discoverUnreadCount.value = 0
  counted = false
})

/** Plays the message sound when the count has grown, unless `silent`. */
export function updateDiscoverUnreadCount(count: number, { silent = false } = {}) {
  const unread = Math.max(0, Number(count) || 0)
  if (counted && !silent && unread > discoverUnreadCount.value) playMessageSound()
  discoverUnreadCount.value = unread
  counted = true
}
