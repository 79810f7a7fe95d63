import { computed, ref, shallowRef } from 'vue'
import { fetchAppConfig, isOn, readAppConfig, type AppConfig } from '@/api/system/app-config'
import { phoneDay } from '@/api/time'
import { confirmStart } from '@/platform/package'
import { onShow, preparePage, useLater, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { appModeRoute, getAppMode } from '@/utils/account/app-mode'
import { initMusic } from '@/utils/sound/music'
import { backOrHome, relaunch } from '@/utils/page/navigation'
import { failureIn, failureOf, type StartFailure } from '@/utils/app/start-failure'
import { findUpdate, readVersionCode } from '@/utils/app/update'
import { useUpdateOffer } from './use-update-offer'

declare module '@/platform/storage' {
  interface StoredValues {
    splash_config_cache: AppConfig
    /** The announcement, for the home page. */
    app_home_notice: string
    /** The phone's day for which the announcement was dismissed. */
    app_notice_dismiss_date: string
  }
}

const DEFAULT_SECONDS = 5

/** The way from the first picture into the app: configuration, countdown, announcement, update, first page. */
export function useStart(loadDialogs: () => Promise<unknown>) {
  const page = usePage()
  const later = useLater()

  /** The latest configuration; until the reply arrives, the one cached at the last start. */
  const config = shallowRef<AppConfig>()
  const splash = shallowRef<AppConfig['splash']>()
  const logo = ref('')
  const failure = ref<StartFailure>()

  function useSplash(block: AppConfig['splash']) {
    if (!block) return
    splash.value = block
    countdown.value = Math.max(0, Math.ceil(Number(block.duration))) || DEFAULT_SECONDS
  }

  async function start() {
    const cached = readAppConfig(storage.get('splash_config_cache'))
    if (cached) {
      config.value = cached
      useSplash(cached.splash)
    }
    // The next page must open at once, and the error page without a network.
    later(600, () => ['/pages/error/error', firstPage()].forEach(preparePage))
    await load()
    startCountdown()
  }

  async function load() {
    const [answer, versionCode] = await Promise.all([fetchAppConfig().catch(failureOf), readVersionCode()])
    if (typeof answer !== 'object') {
      failure.value = answer ?? 'network'
      update.value = undefined
      return
    }
    confirmStart(loadDialogs).catch(console.error)
    failure.value = failureIn(answer)
    update.value = failure.value ? undefined : findUpdate(answer, versionCode)
    if (!failure.value) useSplash(answer.splash)
    if (failure.value !== 'db') keep(answer)
  }

  /** Passes a configuration on to the rest of the app, even if it arrives too late for this page. */
  function keep(fresh: AppConfig) {
    config.value = fresh
    logo.value = fresh.logo ?? ''
    storage.set('splash_config_cache', fresh)
    storage.set('app_error_msg', fresh.status_msg ?? '')
    initMusic(fresh.music)
  }

  const countdown = ref(DEFAULT_SECONDS)
  let counting = false
  let stopTicking = () => {}

  function startCountdown() {
    if (leaving) return
    counting = true
    tick()
  }

  function tick() {
    stopTicking()
    stopTicking = later(1000, () => {
      countdown.value--
      if (countdown.value > 0) return tick()
      stopCountdown()
      if (!failure.value) goOn()
      // If the cached announcement is still open, go on once the user closes it.
      else if (!notice.value) void enter()
    })
  }

  function stopCountdown() {
    counting = false
    stopTicking()
  }

  // The countdown pauses while a web page covers this one.
  onShow(() => counting && tick())

  let previewing = false

  /** Shows the intro alone, for the page where the user chooses one. */
  function preview() {
    previewing = true
    countdown.value = 3
    startCountdown()
    later(2800, goOn)
  }

  const notice = shallowRef<{ title: string; text: string }>()

  /** After the countdown, or when the user skips it. */
  function goOn() {
    if (leaving || page.gone) return
    stopCountdown()
    if (previewing) return backOrHome()
    if (!config.value) return enter()
    const { notice_show, notice_type, notice_title } = config.value
    const text = config.value.notice || ''
    const announced = isOn(notice_show) && text !== ''
    if (announced && (notice_type === 'home' || notice_type === 'both')) storage.set('app_home_notice', text)
    else storage.remove('app_home_notice')
    const shown = announced && notice_type !== 'home' && storage.get('app_notice_dismiss_date') !== phoneDay()
    notice.value = shown ? { title: notice_title || '公告', text } : undefined
    if (!shown) updateOrEnter()
  }

  function leaveNotice(notAgainToday: boolean) {
    if (notAgainToday) storage.set('app_notice_dismiss_date', phoneDay())
    notice.value = undefined
    stopCountdown()
    updateOrEnter()
  }

  const { update, updateOrEnter, ...offer } = useUpdateOffer(enter, load)

  const firstPage = () => (getAppMode() ? appModeRoute() : '/pages/mode-select/mode-select')

  let leaving = false
  /** The next page could not be opened: the user must be able to try again. */
  const stuck = ref(false)

  async function enter() {
    if (leaving || page.gone) return
    leaving = true
    stopCountdown()
    if (!failure.value) storage.remove('error_retry_count')
    const opened = await (failure.value
      ? relaunch('/pages/error/error', { type: failure.value })
      : relaunch(firstPage()))
    leaving = opened
    stuck.value = !opened
  }

  function fail() {
    failure.value = 'network'
    void enter()
  }

  return {
    start,
    preview,
    skip: () => (stuck.value ? enter() : goOn()),
    fail,
    countdown,
    logo,
    splash,
    stuck,
    canSkip: computed(() => stuck.value || splash.value?.skip !== false),
    notice,
    leaveNotice,
    update,
    ...offer,
  }
}
