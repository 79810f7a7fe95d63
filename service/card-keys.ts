/*
 * Supplies an area that contributes no operations, whatever the world.
 */
import type { CardKeyOperations } from '../src/api/card-keys'
import type { Area } from './handlers'

export const cardKeys: Area<CardKeyOperations> = () => ({})
