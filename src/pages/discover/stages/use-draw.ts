/*
 * Takes one draw at a time from tap to shown result. drawGift starts the stage, sends the request
 * and hands a reply to play, which waits for the stage to land before it publishes the result.
 * busy spans the whole flow and holds back switches of activity and mode, while isDrawing covers
 * the request alone. A reply is kept in unseen until it is shown, so that leaving the page midway
 * still tells the user what the draw gave.
 */
import { computed, reactive, ref, watch, type Ref } from 'vue'
import type { ActivityGift, DrawResult } from '@/api/rewards/activities'
import { onUnload, usePage } from '@/platform/pages'
import { playHaptic } from '@/utils/sound/ui-sounds'
import { formatDrawCost, formatGiftValue, isActivityExpired, isEligible, MISS, noDrawReason } from '../activities/gifts'
import { mayDraw, requestDraw, tellResult } from '../activities/requests'
import { useActivities } from '../activities/use-activities'
import { offeredModes, type Stage } from './modes'

/** The flow of every draw: request, wait, land, show the result. */
export function useDraw(stage: Readonly<Ref<Stage | null>>) {
  const page = usePage()
  /** From the tap until the result is on the screen. Nothing changes under a stage meanwhile. */
  const busy = ref(false)
  /** The request is on its way. */
  const isDrawing = ref(false)
  const result = ref<DrawResult>()

  const all = useActivities(busy)
  const activities = computed(() => all.list.filter(({ gifts }) => gifts.length))
  const chosenId = ref('')
  // An id that is empty or no longer listed falls back to the first activity with gifts; undefined
  // means there is none.
  const activity = computed(() => activities.value.find(({ id }) => id === chosenId.value) ?? activities.value[0])

  const playMode = ref('blind')
  const modes = computed(() => offeredModes(activity.value?.play_modes ?? [], playMode.value))
  // Writes back the mode that offeredModes settled on, so playMode keeps in step when the activity
  // changes.
  watch(modes, ({ current }) => (playMode.value = current.key))

  /** Paid for, and not on the screen yet. */
  let unseen: DrawResult | undefined
  function tellUnseen() {
    if (unseen) tellResult(unseen)
    unseen = undefined
  }
  onUnload(tellUnseen)

  async function play(playing: Stage, drawn: DrawResult) {
    // Set before the check below and before the landing, or tellUnseen would have nothing to tell.
    unseen = drawn
    if (page.gone) return tellUnseen()
    try {
      // The stage lands on the first prize only; a draw that won nothing lands on MISS.
      await playing.land(drawn.won[0] ?? MISS)
    } finally {
      // Also reached when landing throws, so a draw that was paid for still gets its result shown.
      // Clearing unseen stops a later unload from telling it a second time.
      unseen = undefined
      result.value = drawn
    }
    if (page.gone) return
    if (drawn.won.length) playHaptic()
    // Not earlier: a stock that shrinks would give the prize away.
    drawn.won.forEach(all.updateGiftRemain)
    void all.load()
  }

  async function drawGift(choice?: number) {
    const playing = stage.value
    // An open result blocks the next draw too, until closeDrawResult clears it.
    if (busy.value || result.value || !playing || !activity.value || !mayDraw(activity.value)) return
    const { key, loadingText } = modes.value.current
    busy.value = isDrawing.value = true
    try {
      playing.start(choice)
      const drawn = await requestDraw(activity.value, loadingText, key)
      // The button stops saying that it is opening, but busy keeps it disabled while the stage
      // lands.
      isDrawing.value = false
      if (drawn) await play(playing, drawn)
      else playing.stop()
    } finally {
      busy.value = isDrawing.value = false
    }
  }

  /** `label` is what the stage calls a draw. */
  function drawButtonText(label: string) {
    if (!activity.value) return '暂无活动'
    if (isDrawing.value) return '开启中'
    if (isActivityExpired(activity.value)) return '已结束'
    return isEligible(activity.value) ? label : '暂不可参与'
  }

  return reactive({
    all,
    activities,
    activity,
    modes,
    busy,
    isDrawing,
    result,
    drawGift,
    drawButtonText,
    drawDisabled: computed(() => busy.value || !activity.value || Boolean(noDrawReason(activity.value))),
    cost: computed(() => (activity.value ? formatDrawCost(activity.value, all.coinName) : '')),
    displayValue: (gift: ActivityGift) => (gift.type === 'empty' ? '再接再厉' : formatGiftValue(gift, all.coinName)),
    closeDrawResult: () => (result.value = undefined),
    switchActivity(id: string) {
      if (!busy.value) chosenId.value = id
    },
    switchPlayMode(key: string) {
      if (!busy.value) playMode.value = key
    },
  })
}

export type Draw = ReturnType<typeof useDraw>
