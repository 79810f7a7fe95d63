/*
 * Gives the application operations an area without a single handler.
 */
import type { AppOperations } from '../src/api/apps'
import type { Area } from './handlers'

export const apps: Area<AppOperations> = () => ({})
