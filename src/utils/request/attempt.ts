import type { ApiReply, FieldsOf, OperationName, Success } from '@/api/operations'
import { wentUnanswered } from '@/api/request'
import { confirm, showLoading, showToast } from '@/platform/dialogs'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'

export interface AttemptTexts {
  /** Covers the screen with this text until the reply is there. */
  loading?: string
  /** Said when the service refuses without a message of its own. */
  refused?: string
  /** Said when no reply comes; an empty text says nothing. */
  network?: string
  /** Says what went wrong in another way than by a toast. */
  say?: (message: string) => unknown
}

/** What nearly every page wants of a request: the reply when it succeeded, else a word to the user and nothing. */
export async function attempt<Name extends OperationName>(request: Promise<ApiReply<Name>>, { loading, refused = '操作失败', network = '网络请求失败', say = title => showToast({ title }) }: AttemptTexts = {}): Promise<Success<Name> | undefined> {
  const done = loading ? showLoading({ title: loading }) : undefined
  try {
    const reply = await request
    if (reply.code === 0) return reply as Success<Name>
    say(reply.msg || refused)
  }
  catch {
    say(network)
  }
  finally {
    done?.()
  }
}

/** What was sent without an answer. It outlives its sheet and its page: opening them again proves nothing. */
const doubtful = new Set<string>()
on('all-data-cleared', () => doubtful.clear())

/** A network that swallowed the request may swallow the look at its effect too. */
const RELOAD_PATIENCE_MS = 8000

/**
 * `attempt` for what must not happen twice: making keys, adding time, paying. After no reply, or an error page, nobody
 * knows whether it happened: `reload` fetches what tells, and sending the same again asks first.
 *
 *     const reply = await attemptCarefully(formPost, 'kami_add', fields, { reload: keys.loadList, refused: '生成失败' })
 */
export async function attemptCarefully<Name extends OperationName>(
  send: (act: Name, fields: FieldsOf<Name>) => Promise<ApiReply<Name>>, act: Name, fields: FieldsOf<Name>,
  { reload, again = '上一次提交没有收到结果，可能已经生效。请先核对，再次提交可能会重复执行。', ...texts }: AttemptTexts & { reload?: () => unknown, again?: string },
): Promise<Success<Name> | undefined> {
  // A ticket works once, so every try has another.
  const same = JSON.stringify([storage.get('user_uid'), act, { ...fields, danger_ticket: undefined }])
  if (doubtful.has(same) && !await confirm(again, { title: '可能已经生效', confirmText: '仍要提交', cancelText: '先去核对' })) return undefined
  const request = send(act, fields)
  const reply = await attempt(request, texts)
  if (reply) doubtful.delete(same)
  else if (await wentUnanswered(request)) {
    doubtful.add(same)
    await Promise.race([reload?.(), new Promise(resolve => setTimeout(resolve, RELOAD_PATIENCE_MS))])
  }
  return reply
}
