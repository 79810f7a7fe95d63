/*
 * Keeps what a check-in page shows and carries out its two actions, the daily check-in and the
 * making up of a missed day. Each showing of the page loads a summary and a calendar side by side,
 * and both feed the make-up terms and the month grid. An action that sent its request stores the
 * outcome if it succeeded, then starts a load whatever happened. The chosen day and the day
 * checked in are kept as dates and compared with fresh data, so no flag has to be reset.
 */
import { computed, ref, shallowRef } from 'vue'
import { readCheckinCalendar, readCheckinResult, readCheckinSummary, type CheckinResult } from '@/api/rewards/check-in'
import { formPost } from '@/api/request'
import { serviceDay } from '@/api/time'
import { showToast } from '@/platform/dialogs'
import { onShow } from '@/platform/pages'
import { signedInOrTold } from '@/utils/account/ensure-login'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { playHaptic } from '@/utils/sound/ui-sounds'
import { monthGrid, type CalendarDay } from './days'
import { plainMessage } from './rules'

const NO_NETWORK = '网络开小差了'

export function useCheckin() {
  const qdData = shallowRef(readCheckinSummary({}))
  const calendarData = shallowRef(readCheckinCalendar({}))
  /** The data shown is only the defaults, or predates the last check-in. */
  const outdated = ref(true)
  const loading = ref(false)
  const today = ref(serviceDay())
  const doneOn = ref('')
  // The number of the newest load. A reply that finds a higher number than its own is dropped, so
  // a slow one can't overwrite later data.
  let loads = 0

  async function load() {
    // Set before the sign-in test, so a page left open past midnight moves to the new day for
    // signed-out users too.
    today.value = serviceDay()
    if (!signedInOrTold()) return
    const turn = ++loads
    loading.value = true

    async function loadQdcount() {
      const reply = await formPost('qdcount', {}).catch(() => undefined)
      // A failed request gives undefined, whose code isn't 0 either, so it ends here like a
      // refusal and the data already shown stays.
      if (reply?.code !== 0 || turn !== loads) return false
      qdData.value = readCheckinSummary(reply)
      // A day, not a flag: "2026-02-03" stops matching `today` once that reads "2026-02-04", and
      // the check-in counts as open again.
      doneOn.value = qdData.value.is_qd_today ? today.value : ''
      return true
    }
    async function loadCalendar() {
      const reply = await formPost('qiandao_dates', { month: today.value.slice(0, 7) }).catch(() => undefined)
      if (reply?.code !== 0 || turn !== loads) return false
      calendarData.value = readCheckinCalendar(reply.data)
      return true
    }

    const came = await Promise.all([loadQdcount(), loadCalendar()])
    // The newer load has raised `loading` for itself, so an older one must not lower it.
    if (turn !== loads) return
    loading.value = false
    if (came.every(Boolean)) outdated.value = false
  }
  onShow(load)

  const makeUp = computed(() => {
    const [calendar, summary] = [calendarData.value, qdData.value]
    // The calendar's figure goes before the summary's. With `??` a fee of 0 counts as given:
    // calendar 0 and summary 50 make 0, not 50.
    const currentBuqianFee = calendar.buqian_fee ?? summary.buqian_fee ?? 0
    return {
      buqianEnabled: (calendar.buqian_enabled ?? summary.buqian_enabled ?? summary.buqian_open) === 1,
      currentBuqianFee,
      currentBuqianCount: calendar.buqian_count ?? summary.buqian_count ?? 0,
      nextFee: calendar.next_buqian_fee ?? currentBuqianFee,
    }
  })
  const grid = computed(() => monthGrid(calendarData.value, makeUp.value.buqianEnabled, today.value))

  const result = shallowRef<CheckinResult>()
  function showSuccess(reply: unknown, prefix: string) {
    const read = readCheckinResult(reply)
    result.value = { ...read, msg: `${prefix}！${plainMessage(read.msg)}` }
    outdated.value = true
  }

  const { once, running } = useOnce()

  // Both reload after a failure too: a lost reply may have been a success.
  const doQiandao = () =>
    once('qiandao', async () => {
      // Asks for the day afresh, because `today` stands still between loads and could still be
      // yesterday.
      if (doneOn.value === serviceDay()) return showToast({ title: '今天已经签到过了~' })
      if (!signedInOrTold()) return
      const reply = await attempt(formPost('qiandao', {}), {
        loading: '开启好运...',
        refused: '签到失败',
        network: NO_NETWORK,
      })
      if (reply) {
        // Shows the day as done before the reload answers. `load` sets `today` before it first
        // waits, so the two dates agree even just after midnight.
        doneOn.value = serviceDay()
        showSuccess(reply, '签到成功')
        playHaptic()
      }
      void load()
    })

  const chosenDate = ref('')
  /** The dialog closes if its day turns out to be made up already. */
  const buqianTarget = computed(() =>
    grid.value.calendarDays.find(({ date, status }) => date === chosenDate.value && status === 'available'),
  )

  const doBuqian = () =>
    once('buqian', async () => {
      if (!buqianTarget.value || !signedInOrTold()) return
      const reply = await attempt(formPost('buqian', { date: buqianTarget.value.date }), {
        loading: '正在补签...',
        refused: '补签失败',
        network: NO_NETWORK,
      })
      if (reply) {
        // Without a chosen date `buqianTarget` is undefined, and a second call stops at the first
        // test.
        chosenDate.value = ''
        showSuccess(reply, '补签成功')
      }
      void load()
    })

  return {
    qdData,
    calendarData,
    makeUp,
    grid,
    result,
    outdated,
    loading,
    load,
    doQiandao,
    doBuqian,
    buqianTarget,
    isQdToday: computed(() => doneOn.value === today.value),
    buqianSubmitting: computed(() => running.has('buqian')),
    // Only the date is kept. A day whose status isn't 'available' can be passed in, but yields no
    // target.
    selectCalendarDay: ({ date }: CalendarDay) => (chosenDate.value = date),
    closeBuqianDialog: () => (chosenDate.value = ''),
  }
}

export type Checkin = ReturnType<typeof useCheckin>
