import { computed } from 'vue'
import { openPages } from '@/platform/pages'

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
