import type { AgentConsoleOperations } from '@/api/resellers/agent-console'
import type { FieldsOf } from '@/api/operations'
import { actQueryPost, queryGet } from '@/api/request'
import { onShow } from '@/platform/pages'
import { needsData } from '@/utils/list/paged-list'
import { relaunch } from '@/utils/page/navigation'
import { getAgentToken, hasAgentToken } from './session'

export const CONSOLE_LIST = { limit: 20, refused: '加载失败', network: '网络错误' }
export const PAGE_SIZES = [10, 20, 30, 50]

export const goAgentLogin = () => relaunch('/pages/agent/login')

/**
 * Sends a console request with the reseller's token, never the developer's. When a list's reply says that the sign-in
 * has ended, opens the sign-in page.
 */
export async function request<Name extends keyof AgentConsoleOperations>(
  act: Name,
  fields: FieldsOf<Name>,
  signal?: AbortSignal,
) {
  const token = getAgentToken()
  if (act !== 'agent_app_list' && act !== 'agent_kami_list') return actQueryPost(act, fields, { token, signal })
  const reply = needsData(await queryGet(act, fields, { token, signal }))
  // Redirect only for a page's own list, the one with a signal: a picker's reply may arrive after its page has closed.
  if (signal && reply.code === -1 && reply.msg.includes('登录')) void goAgentLogin()
  return reply
}

/** Runs `task` whenever a console page shows, or opens the sign-in page if no reseller is signed in. */
export const onConsoleShow = (task: () => unknown) => onShow(() => void (hasAgentToken() ? task() : goAgentLogin()))
