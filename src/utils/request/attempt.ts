import type { ApiReply, FieldsOf, OperationName, Success } from '@/api/operations'
import { wentUnanswered } from '@/api/request'
import { confirm, showFailure, showLoading } from '@/platform/dialogs'
import { on } from '@/platform/events'
import { pause } from '@/platform/pause'
import { storage } from '@/platform/storage'

export interface AttemptTexts {
  /** Shows the loading layer with this text until the reply arrives. */
  loading?: string
  /** Shown when the service refuses without a message. */
  refused?: string
  /** Shown when no reply comes; empty shows nothing. */
  network?: string
  /** Shows the error some other way than as a toast. */
  say?: (message: string) => unknown
}

/** Awaits a request. Returns the reply on success; otherwise shows the error and returns undefined. */
export async function attempt<Name extends OperationName>(
  request: Promise<ApiReply<Name>>,
  { loading, refused = '操作失败', network = '网络请求失败', say = showFailure }: AttemptTexts = {},
): Promise<Success<Name> | undefined> {
  const done = loading ? showLoading({ title: loading }) : undefined
  try {
    const reply = await request
    if (reply.code === 0) return reply as Success<Name>
    say(reply.msg || refused)
  } catch {
    say(network)
  } finally {
    done?.()
  }
}

/** Requests that got no reply. Kept outside the page, because reopening it doesn't make a retry safe. */
const doubtful = new Set<string>()
on('all-data-cleared', () => doubtful.clear())

/** The reload may hang just as the request did, so wait for it no longer than this. */
const RELOAD_PATIENCE_MS = 8000

/**
 * `attempt` for requests that must not run twice: making keys, adding time, paying. After a time-out or an error page
 * the request may still have succeeded, so `reload` refreshes the data and sending the same again asks for
 * confirmation.
 *
 *     const reply = await attemptCarefully(formPost, 'kami_add', fields, { reload: keys.loadList, refused: '生成失败' })
 */
export async function attemptCarefully<Name extends OperationName>(
  send: (act: Name, fields: FieldsOf<Name>) => Promise<ApiReply<Name>>,
  act: Name,
  fields: FieldsOf<Name>,
  {
    reload,
    again = '上一次提交没有收到结果，可能已经生效。请先核对，再次提交可能会重复执行。',
    ...texts
  }: AttemptTexts & { reload?: () => unknown; again?: string },
): Promise<Success<Name> | undefined> {
  // Ignore the ticket when comparing: each try has a new one.
  const same = JSON.stringify([storage.get('user_uid'), act, { ...fields, danger_ticket: undefined }])
  if (
    doubtful.has(same) &&
    !(await confirm(again, { title: '可能已经生效', confirmText: '仍要提交', cancelText: '先去核对' }))
  )
    return undefined
  const request = send(act, fields)
  const reply = await attempt(request, texts)
  if (reply) doubtful.delete(same)
  else if (await wentUnanswered(request)) {
    doubtful.add(same)
    await Promise.race([reload?.(), pause(RELOAD_PATIENCE_MS)])
  }
  return reply
}
