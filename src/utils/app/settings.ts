import { emit } from '@/platform/events'
import { storage, type StoredValues } from '@/platform/storage'
import { getThemeChoice, setThemeChoice, type ThemeChoice } from '@/utils/look/theme'
import { notificationsAllowed, type AppSettingChange } from '@/utils/notices/notifications'
import { isMusicOn, setMusicEnabled } from '@/utils/sound/music'

/** The settings that both their page and the assistant change. */
export interface AppSettings {
  theme: ThemeChoice
  notification: boolean
  music: boolean
  browser_mode: StoredValues['setting_browser_mode']
}

export const readAppSettings = (): AppSettings => ({
  theme: getThemeChoice(),
  notification: notificationsAllowed(),
  music: isMusicOn(),
  browser_mode: storage.get('setting_browser_mode') === 'system' ? 'system' : 'builtin',
})

const SETTERS: { [Name in keyof AppSettings]: (value: AppSettings[Name]) => void } = {
  theme: setThemeChoice,
  notification: on => storage.set('setting_notification', on ? 'true' : 'false'),
  music: setMusicEnabled,
  browser_mode: mode => storage.set('setting_browser_mode', mode),
}

/** Stores and applies a setting, then emits `app-setting-changed`. */
export function changeAppSetting<Name extends keyof AppSettings>(
  setting: Name,
  value: AppSettings[Name],
  origin: Pick<AppSettingChange, 'source' | 'action_id'> = { source: 'settings' },
) {
  SETTERS[setting](value)
  emit('app-setting-changed', { ...origin, setting, value })
}
