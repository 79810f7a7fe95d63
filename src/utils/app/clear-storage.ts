import { database } from '@/platform/database'
import { emit } from '@/platform/events'
import { logMessage } from '@/platform/log'
import { storage, type StoredValues } from '@/platform/storage'
import { applyDisplayMode, getDisplayMode } from '@/utils/look/display-mode'
import { initTheme } from '@/utils/look/theme'
import { applyUiPrefs } from '@/utils/look/ui-prefs'
import { leaveNotices } from '@/utils/notices'

export type StoredKey = keyof StoredValues & string

declare module '@/platform/events' {
  interface AppEvents {
    /** Whoever keeps something of it in memory lets go of that too. */
    'storage-cleared': { kept: readonly StoredKey[] }
  }
}

/** Removes everything that the app has stored but these keys, and makes the running app look as a new start would. */
export function clearStorage(kept: readonly StoredKey[] = []) {
  // First of all: who starts over must find it empty.
  database.clear().catch(error => logMessage('error', 'clearStorage', error))
  const remove = () => storage.remove(...storage.keys().filter(key => !kept.includes(key)))
  if (kept.includes('user_token')) remove()
  else {
    leaveNotices(remove)
    emit('account-changed')
  }
  initTheme()
  applyDisplayMode(getDisplayMode())
  applyUiPrefs()
  emit('storage-cleared', { kept })
}
