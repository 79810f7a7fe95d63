/*
 * Hands the tests the demo world's first account, or throws without one.
 */
import type { App } from '../app'

export function demoOf(app: App) {
  const [account] = app.service.world.accounts
  if (!account) throw new Error('The demo world has no account')
  return account
}
