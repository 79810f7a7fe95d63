import { readText } from '@/api/read'
import { formPost } from '@/api/request'
import { attempt, type AttemptTexts } from '@/utils/request/attempt'

/** The message for a text that is pending review or rejected; empty when it passed. */
export function reviewMessage(what: '用户名' | '个性签名', status: string, said: string) {
  if (status === 'pending') return said || `${what}已提交，待审核通过后生效`
  if (status !== 'rejected') return ''
  const verdict = `${what}未通过审核`
  if (said.startsWith(verdict)) return said
  return said && !/成功|已更新|已保存/.test(said) ? `${verdict}：${said}` : `${verdict}，请修改后重试`
}

/** Requests a new display name. On failure it shows a toast and returns undefined. */
export async function renameUser(name: string, texts: AttemptTexts) {
  const reply = await attempt(formPost('renameUser', { user: name }), { network: '网络错误', ...texts })
  if (!reply) return undefined
  const status = readText(reply.status) || readText(reply.data?.status)
  return { status, msg: reply.msg, name: readText(reply.name), review: reviewMessage('用户名', status, reply.msg) }
}
