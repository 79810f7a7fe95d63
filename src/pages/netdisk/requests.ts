/*
 * Wraps the two request functions so that a call without a stored sign-in also leads to the
 * sign-in page. The call itself still goes on to signedIn.
 */
import { activeToken, formPost, queryGet } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { push } from '@/utils/page/navigation'
import { signedIn } from '@/utils/request/signed-in'

function leadToSignIn() {
  // Noted before the delay, so that nothing opens if another page has come on top by then.
  const page = topPage()
  setTimeout(() => page?.isOnTop && push('/pages/login/login'), 1000)
}

/** The stored sign-in; without one it says so and leads to the sign-in page. */
export function getToken() {
  const token = activeToken()
  if (!token) {
    showToast({ title: '请先登录' })
    leadToSignIn()
  }
  return token
}

const guarded =
  (send: typeof formPost): typeof formPost =>
  (act, fields, options) => {
    if (!activeToken()) leadToSignIn()
    return signedIn(send)(act, fields, options)
  }

export const get = guarded(queryGet)
export const post = guarded(formPost)

export const UNVERIFIED = { network: '网络错误，请核实结果' }
