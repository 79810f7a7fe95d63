/*
 * Keeps the member's record, the chosen level and months, and the quote for them in step, and
 * places the order. Loading the record yields the options, choosing one asks for a price, and only
 * a quote that matches the screen can be bought. After a purchase the record counts as outdated,
 * which blocks another order until a fresh one has arrived.
 */
import { computed, reactive, ref } from 'vue'
import { readMembership } from '@/api/wallet/membership'
import { readNumber } from '@/api/read'
import { activeToken, formPost, queryGet } from '@/api/request'
import { clamp } from '@/platform/clamp'
import { confirmOperation, showToast } from '@/platform/dialogs'
import { useLater } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { isLogin } from '@/utils/account/session'
import { attemptCarefully } from '@/utils/request/attempt'
import { useLatest } from '@/utils/request/latest'
import { useOnce } from '@/utils/request/once'
import { levelOptions } from './levels'
import { useQuote } from './use-quote'

/**
 * Leaves the success toast on the screen for a while before the record is loaded again.
 */
const READING_MS = 1500

function remembered() {
  const stored = readMembership(storage.get('user_info'))
  // The stored record is used only if it belongs to the user who is signed in now, so that another
  // account's data never shows.
  return isLogin() && stored.uid && stored.uid === readNumber(storage.get('user_uid')) ? stored : undefined
}

/** The member's record, what he has chosen, and buying it. */
export function useMembership() {
  const later = useLater()
  const stored = remembered()
  const record = useLatest(() => queryGet('get_info', { uid: storage.get('user_uid') }), readMembership, {
    refused: '加载失败',
    quiet: true,
  })
  // The stored copy only fills the display until the first load; the options wait for the loaded
  // record.
  const userInfo = computed(() => record.data ?? stored)
  /** A purchase was made, or may have been, since the record was loaded. */
  const outdated = ref(false)

  const powerOptions = computed(() => (record.data ? levelOptions(record.data.power) : []))
  const powerIndex = ref(0)
  const selected = computed(() => powerOptions.value[powerIndex.value])
  const month = ref('1')
  const verb = computed(() => (selected.value?.badge === '续费' ? '续费' : '升级'))

  const { quote, fetchPriceAndDate } = useQuote()
  // Empty or unreadable input and "0" count as 1 month, and "200" becomes 120.
  const typedMonths = () => clamp(Number.parseInt(month.value) || 1, 1, 120)
  const askPrice = () => fetchPriceAndDate(selected.value?.value ?? 0, typedMonths())

  const isPricedFor = (months: number) =>
    quote.priced !== undefined && quote.priced.power === selected.value?.value && quote.priced.month === months
  /** The price on the screen is for the level and the months on the screen. */
  const priceFits = computed(() => isPricedFor(Number(month.value)))
  // The tap that leaves the months' field may be the one on the button, which must not be disabled under it.
  const settleMonths = (months = typedMonths()) =>
    fetchPriceAndDate(selected.value?.value ?? 0, months, isPricedFor(months))

  function choose(index: number) {
    powerIndex.value = index
    askPrice()
  }

  async function load() {
    const token = activeToken()
    // Noted before the request, so that a load begun before a purchase can't clear the flag that
    // the purchase sets meanwhile.
    const catchingUp = outdated.value
    const before = record.data?.power
    // If the token changed during the request, the reply belongs to another session and must not
    // be stored.
    if (!(await record.load()) || !record.data || token !== activeToken()) return
    storage.set('user_info', record.data)
    if (catchingUp) outdated.value = false
    // At an unchanged level the options are the same, so the choice stays; otherwise the index
    // could point at a different level.
    if (record.data.power === before) settleMonths()
    else choose(0)
  }

  const { busy: upgrading, once } = useOnce()
  const canSubmit = computed(() => !upgrading.value && !outdated.value && priceFits.value)

  async function doUpgrade() {
    if (!canSubmit.value || !quote.priced) return
    // A copy, because the quote may change while the dialog is open; what was confirmed is what
    // gets sent.
    const order = { ...quote.priced }
    const message = `确定要${verb.value}为「${selected.value?.label}」${order.month}个月吗？`
    if (
      !(await confirmOperation({
        variant: 'ios',
        title: `确认${verb.value}`,
        message,
        confirmText: '确定',
        maskClosable: true,
      }))
    )
      return
    await once('uppower', async () => {
      const reply = await attemptCarefully(formPost, 'uppower', order, {
        network: '网络错误',
        reload() {
          outdated.value = true
          return load()
        },
      })
      if (!reply) return
      outdated.value = true
      showToast({ title: reply.msg || `${verb.value}成功`, icon: 'success' })
      later(READING_MS, load)
    })
  }

  return reactive({
    userInfo,
    powerOptions,
    powerIndex,
    selected,
    month,
    verb,
    quote,
    priceFits,
    upgrading,
    canSubmit,
    load,
    choose,
    askPrice,
    settleMonths,
    doUpgrade,
    loading: computed(() => record.loading),
    failure: computed(() => record.failure),
  })
}
