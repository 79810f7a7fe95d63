/*
 * Starts the app in two stages. The first installs the hooks, the look and the page system, then
 * opens the entry page. The second begins once that opening has settled, and starts the statistics
 * and notices, which from then on run while the app is in the foreground and stop when it is
 * hidden.
 */
import { setForcedLogoutHook } from '@/api/request'
import { listenToSystemBack } from '@/platform/back'
import { isNative } from '@/platform/device'
import { keepFieldInView } from '@/platform/keyboard'
import { onPageOpen, relaunchPage, setUpPages } from '@/platform/pages'
import { setUpScreen } from '@/platform/screen'
import { isForeground, onAppHide, onAppShow } from '@/platform/visibility'
import { refreshCaptchaConfig } from '@/utils/sign-in/captcha-gate'
import { applyDisplayMode, getDisplayMode } from '@/utils/look/display-mode'
import { back, bindDocumentTabSwipe } from '@/utils/page/navigation'
import { UiPrefsPageMixin } from './page-mixins'
import { prepareWhileResting } from './prepare'
import { bindPressFeedback } from './press-feedback'
import { followSystemTheme, initTheme } from '@/utils/look/theme'
import { applyUiPrefs } from '@/utils/look/ui-prefs'
import { CONFIG } from '@/api/config'
import { handleForcedLogout } from '@/utils/account/forced-logout'
import { followOtherTabs } from '@/utils/account/other-tabs'
import { startNotices, stopNotices } from '@/utils/notices'
import { ROUTES } from './routes'
import { reportStats, startStatsTimers, stopStatsTimers } from '@/utils/app/stats'
import { keepWidgetWithAccount } from '@/utils/app/widget'

/** Sets up everything that the first page needs. */
export function launch() {
  setForcedLogoutHook(handleForcedLogout)
  followOtherTabs()
  keepWidgetWithAccount()
  setUpScreen()
  initTheme()
  followSystemTheme()
  applyDisplayMode(getDisplayMode())
  applyUiPrefs()
  bindPressFeedback()
  bindDocumentTabSwipe()
  setUpPages(ROUTES, CONFIG.APP_NAME)
  onPageOpen(UiPrefsPageMixin)
  listenToSystemBack(back)
  if (isNative) keepFieldInView()
  // `finally` starts the second stage even if the first page fails to open.
  void relaunchPage(entryUrl(), { animation: 'none', duration: 0 }).finally(afterFirstPage)
}

/** Work that can wait, so that it doesn't slow the start. */
function afterFirstPage() {
  void refreshCaptchaConfig()
  reportStats('launch')
  onAppShow(enterForeground)
  onAppHide(leaveForeground)
  // The visibility listeners fire on changes only, so an app that is already in front has to be
  // started here. One that is hidden now starts when it is next shown.
  if (isForeground()) enterForeground()
  void prepareWhileResting()
}

function enterForeground() {
  startStatsTimers()
  startNotices()
}

function leaveForeground() {
  stopStatsTimers()
  stopNotices()
}

/** Development and tests may open any page by its address: "/#/pages/kami/kami?appid=7". */
function entryUrl() {
  const entry = ROUTES[0]?.path ?? ''
  // `slice(1)` drops just the `#`, so the hash `#/pages/kami/kami?appid=7` becomes
  // `/pages/kami/kami?appid=7`, query included. Otherwise the result is `/pages/splash/splash`.
  return __WORKSHOP__ && location.hash.startsWith('#/pages/') ? location.hash.slice(1) : `/${entry}`
}
