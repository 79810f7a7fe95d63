import { ref } from 'vue'
import { storage } from '@/platform/storage'

export type DisplayMode = 'simple' | 'classic'

declare module '@/platform/storage' {
  interface StoredValues {
    home_display_mode: DisplayMode
  }
}

export const getDisplayMode = (): DisplayMode => (storage.get('home_display_mode') === 'simple' ? 'simple' : 'classic')

/** The mode in use, for every screen that is laid out by it. */
export const homeDisplayMode = ref(getDisplayMode())

const OVERLAY = 'norv-mode-switch-overlay'

/** Sets the mode's class on the document; an animated switch hides behind an overlay that fades within 560 ms. */
export function applyDisplayMode(mode: DisplayMode, animate = false) {
  homeDisplayMode.value = mode
  document.documentElement.classList.toggle('simple-mode', mode === 'simple')
  if (!animate) return
  document.getElementById(OVERLAY)?.remove()
  const overlay = document.createElement('div')
  overlay.id = overlay.className = OVERLAY
  document.body.append(overlay)
  requestAnimationFrame(() => requestAnimationFrame(() => overlay.classList.add('is-out')))
  setTimeout(() => overlay.remove(), 560)
}

export function setDisplayMode(mode: DisplayMode, { animate = true } = {}) {
  storage.set('home_display_mode', mode)
  applyDisplayMode(mode, animate)
}
