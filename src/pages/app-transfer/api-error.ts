import { showFailure } from '@/platform/dialogs'
import { leaveForSignIn } from '@/utils/account/ensure-login'

/** Shows the error; if it is about the sign-in, redirects there. */
export function apiError(text: string) {
  if (text.includes('登录')) leaveForSignIn(text)
  else showFailure(text || '请求失败')
}
