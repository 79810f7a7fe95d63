import { computed } from 'vue'
import { topPage } from '@/platform/pages'

const ENTRANCE = /^pages\/[\w-]+\/(splash|mode-select|error|login|quick-login|register|reset-password)$/

/** Receipts wait on the way in: they would cover an announcement or a sign-in, and lead past a forced update. */
export const atEntrance = computed(() => ENTRANCE.test(topPage()?.route ?? ''))
