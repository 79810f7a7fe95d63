import { computed, reactive, ref, watch, type Ref } from 'vue'
import { fetchActivities, type ActivityGift } from '@/api/rewards/activities'
import { useEvent } from '@/platform/events'
import { onLoad, usePage } from '@/platform/pages'
import { DEFAULT_COIN_NAME } from './gifts'

/** The activity that the page's address names, if it names one. */
export function useEntranceActivityId() {
  const { activity_id, id } = usePage().query
  return activity_id || id || ''
}

/** The published activities, or the one that the page was opened for. While `held`, a reply waits to be applied. */
export function useActivities(held: Ref<boolean> = ref(false)) {
  const entranceActivityId = useEntranceActivityId()
  const config = ref<Awaited<ReturnType<typeof fetchActivities>>>()
  const failure = ref('')
  let loads = 0

  async function loadActivities() {
    const turn = ++loads
    failure.value = ''
    const fetched = await fetchActivities()
    if (held.value) await new Promise(resolve => watch(held, resolve, { once: true }))
    if (turn !== loads) return
    if (fetched) config.value = fetched
    else failure.value = '网络异常，请稍后重试'
  }
  onLoad(loadActivities)
  useEvent('figures-outdated', loadActivities)

  const list = computed(
    () => config.value?.list.filter(({ id }) => !entranceActivityId || id === entranceActivityId) ?? [],
  )

  return reactive({
    list,
    failure,
    load: loadActivities,
    ready: computed(() => Boolean(config.value)),
    banners: computed(() => config.value?.banners ?? []),
    giftsPosition: computed(() => config.value?.gifts_position || 2),
    coinName: computed(() => config.value?.coinName || DEFAULT_COIN_NAME),
    /** Shows at once what a win has left in stock. */
    updateGiftRemain({ id, total_count, remain_count }: ActivityGift) {
      if (!id || total_count <= 0) return
      for (const gift of list.value.flatMap(({ gifts }) => gifts)) if (gift.id === id) gift.remain_count = remain_count
    },
  })
}
