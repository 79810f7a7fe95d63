import { storage } from '@/platform/storage'

/** Emitted after the settings page or the assistant has stored and applied a setting. */
export interface AppSettingChange {
  source: 'settings' | 'ai-assistant'
  setting: string
  value: unknown
  action_id?: string
}

declare module '@/platform/storage' {
  interface StoredValues {
    setting_notification: 'true' | 'false'
  }
}
declare module '@/platform/events' {
  interface AppEvents {
    'app-setting-changed': AppSettingChange
  }
}

/** Notices are on until the user switches them off: receipts, broadcasts and the message sound alike. */
export const notificationsAllowed = () => storage.get('setting_notification') !== 'false'
