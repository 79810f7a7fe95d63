import type { Page } from '@/platform/pages'
import type { Motion } from '@/platform/transitions'
import { loadUiPrefs } from '@/utils/look/ui-prefs'

/** Plays the user's chosen entrance animation once for every page that opens. */
export function UiPrefsPageMixin(page: Page, { betweenTabs }: Motion) {
  // The splash page has its own intro, and tabs have their own switch animation.
  if (betweenTabs || page.route.includes('splash')) return
  page.hook('ready', async () => {
    const root = page.element?.querySelector('.page-root')
    if (!root) return
    const name = `norv-enter-${loadUiPrefs().enterAnim || 'rise'}`
    root.classList.add(name)
    await Promise.allSettled(root.getAnimations().map(({ finished }) => finished))
    // Remove the class, or the finished animation would resume when the user picks a slower speed.
    root.classList.remove(name)
  })
}
