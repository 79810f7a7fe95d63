import { CONFIG } from '@/api/config'
import { readText } from '@/api/read'
import { activeToken } from '@/api/request'
import { logMessage } from '@/platform/log'
import { storage } from '@/platform/storage'
import { widgetPlugin, type WidgetPlugin } from '@/platform/widget'

declare module '@/platform/storage' {
  interface StoredValues { desktop_widget_layout: string }
}

export const chosenLayout = () => readText(storage.get('desktop_widget_layout'), 'large_overview')

/** A slow sync may end after a newer one and undo it: then it goes on with the newer style. */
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
export async function resetWidget() {
  const plugin = widgetPlugin()
  if (plugin) await syncToNative(plugin, {}).catch(error => logMessage('error', 'desktop-widget', error))
}
