/*
 * Builds an area that has no handlers, whatever the world.
 */
import type { NoticeOperations } from '../src/api/notices'
import type { Area } from './handlers'

export const notices: Area<NoticeOperations> = () => ({})
