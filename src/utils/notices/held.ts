import { computed, ref } from 'vue'
import { openPages, topPage } from '@/platform/pages'

const ENTRANCE = /^pages\/[\w-]+\/(splash|mode-select|error|login|quick-login|register|reset-password)$/

/**
 * During start-up and sign-in nothing may lead into the app: it would pass by a forced update, or a service that is
 * closed. That includes a web page opened from there.
 */
export const atEntrance = computed(() =>
  ENTRANCE.test(
    openPages()
      .filter(({ route }) => route !== 'pages/webview/webview')
      .at(-1)?.route ?? '',
  ),
)

/** True while the data wall runs sideways, on a shelf perhaps, where nobody closes a receipt. */
export const isWallUp = ref(false)

/** Receipts wait until this is false; sponsorships meanwhile are dropped. */
export const noticesHeld = computed(
  () => atEntrance.value || isWallUp.value || topPage()?.route === 'pages/music/music',
)
