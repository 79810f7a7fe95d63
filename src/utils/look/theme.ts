import { ref, watch } from 'vue'
import { styleSystemBars } from '@/platform/screen'
import { storage } from '@/platform/storage'
import { onSystemThemeChange, systemIsDark } from '@/platform/system-theme'

export type ThemeChoice = 'auto' | 'dark' | 'light'

declare module '@/platform/storage' {
  interface StoredValues {
    theme_manual: ThemeChoice
  }
}

/** The one flag that every screen's look follows. */
export const darkMode = ref(false)

watch(
  darkMode,
  dark => {
    document.documentElement.classList.toggle('dark-mode', dark)
    // The colour behind moving pages, and of the browser's own bars.
    document.querySelector('meta[name=theme-color]')?.setAttribute('content', dark ? '#000000' : '#F8F8F8')
    styleSystemBars(dark)
  },
  { flush: 'sync', immediate: true },
)

export function isThemeAuto() {
  const choice = storage.get('theme_manual')
  return choice !== 'dark' && choice !== 'light'
}

export function setDarkMode(dark: boolean) {
  darkMode.value = dark
}

/** Applies the user's choice, or the system's setting for 'auto'. */
export function initTheme() {
  const choice = storage.get('theme_manual')
  setDarkMode(isThemeAuto() ? systemIsDark() : choice === 'dark')
}

/** What the user has chosen, for the pages that offer the choice. */
export const getThemeChoice = (): ThemeChoice => (isThemeAuto() ? 'auto' : (storage.get('theme_manual') ?? 'auto'))

export function setThemeChoice(choice: ThemeChoice) {
  storage.set('theme_manual', choice)
  initTheme()
}

export function followSystemTheme() {
  onSystemThemeChange(dark => {
    if (isThemeAuto()) setDarkMode(dark)
    // Bars that are painted in the system's theme have changed with it.
    styleSystemBars(darkMode.value)
  })
}
