import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'
import { isLogin } from './session'
import { leaveNotices } from '@/utils/notices'

declare module '@/platform/events' {
  interface AppEvents { 'forced-logout-show': { message: string } }
}

export const FORCED_LOGOUT_MESSAGE = '登录状态已失效，请重新登录'

/** Ends the developer's sign-in because the service did. Several replies may tell of it; the first one finds him signed in. */
export function handleForcedLogout(message = '') {
  if (!isLogin()) return
  leaveNotices(() => {
    const email = storage.get('last_login_email')
    if (email) storage.remove(`user_token_${email}`)
    storage.remove('user_token', 'user_uid', 'user_name', 'user_account', 'mine_user_cache', 'user_info', 'user_sec_pwd_status')
    storage.set('manual_logout', '1')
  })
  emit('account-changed')
  emit('forced-logout-show', { message: message || FORCED_LOGOUT_MESSAGE })
}
