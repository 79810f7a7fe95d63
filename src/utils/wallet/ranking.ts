/*
 * Picks the name and crown for a ranking entry; places beyond 3 get no crown.
 */
import type { RankEntry } from '@/api/wallet/sponsor'

export const rankName = ({ display_name, username }: RankEntry) => display_name || username || '热心用户'

/** For the places 1, 2 and 3. */
export const rankCrown = (place: number) =>
  ['/static/res/icons/crown-gold.svg', '/static/res/icons/crown-silver.svg', '/static/res/icons/crown-bronze.svg'][
    place - 1
  ]
