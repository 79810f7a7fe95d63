/*
 * Shows an account the gifts it was granted and lets it clear away those already received. The
 * grants are the same array that the notices use, with the demo's older gifts put in front, so it
 * is read here and marked but not replaced. Each grant is turned into a display record on request,
 * so whether it has expired is judged at that moment.
 */
import type { AdminGiftOperations, AdminGiftRecord } from '../../src/api/rewards/admin-gifts'
import { DAY_MS, isPast, writeServiceTime } from '../../src/api/time'
import { ok, pageOf, refuse, type Area } from '../handlers'
import { noticesOf, type Grant } from '../notices'
import { store, type Account } from '../world'

/**
 * A negative number lies ahead: -5.8 gives a time almost six days from now.
 */
const daysAgo = (days: number) => writeServiceTime(Date.now() - days * DAY_MS)
const quota = (quantity: number) => ({ gift_type: 'kami', gift_type_label: '卡密额度', quantity })
const coins = (quantity: number) => ({ gift_type: 'ai_currency', gift_type_label: 'AI币', quantity })

/** The demo's older gifts have had their popups; they join the grants when the list is first asked for. */
const grantsOf = store(world => {
  // The list below runs oldest first and is put in front of whatever the notices already hold,
  // which keeps the whole array in that order. The listing relies on it when it reverses.
  const { grants } = noticesOf(world)
  const older = [
    {
      gift_name: '新人见面礼',
      ...quota(200),
      reason: '欢迎加入 Norv云验证',
      created_at: daysAgo(88.3),
      signed: true,
      signed_at: daysAgo(88.2),
    },
    {
      gift_name: '问卷答谢',
      ...coins(30),
      reason: '感谢参与满意度调研',
      created_at: daysAgo(40.6),
      expire_at: daysAgo(33.6),
    },
    {
      gift_name: '维护补偿',
      ...quota(100),
      reason: '机房升级期间服务中断 20 分钟',
      deliver_msg: '给您带来不便，非常抱歉',
      created_at: daysAgo(12.4),
      signed: true,
      signed_at: daysAgo(12.1),
    },
    {
      gift_name: '活跃开发者奖励',
      ...coins(120),
      reason: '连续三个月保持活跃',
      created_at: daysAgo(1.2),
      expire_at: daysAgo(-5.8),
    },
  ]
  // The older gifts go to the first account; in a world without accounts they are left out.
  const [to] = world.accounts
  if (to)
    grants.unshift(
      ...older.map((gift, index): Grant => ({ ...gift, to, receive_id: String(index + 1), acknowledged: true })),
    )
  return grants
})

function recordOf({
  receive_id,
  gift_name,
  gift_type,
  gift_type_label,
  quantity,
  reason,
  deliver_msg,
  created_at,
  signed,
  signed_at,
  expire_at,
}: Grant): Partial<AdminGiftRecord> {
  // A signed gift does not expire, whatever its date says.
  const expired = !signed && isPast(expire_at ?? '')
  // Signed takes precedence over expired in the status text. Of the demo's unsigned gifts, the one
  // that ran out 33.6 days ago reads 已过期 and the one with 5.8 days left reads 待签收. A quantity of
  // 200 is shown as 卡密额度 × 200, a missing one as empty text.
  return {
    receive_id,
    gift_name,
    gift_type,
    gift_type_label,
    reason,
    deliver_msg,
    signed_at,
    expire_at,
    expired,
    gift_value_text: quantity ? `${gift_type_label} × ${quantity}` : '',
    addtime: created_at,
    status: signed ? 1 : 0,
    status_text: signed ? '已到账' : expired ? '已过期' : '待签收',
    pending_sign: !signed,
  }
}

export const adminGifts: Area<AdminGiftOperations> = world => {
  // The receiver is compared by identity, so this needs the world's own account object. Filtering
  // yields a new array, which callers may reverse freely.
  const listed = (account: Account) => grantsOf(world).filter(({ to, hidden }) => to === account && !hidden)

  return {
    app_admin_gift_records({ page, pagesize, status_filter }, { account }) {
      // Any filter other than 'all' and 'received' selects the unsigned gifts, expired ones
      // included.
      const wanted = listed(account).filter(
        ({ signed }) => status_filter === 'all' || Boolean(signed) === (status_filter === 'received'),
      )
      // Reversed before paging, so that the first page holds the newest gifts.
      return ok(pageOf(wanted.reverse().map(recordOf), { page, limit: pagesize }))
    },

    app_admin_gift_delete({ receive_id, clear_received }, { account }) {
      // Only signed gifts can go. With clear_received set, the receive_id is ignored and all of
      // them are taken.
      const gone = listed(account).filter(grant => grant.signed && (clear_received || grant.receive_id === receive_id))
      // Clearing when there is nothing to clear succeeds with a count of 0; asking for one
      // particular gift that is not there refuses.
      if (!clear_received && !gone.length) refuse('记录不存在或礼品尚未到账')
      // Hidden and not removed, because the array is shared with the notices.
      for (const grant of gone) grant.hidden = true
      return ok({ count: gone.length })
    },
  }
}
