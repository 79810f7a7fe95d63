import { confirm, showFailure, showToast } from '@/platform/dialogs'
import { topPage, type Page } from '@/platform/pages'
import { push, redirect } from '@/utils/page/navigation'
import { isLogin } from './session'

let leaving: Page | undefined

/** Shows a toast, then replaces the page with the quick sign-in after half a second, unless the user has moved on. */
export function leaveForSignIn(title = '请先登录') {
  const page = topPage()
  if (page === leaving) return
  leaving = page
  showFailure(title)
  setTimeout(async () => {
    if (page?.isOnTop) await redirect('/pages/quick-login/quick-login')
    if (leaving === page) leaving = undefined
  }, 500)
}

/** For pages that need an account: `onLoad(() => ensureLogin() && load())`. */
export function ensureLogin() {
  if (isLogin()) return true
  leaveForSignIn()
  return false
}

/** For pages open to guests: offers to sign in, and lets the user decline. */
export function signedInOrAsked(question: string) {
  if (isLogin()) return true
  void confirm(question, { title: '需要登录', confirmText: '去登录' }).then(
    yes => yes && push('/pages/quick-login/quick-login'),
  )
  return false
}

/** For pages that stay open without an account: only shows a toast. */
export function signedInOrTold() {
  if (!isLogin()) showToast({ title: '请先登录' })
  return isLogin()
}
