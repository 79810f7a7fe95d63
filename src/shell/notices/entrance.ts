import { computed } from 'vue'
import { topPage } from '@/platform/pages'

const ENTRANCE = /^pages\/[\w-]+\/(splash|mode-select|error|login|quick-login|register|reset-password)$/

/** Receipts wait during start-up and sign-in: they would cover those pages, and could lead past a forced update. */
export const atEntrance = computed(() => ENTRANCE.test(topPage()?.route ?? ''))
