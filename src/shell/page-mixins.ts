import type { Page } from '@/platform/pages'
import type { Motion } from '@/platform/transitions'
import { loadUiPrefs } from '@/utils/look/ui-prefs'

/** Plays the entrance that the user likes, once for every page that opens. */
export function UiPrefsPageMixin(page: Page, { betweenTabs }: Motion) {
  // The splash page has an opening of its own; between tabs the switch is the movement, and the bar stays still.
  if (betweenTabs || page.route.includes('splash')) return
  page.hook('ready', async () => {
    const root = page.element?.querySelector('.page-root')
    if (!root) return
    const name = `norv-enter-${loadUiPrefs().enterAnim || 'rise'}`
    root.classList.add(name)
    await Promise.allSettled(root.getAnimations().map(({ finished }) => finished))
    // An animation that is over would go on when the user chooses a slower speed.
    root.classList.remove(name)
  })
}
