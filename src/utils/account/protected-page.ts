import { shallowRef } from 'vue'
import { topPage, type Page } from '@/platform/pages'
import { push } from '@/utils/page/navigation'
import { account } from './account'
import { isLogin } from './session'

/** The page whose `<LoginPopup>` is open. */
export const loginAskedOn = shallowRef<Page>()

export const goLogin = () => push('/pages/quick-login/quick-login')

/** True when signed in; otherwise opens the current page's `<LoginPopup>`. */
export function requireLogin() {
  const signedIn = account.isLogin && isLogin()
  if (!signedIn) loginAskedOn.value = topPage()
  return signedIn
}

export function openProtectedPage(...address: Parameters<typeof push>) {
  if (requireLogin()) void push(...address)
}
