import { readDraw, type Activity, type DrawResult } from '@/api/rewards/activities'
import { activeToken, actQueryPost, orFail } from '@/api/request'
import { confirm, showFailure, showLoading, showToast } from '@/platform/dialogs'
import { signedInOrTold } from '@/utils/account/ensure-login'
import { push } from '@/utils/page/navigation'
import { attempt, attemptCarefully } from '@/utils/request/attempt'
import { noDrawReason } from './gifts'

const signedIn = () => ({ token: activeToken() })

export const openDrawRecords = ({ id }: Activity) =>
  id && push('/pages/discover/activity-gift-records', { activity_id: id })

/** Shows the reason when drawing isn't allowed. */
export function mayDraw(activity: Activity) {
  const reason = noDrawReason(activity)
  showFailure(reason)
  return !reason && signedInOrTold()
}

/** After a lost reply, only the records show what the draw cost and won. */
async function leadToRecords(activity: Activity) {
  const text = '没有收到抽奖结果，本次可能已经扣费并开奖。再次抽奖前，请先到抽奖记录核对。'
  if (await confirm(text, { title: '网络异常', confirmText: '查看记录', cancelText: '稍后再说' }))
    await openDrawRecords(activity)
}

/** The draw's result; on failure it shows the error and returns undefined. A draw on a stage doesn't dim the screen. */
export async function requestDraw(
  activity: Activity,
  title: string,
  play_mode?: string,
): Promise<DrawResult | undefined> {
  const reply = await attemptCarefully(
    (act, fields) => orFail(actQueryPost(act, fields, signedIn())).finally(showLoading({ title, mask: !play_mode })),
    'draw_activity_gift',
    { activity_id: activity.id, play_mode },
    { refused: '抽奖失败', network: '网络异常，请稍后重试', reload: () => void leadToRecords(activity) },
  )
  if (reply?.data) return readDraw(reply.data)
  if (reply) showFailure(reply.msg || '抽奖失败')
}

/** A toast for a paid draw whose result couldn't be shown because the user left. */
export function tellResult({ won }: DrawResult) {
  const names = won.map(({ name }) => name).join('、')
  showToast({ title: names ? `恭喜开出好礼：${names}，详见抽奖记录` : '本次没有中奖', duration: 3000 })
}

/** Tells whether the prize was issued. */
export async function redeemGift(win: { receive_id: string; pending_redeem: boolean }) {
  if (!win.receive_id) return false
  const request = actQueryPost('app_activity_redeem', { receive_id: win.receive_id }, signedIn())
  const reply = await attempt(request, { loading: '兑换中...', refused: '兑换失败', network: '网络异常，请稍后重试' })
  if (!reply) return false
  win.pending_redeem = false
  showToast({ title: reply.msg || '兑换成功' })
  return true
}
