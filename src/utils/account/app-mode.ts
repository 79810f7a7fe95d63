import { deviceStore } from '@/platform/device-store'
import { storage } from '@/platform/storage'
import { relaunch } from '@/utils/page/navigation'

/** Which console the app opens: the developer's or the reseller's. */
export type AppMode = 'developer' | 'agent'

export const APP_MODE_KEY = 'norv_app_mode'

declare module '@/platform/storage' {
  interface StoredValues {
    [APP_MODE_KEY]: AppMode
    agent_token: string
    agent_uid: number | string
  }
}

const APP_MODE_ROUTES: Record<AppMode, string> = {
  developer: '/pages/login/login',
  agent: '/pages/agent/kami',
}

export function normalizeAppMode(value: unknown): AppMode | '' {
  const mode = String(value ?? '')
    .trim()
    .toLowerCase()
  return mode === 'developer' || mode === 'agent' ? mode : ''
}

/** Empty until the first choice. Mirrored in the device store, so it survives clearing local storage. */
export function getAppMode(): AppMode | '' {
  const stored = normalizeAppMode(storage.get(APP_MODE_KEY))
  if (stored) return stored
  const mirrored = normalizeAppMode(deviceStore.get(APP_MODE_KEY))
  if (mirrored) storage.set(APP_MODE_KEY, mirrored)
  return mirrored
}

/** False when the mode could not be stored. */
export function saveAppMode(mode: unknown): boolean {
  const wanted = normalizeAppMode(mode)
  if (!wanted) return false
  storage.set(APP_MODE_KEY, wanted)
  deviceStore.set(APP_MODE_KEY, wanted)
  return getAppMode() === wanted
}

export function forgetAppMode() {
  storage.remove(APP_MODE_KEY)
  deviceStore.set(APP_MODE_KEY, '')
}

/** Returns to the mode selection, which would be skipped while a mode is stored. */
export function chooseAppMode() {
  forgetAppMode()
  return relaunch('/pages/mode-select/mode-select')
}

/** The first page of a mode; of the stored one when none is given. */
export const appModeRoute = (mode: unknown = '') =>
  APP_MODE_ROUTES[normalizeAppMode(mode) || getAppMode() || 'developer']

/** Closes all pages and opens a mode's console. False when it could not be opened. */
export function enterAppMode(wanted: unknown = '') {
  const mode = normalizeAppMode(wanted) || getAppMode()
  if (!mode) return relaunch('/pages/mode-select/mode-select')
  return relaunch(mode === 'agent' && !storage.get('agent_token') ? '/pages/agent/login' : appModeRoute(mode))
}
