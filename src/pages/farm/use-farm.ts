/*
 * Keeps a farm's state, counts its crops down and sends the actions on it. The service's state
 * goes through applyData, whether it came from loadStatus or with an action's reply, and the
 * countdown runs from the moment it was applied. When a plot runs out, the farm is loaded again.
 * Actions and coin purchases share one once key, and both pass whenSure, which holds them back
 * after a lost reply until the farm has been reloaded.
 */
import { computed, ref, shallowRef } from 'vue'
import { PLOT, readFarmLogEntry, readFarmState, type FarmLogEntry, type FarmPlot } from '@/api/rewards/farm'
import type { ApiReply, FieldsOf } from '@/api/operations'
import { isRecord, readList } from '@/api/read'
import { formPost, isErrorPage } from '@/api/request'
import { confirm, showFailure, showLoading, showModal, showToast } from '@/platform/dialogs'
import { useEvent } from '@/platform/events'
import { onShow, usePage, usePoll } from '@/platform/pages'
import { signedInOrTold } from '@/utils/account/ensure-login'
import { attemptCarefully } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import { playHaptic } from '@/utils/sound/ui-sounds'

type Action = 'farm_plant' | 'farm_water' | 'farm_harvest' | 'farm_steal'

/** Several ticks a second, so that the countdown never skips a second. */
const TICK_MS = 250

/** The user's own farm or, with a uid, somebody else's. */
export function useFarm(visitUid: number, showSeeds: () => void) {
  const page = usePage()
  const farm = shallowRef(readFarmState({}))
  const loaded = ref(false)
  const failure = ref('')
  const logs = shallowRef<FarmLogEntry[]>()
  const selectedCropId = ref(0)
  // Without a uid the farm is the user's own; with one, the service's is_owner decides, so
  // visiting oneself still counts as owning.
  const isOwner = computed(() => !visitUid || farm.value.is_owner === 1)
  const chosenSeed = computed(() => farm.value.crops.find(({ id }) => id === selectedCropId.value))

  // Goes up with each load started and each state applied. A load whose number is no longer the
  // current one has been overtaken, and its reply is dropped.
  let turn = 0
  /** An action got no reply, and the farm hasn't been reloaded since. */
  let unsure = false
  // The phone's clock when the state was applied. remain_seconds counts from here, and elapsed is
  // what has passed since.
  let appliedAt = 0
  const elapsed = ref(0)

  function applyData(data: unknown) {
    turn++
    farm.value = readFarmState(data)
    appliedAt = Date.now()
    elapsed.value = 0
    loaded.value = true
    unsure = false
  }

  // A failed load leaves the earlier entries in place.
  async function loadLogs() {
    const reply = await formPost('farm_log', {}).catch(() => undefined)
    if (reply?.code === 0) logs.value = readList(reply.data, readFarmLogEntry)
  }

  // Sets failure to a text to show, or to an empty one when the load may go ahead. A failed load
  // leaves the last farm on view.
  async function loadStatus({ quiet = true } = {}) {
    failure.value = signedInOrTold() ? '' : '未登录'
    if (failure.value) return
    const mine = ++turn
    const done = quiet ? undefined : showLoading({ title: '加载中' })
    const reply = await (
      visitUid ? formPost('farm_visit', { target_uid: visitUid }) : formPost('farm_status', {})
    ).catch(() => undefined)
    // Comes before the turn check, or an overtaken load would leave its loading box open.
    done?.()
    if (mine !== turn) return
    if (reply?.code === 0) {
      applyData(reply.data)
      if (isOwner.value && page.shown) void loadLogs()
      return
    }
    failure.value = !reply ? '网络错误' : isErrorPage(reply) ? '响应异常' : reply.msg || '加载失败'
    if (page.shown) showFailure(failure.value)
  }
  // The loading box shows only until the first state has arrived; later returns to the page
  // refresh quietly.
  onShow(() => loadStatus({ quiet: loaded.value }))
  useEvent('figures-outdated', () => void (page.shown && loadStatus()))

  // With 90 seconds remaining in the state and 30 elapsed, 60 are left; it stops at 0.
  const secondsLeft = ({ remain_seconds }: FarmPlot) => Math.max(0, remain_seconds - elapsed.value)
  const growing = () => farm.value.plots.filter(plot => plot.status === PLOT.growing && secondsLeft(plot) > 0).length

  // Use the clock: timers pause while the phone sleeps.
  usePoll(TICK_MS, () => {
    // Counted before and after elapsed moves on. If two plots were growing and one reaches 0, the
    // count falls from 2 to 1 and the farm is reloaded. With nothing growing, elapsed stands
    // still.
    const before = growing()
    // The lower bound covers a phone clock that was set back, which would make the difference
    // negative.
    if (before) elapsed.value = Math.max(0, Math.floor((Date.now() - appliedAt) / 1000))
    if (growing() < before) void loadStatus()
  })

  const { once } = useOnce()

  // Shows the reply's message, then takes the farm from the reply if it carries one, else reloads
  // it.
  const post = <Name extends Action>(act: Name, fields: FieldsOf<Name>, title: string) =>
    once('action', async () => {
      if (!signedInOrTold()) return
      const done = showLoading({ title })
      const reply: ApiReply | undefined = await formPost(act, fields).catch(() => undefined)
      done()
      if (!reply || isErrorPage(reply)) {
        // The action may have gone through although no usable reply came, so the farm on view
        // can't be relied on until a state is applied.
        unsure = true
        showToast({ title: reply ? '响应异常' : '网络错误' })
      } else if (reply.code === 0) showToast({ title: reply.msg })
      else showFailure(reply.msg || '操作失败')
      if (reply?.code === 0) playHaptic()
      // A state in the reply saves a second request. Without one, a success or a doubtful farm
      // calls for a reload, while a plain refusal leaves the farm as it is.
      if (reply?.code === 0 && isRecord(reply.data)) applyData(reply.data)
      else if ((unsure || reply?.code === 0) && page.shown) void loadStatus()
    })

  /** After a lost reply, reload the farm before allowing another paid action. */
  const whenSure =
    <Given extends unknown[]>(action: (...given: Given) => Promise<unknown>) =>
    async (...given: Given) => {
      // When unsure, the action is not carried out even if the reload succeeds: the user sees the
      // fresh farm first and has to tap again.
      if (!unsure) return action(...given)
      await loadStatus({ quiet: false })
      if (!unsure) showToast({ title: '农场已刷新，请核对后再操作' })
    }

  // What a tap does follows from the plot's status: visitors can only steal, while owners harvest,
  // water or plant.
  const onPlot = whenSure(async ({ plot_no, status, steal_left }: FarmPlot) => {
    if (!isOwner.value) {
      if (status !== PLOT.ripe || steal_left <= 0) return showToast({ title: '这里偷不到' })
      return post('farm_steal', { target_uid: farm.value.owner.uid || visitUid, plot_no }, '偷菜中')
    }
    if (status === PLOT.ripe) return post('farm_harvest', { plot_no }, '收获中')
    // Declining falls through to the next line, which returns because a growing plot isn't empty.
    if (status === PLOT.growing && (await confirm('消耗农场币加速生长？', { title: '浇水' })))
      return post('farm_water', { plot_no }, '浇水中')
    if (status !== PLOT.empty) return
    if (chosenSeed.value) return post('farm_plant', { plot_no, crop_id: chosenSeed.value.id }, '种植中')
    showToast({ title: '请先选择种子' })
    showSeeds()
  })

  const buyCoin = whenSure(async () => {
    const answer = await showModal({
      title: '兑换农场币',
      editable: true,
      placeholder: `输入余额金额，1元=${farm.value.config.coin_rate || 100}币`,
    })
    // Signing in is checked after the dialog, since the session may have ended while it stood
    // open.
    if (!answer.confirm || !signedInOrTold()) return
    await once('action', async () => {
      const reply = await attemptCarefully(
        formPost,
        'farm_buy_coin',
        { rmb: answer.content },
        {
          loading: '兑换中',
          network: '网络错误',
          // The flag goes up before the load; only a state that gets applied takes it down again.
          reload() {
            unsure = true
            void loadStatus()
          },
        },
      )
      if (!reply) return
      showToast({ title: reply.msg })
      playHaptic()
      if (page.shown) void loadStatus()
    })
  })

  return {
    farm,
    loaded,
    failure,
    logs,
    isOwner,
    selectedCropId,
    chosenSeed,
    secondsLeft,
    loadStatus,
    loadLogs,
    onPlot,
    buyCoin,
  }
}
