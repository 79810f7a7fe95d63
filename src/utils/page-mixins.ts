import { nextTick } from 'vue'
import type { Page } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { isTabPage } from './navigation'
import { loadUiPrefs } from './ui-prefs'

/** Starts a CSS animation anew, whatever ran before. */
function playClass(root: Element | null | undefined, group: RegExp, name: string) {
  if (!(root instanceof HTMLElement)) return
  root.classList.remove(...[...root.classList].filter(given => group.test(given)))
  void root.offsetWidth
  root.classList.add(name)
  root.addEventListener('animationend', () => root.classList.remove(name), { once: true })
}

const TAB_SWITCH_LIFE_MS = 900

/** Every page enters as the user likes it; a tab page comes from the side of its tab. */
export function UiPrefsPageMixin(page: Page) {
  const root = () => page.element?.querySelector('.page-root')
  page.hook('ready', () => {
    if (!page.route.includes('splash')) playClass(root(), /^norv-enter-/, `norv-enter-${loadUiPrefs().enterAnim || 'rise'}`)
  })
  page.hook('show', () => {
    if (!isTabPage(page.route)) return
    const marker = storage.get('norv_tab_switch')
    if (!marker?.ts || Date.now() - marker.ts > TAB_SWITCH_LIFE_MS) return
    storage.remove('norv_tab_switch')
    void nextTick(() => playClass(root(), /^norv-tab-from-/, marker.dir === 'right' ? 'norv-tab-from-right' : 'norv-tab-from-left'))
  })
}
