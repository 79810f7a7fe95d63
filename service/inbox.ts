/*
 * Supplies an empty set of handlers for any given world.
 */
import type { InboxOperations } from '../src/api/inbox'
import type { Area } from './handlers'

export const inbox: Area<InboxOperations> = () => ({})
