/*
 * Ends login sessions and deletes the records of ended ones, for the app's list and the web list
 * alike, since each list brings its own request names in `acts`. Signing out asks first and then
 * has the user verified, and the resulting ticket goes with the request. Deleting needs only the
 * question. Both finish in `carryOut`, which reports the outcome, ends the selection on success
 * and reloads the list where it may have changed.
 */
import { isActive, REVOKE_PURPOSE, type LoginSession } from '@/api/account/login-sessions'
import { callApi, formPost, isErrorPage } from '@/api/request'
import { confirm, confirmOperation, showFailure, showToast, whileLoading } from '@/platform/dialogs'
import { useDangerousOperation, type Insistence } from '@/utils/account/danger'
import { useProofMail } from '@/utils/account/proof-mail'
import { isLogin } from '@/utils/account/session'
import { push } from '@/utils/page/navigation'
import { useOnce } from '@/utils/request/once'
import { NO_CONNECTION, type Sessions } from './use-sessions'

type Question = [title: string, message: string]

const ABOUT_ONE: Record<Sessions['kind'], Question> = {
  app: ['退出此设备', '这是危险操作，退出后该设备需要重新登录。是否继续身份验证？'],
  web: ['退出网页登录', '退出后对应网页端需要重新扫码登录。是否继续身份验证？'],
}
/**
 * The number comes from `others`, which leaves out ended sessions and the current one: of five
 * entries, two ended and one current, the question names 2.
 */
const aboutAll = ({ kind, others }: Sessions): Question =>
  kind === 'app'
    ? ['退出其他设备', `将退出其他 ${others.length} 个有效会话。身份验证通过后执行。`]
    : ['退出所有网页登录', `将退出全部 ${others.length} 个有效网页登录会话。身份验证通过后执行。`]

const ask = ([title, message]: Question, confirmText: string, cancelText?: string) =>
  confirmOperation({ variant: 'ios', type: 'danger', confirmDanger: true, title, message, confirmText, cancelText })

/** Signs sessions out, and deletes the records of those that have ended. */
export function useSessionOperations(endSelection: () => void) {
  const dangerously = useDangerousOperation()
  const { once } = useOnce()

  const insist: Insistence = {
    title: '安全身份验证',
    confirmText: '验证并退出设备',
    loading: '获取安全设置...',
    refused: '身份验证失败',
    network: NO_CONNECTION,
    mail: useProofMail(() => formPost('app_danger_verify_send_code', {}), {
      network: NO_CONNECTION,
      sendingText: '发送中',
      goesTo: '验证码发送至',
    }),
    // Runs for an account without a way to verify. Declining leaves the user on this page.
    async withoutMeans() {
      if (
        await confirm('退出设备前需要设置二次密码或绑定有效邮箱。', {
          title: '请先完善安全验证',
          confirmText: '去设置',
        })
      )
        void push('/pages/settings/account-security')
    },
  }

  // `request` is already under way when it is passed in, so call this only after the user has
  // agreed. A rejection becomes undefined, which below means that no answer came.
  async function carryOut(list: Sessions, request: Promise<{ code: number; msg: string }>, title: string) {
    const reply = await whileLoading(
      request.catch(() => undefined),
      title,
    )
    // If the sign-in has ended by now, there is no list left to reload, and a message about the
    // session would only add to the confusion.
    if (!isLogin()) return
    if (reply?.code === 0) {
      showToast({ title: reply.msg || '操作完成', icon: 'success' })
      // Only a success ends the selection; after a refusal the same entries can be tried again.
      endSelection()
    } else showFailure(reply ? reply.msg || '操作失败' : NO_CONNECTION)
    // Reload after a lost reply too: only the list shows whether it worked.
    if (!reply || reply.code === 0 || isErrorPage(reply)) await list.load()
  }

  /** One session, or all that aren't this one. */
  const signOut = (list: Sessions, session?: LoginSession) =>
    once('sign-out', () =>
      dangerously(
        {
          // Without a `session` the question, like the request below, is about all the others. The
          // two choices must stay in step.
          ask: () => ask(session ? ABOUT_ONE[list.kind] : aboutAll(list), '继续验证'),
          message: '验证通过后才能退出登录设备',
          purpose: REVOKE_PURPOSE,
          insist,
        },
        danger_ticket =>
          carryOut(
            list,
            session
              ? callApi(list.acts.revokeOne, { danger_ticket, session_id: session.id })
              : callApi(list.acts.revokeAll, { danger_ticket }),
            '正在退出...',
          ),
      ),
    )

  const deleteSelected = (list: Sessions) =>
    once('delete', async () => {
      const ids = list.selection.selectedIds
      // One chosen session that is still active stops the whole deletion, before the question is
      // asked.
      if (list.sessions?.some(session => ids.includes(session.id) && isActive(session)))
        return showToast({ title: '未退出登录的用户不允许删除' })
      // Declining also ends the selection, as its button says, rather than just closing the
      // question.
      if (!(await ask(['删除记录', `将删除选中的 ${ids.length} 条已退出记录，删除后不可恢复。`], '删除', '取消选择')))
        return endSelection()
      await carryOut(list, callApi(list.acts.delete, { session_ids: ids.join(',') }), '正在删除...')
    })

  return { signOut, deleteSelected }
}
