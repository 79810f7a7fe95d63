import { computed, shallowRef } from 'vue'
import type { ActivityGift } from '@/api/rewards/activities'

const SHOWN = 12

/**
 * The prizes on the strip and the wheel. A drawn prize that isn't among them is added, so the pointer always lands on
 * what was won.
 */
export function usePrizePool(gifts: () => ActivityGift[] | undefined) {
  const joined = shallowRef<ActivityGift>()
  const listed = computed(
    () =>
      gifts()
        ?.slice(0, SHOWN)
        .filter(({ type }) => type !== 'empty') ?? [],
  )
  const displayPrizePool = computed(() => (joined.value ? [...listed.value, joined.value] : listed.value))

  /** Gives the place to land on. */
  function admit(prize: ActivityGift) {
    const place = prize.id ? listed.value.findIndex(({ id }) => id === prize.id) : -1
    joined.value = place < 0 ? prize : undefined
    return place < 0 ? listed.value.length : place
  }

  return { displayPrizePool, admit, dismiss: () => (joined.value = undefined) }
}
