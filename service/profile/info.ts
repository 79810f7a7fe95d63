/*
 * Gathers one developer's full record for the app. It reads the account and asks the dashboard,
 * check-ins, shop and profile for their figures, then flattens all of it into one object, with
 * money written out as text. It stores nothing itself, but reading the profile may let a due
 * review pass.
 */
import type { UserInfoRecord } from '../../src/api/account/accounts'
import { writeYuan } from '../../src/api/money'
import { MEMBER_LEVELS } from '../../src/api/account/profile'
import { summaryOf } from '../dashboard'
import { streakOf } from '../rewards/check-in-book'
import { invitationsOf } from '../shop/invitations'
import { memberUntil } from '../shop/membership'
import { wornNumber } from '../shop/number-book'
import type { Account, World } from '../world'
import { wornFrame } from './frames'
import { profileOf } from './reviews'

/** A developer's own record, with the figures that the other areas keep. */
export function infoOf(world: World, account: Account): Partial<UserInfoRecord> {
  // Must come before the account is read: profileOf writes reviews that are due into name, gxqm
  // and avatar, and the next line would otherwise copy the old values. `reviews` is split off so
  // that the spread below adds only the plain fields.
  const { reviews, ...profile } = profileOf(world, account)
  const { uid, user, name, email, qq, avatar, gxqm, power, kami, trouble } = account
  const { apps, cards, agents } = summaryOf(world, account)
  const invited = invitationsOf(world, account)
  const number = wornNumber(world, account)
  const frame = wornFrame(world, account)
  // During a review `name` holds the old text and display_name_pending the new one; signature and
  // avatar work alike. A special number replaces the uid only in display_uid. At the end, a frozen
  // account gives status 0 and active 0, a banned one 1 and 1, others 1 and 0.
  return {
    uid,
    user,
    name,
    email,
    qq,
    avatar,
    gxqm,
    power,
    kami,
    ...profile,
    ...streakOf(world, account),
    display_uid: number || uid,
    lianghao_number: number,
    is_lianghao: number !== '',
    lianghao_config: { badge_enabled: true, avatar_frame_enabled: true },
    rmb: writeYuan(account.rmb),
    rmb_tc: writeYuan(account.rmb_tc),
    ai_currency: account.ai_currency.toFixed(2),
    ai_currency_name: 'AI币',
    power_name: MEMBER_LEVELS[power],
    vipendtime: memberUntil(world, account),
    avatar_frame: frame.current,
    avatar_frame_src: frame.current_src,
    stats: {
      app_count: apps,
      km_count: cards,
      agent_count: agents,
      invite_count: invited.list.length,
      invite_money: writeYuan(invited.claimed),
    },
    name_rmb: '9.90',
    display_name_status: reviews.name.status,
    display_name_reason: reviews.name.reason,
    display_name_pending: reviews.name.pending,
    signature_status: reviews.gxqm.status,
    signature_reason: reviews.gxqm.reason,
    signature_pending: reviews.gxqm.pending,
    avatar_url: avatar,
    avatar_status: reviews.avatar.status,
    avatar_reason: reviews.avatar.reason,
    avatar_pending: reviews.avatar.pending,
    status: trouble === 'frozen' ? 0 : 1,
    active: trouble === 'banned' ? 1 : 0,
  }
}
