/*
 * Stands in for the native bridge of a phone, so that the page finds the listed plugins and each
 * call to them is noted as "Plugin.method".
 */
import type { Page } from '@playwright/test'

/** Makes the browser an Android phone, whose plugins note what they are asked to do. */
export async function asPhone(page: Page, plugins: Record<string, string[]> = { AppInstaller: ['installPackage'], App: ['exitApp'] }) {
  // The caller gets this same array, which goes on filling; the set-up must precede the page's
  // opening, as an init script runs only on navigation.
  const calls: string[] = []
  await page.exposeFunction('nativeCall', (call: string) => void calls.push(call))
  await page.addInitScript(plugins => {
    Object.assign(window, {
      CapacitorCustomPlatform: { name: 'android', plugins: {} },
      Capacitor: {
        PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({ name, methods: methods.map(name => ({ name, rtype: 'promise' })) })),
        nativePromise: (plugin: string, name: string) => (window as unknown as { nativeCall: (call: string) => Promise<void> }).nativeCall(`${plugin}.${name}`),
      },
    })
  }, plugins)
  return calls
}
