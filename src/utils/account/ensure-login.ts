import { confirm, showToast } from '@/platform/dialogs'
import { topPage, type Page } from '@/platform/pages'
import { push, redirect } from '@/utils/page/navigation'
import { isLogin } from './session'

let leaving: Page | undefined

/** Says why, and half a second later puts the quick sign-in in the place of the open page, if that is still the open one. */
export function leaveForSignIn(title = '请先登录') {
  const page = topPage()
  if (page === leaving) return
  leaving = page
  showToast({ title })
  setTimeout(async () => {
    if (page?.isOnTop) await redirect('/pages/quick-login/quick-login')
    if (leaving === page) leaving = undefined
  }, 500)
}

/** For pages that are nothing without an account: `onLoad(() => ensureLogin() && load())`. */
export function ensureLogin() {
  if (isLogin()) return true
  leaveForSignIn()
  return false
}

/** For pages that anybody may browse: offers the way to the sign-in, and leaves the choice to him. */
export function signedInOrAsked(question: string) {
  if (isLogin()) return true
  void confirm(question, { title: '需要登录', confirmText: '去登录' }).then(yes => yes && push('/pages/quick-login/quick-login'))
  return false
}

/** For pages that stay open without an account: only says that one is needed. */
export function signedInOrTold() {
  if (!isLogin()) showToast({ title: '请先登录' })
  return isLogin()
}
