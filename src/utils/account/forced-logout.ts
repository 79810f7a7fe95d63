import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'
import { isLogin } from './session'
import { leaveNotices } from '@/utils/notices'

declare module '@/platform/events' {
  interface AppEvents {
    'forced-logout-show': { message: string }
  }
}

export const FORCED_LOGOUT_MESSAGE = '登录状态已失效，请重新登录'

/**
 * Signs the developer out because the service ended the sign-in. Only the first of several such replies has an effect.
 */
export function handleForcedLogout(message = '') {
  if (!isLogin()) return
  leaveNotices(() => {
    const email = storage.get('last_login_email')
    if (email) storage.remove(`user_token_${email}`)
    storage.remove(
      'user_token',
      'user_uid',
      'user_name',
      'user_account',
      'mine_user_cache',
      'user_info',
      'user_sec_pwd_status',
    )
    storage.set('manual_logout', '1')
  })
  emit('account-changed')
  emit('forced-logout-show', { message: message || FORCED_LOGOUT_MESSAGE })
}
