/*
 * Guards the requests of the report pages. `request` takes a function rather than a promise, so
 * that without a token nothing is started. Notices are dropped once the page is gone, and `texts`
 * hands the same `notify` to `attempt`.
 */
import type { ApiReply, OperationName } from '@/api/operations'
import { activeToken, endsSignIn } from '@/api/request'
import { showFailure } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import { handleForcedLogout } from '@/utils/account/forced-logout'
import { redirect } from '@/utils/page/navigation'

export const REPORT_TEXTS = { refused: '操作失败，请重试', network: '网络连接失败，请重试' }

/** Wraps every report request: nothing is sent without a sign-in, and an ended sign-in is handled. */
export function useReportRequest() {
  const page = usePage()

  async function request<Name extends OperationName>(send: () => Promise<ApiReply<Name>>): Promise<ApiReply<Name>> {
    const token = activeToken()
    if (!token) {
      if (page.isOnTop) void redirect('/pages/quick-login/quick-login')
      // Given as an ordinary refusal, so callers handle it like any other failed reply.
      return { code: 1, msg: '请先登录' } as ApiReply<Name>
    }
    const reply = await send()
    if (!endsSignIn(reply)) return reply
    // If the token changed while the request was under way, the reply concerns the former sign-in
    // and mustn't end the new one.
    if (token === activeToken()) handleForcedLogout(reply.msg)
    // Replies that end the sign-in all get code -401, so callers can test for that single code.
    return { ...reply, code: -401, msg: '登录状态已失效' }
  }

  const notify = (title: string) => page.gone || showFailure(title)
  return { request, notify, texts: { ...REPORT_TEXTS, say: notify } }
}
