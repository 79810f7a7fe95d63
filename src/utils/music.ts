/*
 * Accepts an optional music configuration; calling it has no effect.
 */
import type { MusicConfig } from '@/api/app-config'

export function initMusic(_config?: MusicConfig) {}
