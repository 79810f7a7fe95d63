/*
 * Polls for sponsorships and emits one event for each broadcast newer than the stored id, which
 * moves forward before the events go out. Switching notices off emits the hide event instead.
 */
import { readSponsorBroadcasts, type SponsorBroadcast } from '@/api/system/notices'
import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'
import { notificationsAllowed } from './notifications'
import { askForNews } from './news'

declare module '@/platform/storage' {
  interface StoredValues {
    sponsor_broadcast_last_id: number
  }
}
declare module '@/platform/events' {
  interface AppEvents {
    'sponsor-broadcast-show': SponsorBroadcast
    'sponsor-broadcast-hide': void
  }
}

export async function pollSponsorBroadcast() {
  const last = storage.get('sponsor_broadcast_last_id')
  const since_id = Number(last) || 0
  // The very first poll only records the latest id: earlier sponsorships aren't announced.
  const first = last === undefined
  const news = await askForNews(
    'app_sponsor_broadcast',
    { since_id, limit: first ? 1 : 5, _t: Date.now() },
    notificationsAllowed,
    { token: false },
  )
  // No reply leaves the stored id as it was, so the next poll asks from the same place.
  if (!news) return
  const latest = Number(news.latest_id) || 0
  // A first poll stores even 0, which ends the first-poll state.
  if (first || latest > since_id) storage.set('sponsor_broadcast_last_id', latest)
  if (first) return
  // With 7 stored, a list of 7 and 9 announces only 9.
  for (const broadcast of readSponsorBroadcasts(news.list))
    if (broadcast.id > since_id) emit('sponsor-broadcast-show', broadcast)
}

/** After the user has switched notices on or off. */
export function applySponsorNoticeSetting() {
  if (notificationsAllowed()) void pollSponsorBroadcast()
  else emit('sponsor-broadcast-hide')
}
