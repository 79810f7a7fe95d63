import { Capacitor, registerPlugin } from '@capacitor/core'

/** The native side of the home-screen widget. Given the address and token, it refreshes its figures by itself. */
export interface WidgetPlugin {
  renderPreview: (options: {
    layout: string
    data: object
    width: number
    height: number
  }) => Promise<{ code: number; path?: string }>
  saveConfig: (options: { apiBase: string; token: string; layout: string }) => Promise<unknown>
  update: (options: { data: object; layout: string }) => Promise<unknown>
}

const NAME = 'Norv-DesktopWidget'
const plugin = registerPlugin<WidgetPlugin>(NAME)

/** Undefined in a browser, and in a package without the plugin. */
export const widgetPlugin = () => (Capacitor.isPluginAvailable(NAME) ? plugin : undefined)

/** The plugin reuses paths for new previews, so bypass the cache. */
export const previewAddress = (path: string) => `${Capacitor.convertFileSrc(path)}?t=${Date.now()}`
