import { restartApp } from '@/platform/package'
import { onStoredElsewhere, storage } from '@/platform/storage'
import { isLogin } from './session'

/** A new token of the same account is no change. */
const whoIsSignedIn = () => JSON.stringify([isLogin() && String(storage.get('user_uid')), Boolean(storage.get('agent_token')) && String(storage.get('agent_uid'))])

/** A browser's tabs share one sign-in. A tab that went on showing one account would act for another, so it starts anew. */
export function followOtherTabs() {
  onStoredElsewhere(['user_token', 'user_uid', 'manual_logout', 'agent_token', 'agent_uid'], whoIsSignedIn, restartApp)
}
