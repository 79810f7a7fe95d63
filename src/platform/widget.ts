import { Capacitor, registerPlugin } from '@capacitor/core'

/** The native side of the home-screen widget. With the address and the token it fetches later figures by itself. */
export interface WidgetPlugin {
  renderPreview: (options: { layout: string, data: object, width: number, height: number }) => Promise<{ code: number, path?: string }>
  saveConfig: (options: { apiBase: string, token: string, layout: string }) => Promise<unknown>
  update: (options: { data: object, layout: string }) => Promise<unknown>
}

const NAME = 'Norv-DesktopWidget'
const plugin = registerPlugin<WidgetPlugin>(NAME)

/** Nothing in a browser, or in a package without it. */
export const widgetPlugin = () => Capacitor.isPluginAvailable(NAME) ? plugin : undefined

/** The plugin draws new previews to old paths. */
export const previewAddress = (path: string) => `${Capacitor.convertFileSrc(path)}?t=${Date.now()}`
