/*
 * Chooses the banner from the level and the days left until the membership ends.
 */
import type { UserInfo } from '@/api/account/accounts'
import { TOP_LEVEL } from '@/api/account/profile'
import { DAY_MS, readServiceTime } from '@/api/time'

const EXPIRING_DAYS = 29

/** What the personal centre offers a member next; the highest level is offered nothing. */
export function memberBanner(
  { power, power_name, vipendtime }: Pick<UserInfo, 'power' | 'power_name' | 'vipendtime'>,
  now = Date.now(),
) {
  if (power >= TOP_LEVEL) return undefined
  if (power <= 0) return { title: '开通会员，享专属特权', desc: '解锁更多功能，尊享个性化体验', button: '立即开通' }
  // Part of a day counts as a whole one: 36 hours give 2. An unreadable end counts as now, giving
  // 0 and thus the upgrade banner.
  const vipRemainingDays = Math.ceil(((readServiceTime(vipendtime) ?? now) - now) / DAY_MS)
  return vipRemainingDays >= 1 && vipRemainingDays <= EXPIRING_DAYS
    ? { title: '会员即将到期', desc: `当前会员剩余 ${vipRemainingDays} 天，及时续费保持权益`, button: '立即续费' }
    : { title: '会员升级', desc: `当前为${power_name}，升级可解锁更高等级权益`, button: '立即升级' }
}
