import { restartApp } from '@/platform/package'
import { onStoredElsewhere, storage } from '@/platform/storage'
import { isLogin } from './session'

/** Compares accounts, not tokens: a new token for the same account is no change. */
const whoIsSignedIn = () =>
  JSON.stringify([
    isLogin() && String(storage.get('user_uid')),
    Boolean(storage.get('agent_token')) && String(storage.get('agent_uid')),
  ])

/**
 * Browser tabs share one sign-in. Reload when another tab switches it, or this tab would show one account and act for
 * another.
 */
export function followOtherTabs() {
  onStoredElsewhere(['user_token', 'user_uid', 'manual_logout', 'agent_token', 'agent_uid'], whoIsSignedIn, restartApp)
}
