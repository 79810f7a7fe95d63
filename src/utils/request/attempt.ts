import type { ApiReply, FieldsOf, OperationName, Success } from '@/api/operations'
import { wentUnanswered } from '@/api/request'
import { showFailure, showLoading } from '@/platform/dialogs'
import { emit } from '@/platform/events'
import { pause } from '@/platform/pause'
import { deedOf, type DeedName } from './deeds'
import { mayRepeat, noteDoubt } from './doubts'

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

/** The reload may hang just as the request did, so wait for it no longer than this. */
const RELOAD_PATIENCE_MS = 8000

interface CareOptions extends AttemptTexts {
  /** Refreshes the data after a lost reply. */
  reload?: () => unknown
}

/**
 * `attempt` for requests that must not run twice: making keys, adding time, paying. After a time-out or an error page
 * the request may still have succeeded, and one that is under way may yet succeed. So each further request that means
 * the same, also on another page or after a restart, asks first; `deeds.ts` knows which ones do. Who would rather check
 * gets the pages' figures reloaded in the background.
 *
 *     const reply = await attemptCarefully(formPost, 'kami_add', fields, { reload: keys.loadList, refused: '生成失败' })
 */
export async function attemptCarefully<Name extends DeedName>(
  send: (act: Name, fields: FieldsOf<Name>) => Promise<ApiReply<Name>>,
  act: Name,
  fields: FieldsOf<Name>,
  { reload, ...texts }: CareOptions = {},
): Promise<Success<Name> | undefined> {
  const deed = deedOf(act, fields)
  if (deed && !(await mayRepeat(deed))) return void emit('figures-outdated')
  const settle = deed && noteDoubt(deed)
  const request = send(act, fields)
  const reply = await attempt(request, texts)
  if (await wentUnanswered(request)) await Promise.race([reload?.(), pause(RELOAD_PATIENCE_MS)])
  else settle?.(reply !== undefined)
  return reply
}
