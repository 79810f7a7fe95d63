/*
 * Provides an area that contributes no operation handlers, whatever world it receives.
 */
import type { DangerOperations } from '../src/api/danger'
import type { Area } from './handlers'

export const danger: Area<DangerOperations> = () => ({})
