/*
 * Holds the home page's figures and check-in state for the current account and day. remembered
 * builds a starting point from the cache and the account, and learn puts each reply on top and
 * saves the outcome. Showing the page asks for both kinds of news, the summary only in simple
 * display mode. A new day or a changed account starts again from remembered.
 */
import { computed, ref, shallowRef, watch } from 'vue'
import { readSummary, type AccountSummary } from '@/api/system/dashboard'
import { readFields, readText } from '@/api/read'
import { formPost } from '@/api/request'
import { serviceDay } from '@/api/time'
import { useEvent } from '@/platform/events'
import { onShow } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { account } from '@/utils/account/account'
import { isLogin } from '@/utils/account/session'
import { homeDisplayMode } from '@/utils/look/display-mode'
import { useOnce } from '@/utils/request/once'

/** An account's cached home figures, and the day that they belong to. */
interface HomeFigures {
  uid: string
  /**
   * As serviceDay gives it; the figures for today and the check-in hold for this day only.
   */
  day: string
  summary: Partial<AccountSummary>
  isQdToday: boolean
}

/**
 * Adds the cache key to the storage's types, so that get and set know its shape.
 */
declare module '@/platform/storage' {
  interface StoredValues {
    home_figures_cache: HomeFigures
  }
}

/**
 * The cache counts only for the same uid. From an earlier day its totals stay, but today's card
 * figures are blanked and its check-in is ignored.
 */
function remembered(): HomeFigures {
  const uid = readText(storage.get('user_uid'))
  const day = serviceDay()
  const stored = readFields(storage.get('home_figures_cache'))
  const { userInfo, stats } = account
  const summary = stored.uid === uid ? readSummary(stored.summary) : undefined
  const isToday = stored.uid === uid && stored.day === day
  return {
    uid,
    day,
    summary: {
      ...(userInfo.uid ? { apps: stats.app_count, cards: stats.km_count } : {}),
      ...summary,
      ...(isToday ? {} : { today_created_cards: undefined, today_used_cards: undefined }),
    },
    isQdToday: (isToday && stored.isQdToday === true) || (userInfo.isqiandao && userInfo.qiandao_date.startsWith(day)),
  }
}

/** Today's figures and check-in state: from the cache at once, and reloaded whenever home shows. */
export function useToday() {
  const figures = shallowRef(remembered())
  const simpleDataLoading = ref(false)
  const { once } = useOnce()

  /** One request of each kind at a time; its reply is dropped if the account has changed. */
  async function learn(what: string, ask: () => Promise<Partial<HomeFigures> | undefined>) {
    if (!isLogin()) return
    const token = storage.get('user_token')
    // The token is part of the key, so a request still running for one account doesn't hold up the
    // next account's.
    await once(`${what} ${token}`, async () => {
      const news = await ask().catch(() => undefined)
      // Compared again after the wait: a reply asked for with one token must not be saved under
      // another.
      if (!news || !isLogin() || token !== storage.get('user_token')) return
      // Merged into the figures as they are now, so the check-in and summary replies don't undo
      // each other.
      figures.value = { ...figures.value, ...news }
      storage.set('home_figures_cache', figures.value)
    })
  }

  const checkQdStatus = () =>
    learn('check-in', async () => {
      const { code, is_qd_today } = await formPost('qdcount', {})
      // Undefined tells learn to leave the figures alone, so a refusal doesn't reset a known
      // check-in.
      return code === 0 ? { isQdToday: is_qd_today === 1 } : undefined
    })

  const loadSimpleSummary = () =>
    homeDisplayMode.value === 'simple' &&
    learn('summary', async () => {
      simpleDataLoading.value = true
      // The flag is cleared on failure too, or the figures would go on looking as if they were
      // loading.
      const { code, data } = await formPost('visualization_data', {}).finally(() => (simpleDataLoading.value = false))
      return code === 0 ? { summary: { ...figures.value.summary, ...readSummary(data?.summary) } } : undefined
    })

  onShow(() => {
    // Past midnight the old day's figures must go before the requests, whose replies are merged
    // into what is there.
    if (figures.value.day !== serviceDay()) figures.value = remembered()
    void checkQdStatus()
    void loadSimpleSummary()
  })
  // A switch to simple mode loads the summary at once; a switch to another mode sends nothing.
  watch(homeDisplayMode, loadSimpleSummary)
  useEvent('account-changed', () => (figures.value = remembered()))

  return {
    simpleSummary: computed(() => figures.value.summary),
    simpleDataLoading,
    isQdToday: computed(() => account.isLogin && figures.value.isQdToday),
  }
}
