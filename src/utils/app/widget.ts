import { CONFIG } from '@/api/config'
import { readText } from '@/api/read'
import { activeToken } from '@/api/request'
import { on } from '@/platform/events'
import { logMessage } from '@/platform/log'
import { storage } from '@/platform/storage'
import { widgetPlugin, type WidgetPlugin } from '@/platform/widget'

declare module '@/platform/storage' {
  interface StoredValues {
    desktop_widget_layout: string
  }
}

export const chosenLayout = () => readText(storage.get('desktop_widget_layout'), 'large_overview')

/** A slow sync may overwrite a newer one, so repeat until the layout synced is the one chosen. */
export async function syncToNative(plugin: WidgetPlugin, data: object) {
  const token = activeToken()
  let layout: string
  do {
    layout = chosenLayout()
    await plugin.saveConfig({ apiBase: CONFIG.API_BASE, token, layout })
    await plugin.update({ data, layout })
  } while (layout !== chosenLayout())
}

/** The widget keeps a token of its own: it would go on showing the last account's balance on the home screen. */
async function resetWidget() {
  const plugin = widgetPlugin()
  if (plugin) await syncToNative(plugin, {}).catch(error => logMessage('error', 'desktop-widget', error))
}

/** Gives the widget the same account's new token and keeps its figures. */
export async function renewWidgetToken() {
  await widgetPlugin()
    ?.saveConfig({ apiBase: CONFIG.API_BASE, token: activeToken(), layout: chosenLayout() })
    .catch(error => logMessage('error', 'desktop-widget', error))
}

/** Empties the widget at a sign-out or a change of account, but not when the same account signs in again. */
export function keepWidgetWithAccount() {
  const signedInUid = () => activeToken() && readText(storage.get('user_uid'))
  let owner = signedInUid()
  on('account-changed', () => {
    const before = owner
    owner = signedInUid()
    void (owner && owner === before ? renewWidgetToken() : resetWidget())
  })
}
