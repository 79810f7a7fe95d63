/*
 * An area that answers no operations: its factory returns an empty object.
 */
import type { AccountOperations } from '../src/api/accounts'
import type { Area } from './handlers'

export const accounts: Area<AccountOperations> = () => ({})
