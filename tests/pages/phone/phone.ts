import { existsSync, readFileSync } from 'node:fs'
import { extname, join } from 'node:path'
import type { Page, Route } from '@playwright/test'
import { getMimeType } from 'hono/utils/mime'
import { createService } from '../../../service'
import { App, test as base } from '../app'
import { Disk, NativeError, type Options } from './disk'

export { expect } from '@playwright/test'

export type System = 'android' | 'ios'

/** The built app: the files of the installed package. */
export const PACKAGE_FOLDER = process.env.APP_FOLDER ?? ''

const ORIGIN = 'https://localhost'

/**
 * What an iPhone's touches do otherwise. There is one Touch for each finger, and it moves along. A page may begin to
 * scroll in the midst of a sideways drag that doesn't prevent it; then the pointer is cancelled.
 */
const IPHONE_TOUCHES = `
  const finger = {}
  for (const list of ['touches', 'changedTouches']) {
    const { get } = Object.getOwnPropertyDescriptor(TouchEvent.prototype, list)
    Object.defineProperty(TouchEvent.prototype, list, {
      get() {
        return Array.from(get.call(this), ({ target, clientX, clientY }) =>
          Object.assign(finger, { target, clientX, clientY }),
        )
      },
    })
  }
  let startY = 0
  addEventListener('touchstart', ({ touches: [{ clientY }] }) => (startY = clientY))
  addEventListener('touchmove', ({ target, touches: [{ clientY }], defaultPrevented }) => {
    if (!defaultPrevented && Math.abs(clientY - startY) > 10)
      target.dispatchEvent(new PointerEvent('pointercancel', { bubbles: true, isPrimary: true }))
  })`

/** For each system: Capacitor's bridge script, what the web view offers it, and how a result gets back. */
const BRIDGES = {
  android: {
    script: 'android/capacitor/src/main/assets/native-bridge.js',
    setUp: `
      window.androidBridge = { postMessage: callNative }
      window.CapacitorHttpAndroidInterface = { isEnabled: () => true }
      window.deliver = data => androidBridge.onmessage({ data })`,
  },
  ios: {
    script: 'ios/Capacitor/Capacitor/assets/native-bridge.js',
    setUp: `
      ${IPHONE_TOUCHES}
      window.webkit = { messageHandlers: { bridge: { postMessage: call => callNative(JSON.stringify(call)) } } }
      window.CapacitorNativeConfig = { httpEnabled: true }
      window.deliver = json => Capacitor.fromNative(JSON.parse(json))`,
  },
}

const nothing = () => {}

/**
 * The app behind Capacitor's real bridge script. The native end is a stand-in that follows the plugins' Java, Kotlin and
 * Swift sources; the engine stays Chromium. Only what goes through the bridge reaches the service.
 */
export class Phone extends App {
  /** The version code in the native project. */
  build = '1'
  readonly disk = new Disk()
  readonly preferences = new Map<string, string>()
  /** What other hosts answer, by address. */
  readonly web = new Map<string, () => Response | Promise<Response>>()
  private readonly calls: { name: string; options: Options }[] = []
  private readonly listeners = new Map<string, string>()
  private basePath = 'public'

  constructor(
    page: Page,
    readonly system: System,
  ) {
    super(page, createService())
  }

  /** The native methods. A test may replace one; those that are missing are "not implemented", as on a phone. */
  readonly native: Record<string, Record<string, (options: Options) => unknown>> = {
    App: { getInfo: () => ({ build: this.build, version: '1.0' }), exitApp: nothing },
    Browser: { open: nothing },
    CapacitorHttp: { request: options => this.post(options) },
    Device: { getId: () => ({ identifier: 'test-phone' }), getInfo: () => ({ operatingSystem: this.system }) },
    Filesystem: this.disk.plugin,
    FileTransfer: { downloadFile: options => this.downloadFile(options) },
    FileViewer: { openDocumentFromLocalPath: ({ path }) => void this.disk.read(path) },
    Haptics: { impact: nothing },
    Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    Preferences: {
      keys: () => ({ keys: [...this.preferences.keys()] }),
      get: ({ key }) => ({ value: this.preferences.get(key) ?? null }),
      set: ({ key, value }) => void this.preferences.set(key, value),
    },
    ScreenOrientation: { lock: nothing, unlock: nothing },
    SplashScreen: { hide: nothing },
    SystemBars: { setStyle: nothing, show: nothing, hide: nothing },
    WebView: {
      getServerBasePath: () => ({ path: this.basePath }),
      persistServerBasePath: nothing,
      setServerBasePath: ({ path }) => {
        this.basePath = path
        this.run('location.assign("/")')
      },
    },
  }

  async switchOn() {
    const { script, setUp } = BRIDGES[this.system]
    const headers = Object.entries(this.native).map(([name, methods]) => ({
      name,
      methods: [
        { name: 'addListener' },
        { name: 'removeListener' },
        ...Object.keys(methods).map(name => ({ name, rtype: 'promise' })),
      ],
    }))
    await this.page.exposeFunction('answerCall', (json: string) => this.answer(JSON.parse(json)))
    await this.page.addInitScript(`
      const callNative = json => void answerCall(json).then(result => result && deliver(result))
      ${setUp}
      window.WEBVIEW_SERVER_URL = '${ORIGIN}'
      window.Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(headers)} };
      ${readFileSync(join('node_modules/@capacitor', script), 'utf8')}`)
    await this.page.context().route('**/*', route => this.serve(route))
  }

  /** Closes the app and opens it again: the web view is back in the package's own files. */
  async coldStart() {
    await this.page.goto('/closed')
    this.basePath = 'public'
    await this.page.goto('/', { waitUntil: 'commit' })
  }

  /** What a native method was called with, oldest first: `called('App.exitApp')`. */
  called(name: string) {
    return this.calls.filter(call => call.name === name).map(({ options }) => options)
  }

  pressBack() {
    this.emit('App.backButton', { canGoBack: false })
  }

  /** Tells the newest listener: `emit('FileTransfer.progress', …)`. */
  emit(event: string, data: object) {
    this.run(
      `deliver(${JSON.stringify(JSON.stringify({ callbackId: this.listeners.get(event), success: true, save: true, data }))})`,
    )
  }

  /** The native end doesn't wait for its scripts, nor care whether the page is still there. */
  private run(script: string) {
    this.page.evaluate(script).catch(nothing)
  }

  private async answer({ callbackId, pluginId, methodName, options }: Options) {
    if (methodName === 'addListener') this.listeners.set(`${pluginId}.${options.eventName}`, callbackId)
    const method = this.native[pluginId]?.[methodName]
    if (!method) return undefined
    this.calls.push({ name: `${pluginId}.${methodName}`, options })
    try {
      return JSON.stringify({ callbackId, success: true, data: await method(options) })
    } catch (error) {
      const { message, code, data } = error as NativeError
      return JSON.stringify({ callbackId, success: false, error: { message, code, data } })
    }
  }

  /** The web view's own requests: the app's files, and the bridge's proxy for GET. */
  private async serve(route: Route) {
    const request = route.request()
    const { origin, pathname, searchParams } = new URL(request.url())
    if (origin !== ORIGIN || pathname === '/_capacitor_http_interceptor_') {
      const reply = await this.fetch(searchParams.get('u') ?? request.url(), { method: request.method() })
      if (reply.type === 'error') return route.abort()
      return route.fulfill({
        status: reply.status,
        headers: Object.fromEntries(reply.headers),
        body: Buffer.from(await reply.arrayBuffer()),
      })
    }
    if (pathname === '/closed') return route.fulfill({ contentType: 'text/html', body: '' })
    const name = extname(pathname) ? decodeURIComponent(pathname) : '/index.html'
    const own = join(PACKAGE_FOLDER, name)
    const body =
      this.basePath === 'public' ? existsSync(own) && readFileSync(own) : this.disk.files.get(this.basePath + name)
    return route.fulfill(body ? { body, contentType: getMimeType(name) } : { status: 404 })
  }

  /** The phone's own network. The test build takes its own origin for the service's. */
  private async fetch(url: string, init?: RequestInit) {
    return url.startsWith(`${ORIGIN}/`)
      ? this.service.fetch(new Request(url, init))
      : (this.web.get(url)?.() ?? Response.error())
  }

  private async post({ url, method, headers, data, dataType }: Options) {
    // A form comes as a list of its parts, files in base64. The request makes its own boundary.
    const reply = await this.fetch(
      url,
      dataType === 'formData' ? { method, body: formOf(data) } : { method, headers, body: data },
    )
    if (reply.type === 'error') throw new NativeError('Failed to connect')
    const isJson = reply.headers.get('Content-Type')?.includes('application/json')
    return {
      url,
      status: reply.status,
      headers: Object.fromEntries(reply.headers),
      data: await (isJson ? reply.json() : reply.text()),
    }
  }

  private async downloadFile({ url, path }: Options) {
    const reply = await this.fetch(url)
    if (reply.type === 'error') throw new NativeError('Failed to connect to server.', 'OS-PLUG-FLTR-0008')
    if (!reply.ok) throw new NativeError('HTTP error', 'OS-PLUG-FLTR-0010', { httpStatus: reply.status })
    this.disk.write(path, Buffer.from(await reply.arrayBuffer()))
    return { path }
  }
}

function formOf(parts: Options[]) {
  const form = new FormData()
  for (const { type, key, value, contentType, fileName } of parts) {
    if (type === 'string') form.append(key, value)
    else form.append(key, new Blob([Buffer.from(value, 'base64')], { type: contentType }), fileName)
  }
  return form
}

export const test = base.extend<{ system: System; phone: Phone }>({
  system: ['android', { option: true }],
  baseURL: ORIGIN,
  phone: async ({ page, system }, use) => {
    const phone = new Phone(page, system)
    await phone.switchOn()
    await use(phone)
  },
})
