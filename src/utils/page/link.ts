import { CONFIG } from '@/api/config'
import { readText } from '@/api/read'
import { showToast } from '@/platform/dialogs'
import { isWebAddress, openInSystemBrowser } from '@/platform/package'
import { storage } from '@/platform/storage'
import { push } from './navigation'

declare module '@/platform/storage' {
  interface StoredValues {
    setting_browser_mode: 'builtin' | 'system'
  }
}

/** A web address as the service gave it, completed by its host where that is missing; anything else is none. */
export function webAddress(given: unknown) {
  const text = readText(given)
  const address =
    text.startsWith('/') && URL.canParse(text, CONFIG.API_BASE) ? new URL(text, CONFIG.API_BASE).href : text
  return isWebAddress(address) ? address : ''
}

/** Opens a web address in the built-in web page or the system's browser, as the user has set. */
export function openLink(address: string, title = '') {
  if (!address) return
  if (!isWebAddress(address)) showToast({ title: '无法打开该链接' })
  else if (storage.get('setting_browser_mode') === 'system') openOutside(address)
  else void push('/pages/webview/webview', { url: address, title })
}

export function openOutside(address: string) {
  if (!openInSystemBrowser(address)) showToast({ title: '浏览器拦截了新窗口，请允许后重试' })
}
