import { Preferences } from '@capacitor/preferences'
import { isNative } from './device'

/**
 * A small store that survives clearing local storage: preferences on a phone, cookies in a browser. Reads are
 * synchronous because `openDeviceStore` loads everything before the app starts.
 */
const values = new Map<string, string>()

export async function openDeviceStore() {
  if (isNative) {
    const { keys } = await Preferences.keys()
    for (const key of keys) values.set(key, (await Preferences.get({ key })).value ?? '')
    return
  }
  for (const pair of document.cookie.split('; ')) {
    const [key, value = ''] = pair.split('=')
    try {
      if (key) values.set(key, decodeURIComponent(value))
    } catch {
      // Not one of our cookies: it is encoded differently.
    }
  }
}

export const deviceStore = {
  get: (key: string) => values.get(key) ?? '',

  async set(key: string, value: string) {
    values.set(key, value)
    if (isNative) await Preferences.set({ key, value })
    else document.cookie = `${key}=${encodeURIComponent(value)}; max-age=31536000; path=/; samesite=strict`
  },
}
