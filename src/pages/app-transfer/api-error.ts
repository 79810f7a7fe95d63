import { showToast } from '@/platform/dialogs'
import { leaveForSignIn } from '@/utils/account/ensure-login'

/** Says what went wrong; when that is the sign-in, leads to it. */
export function apiError(text: string) {
  if (text.includes('登录')) leaveForSignIn(text)
  else showToast({ title: text || '请求失败' })
}
