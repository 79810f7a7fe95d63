import { CONFIG } from '@/api/config'
import { readText } from '@/api/read'
import { activeToken } from '@/api/request'
import { storage } from '@/platform/storage'
import type { WidgetPlugin } from '@/platform/widget'
import { STYLES } from './styles'

declare module '@/platform/storage' {
  interface StoredValues { desktop_widget_layout: string }
}

export const chosenLayout = () => readText(storage.get('desktop_widget_layout'), STYLES.large[0].value)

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
