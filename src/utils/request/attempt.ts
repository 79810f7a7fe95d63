import type { ApiReply, OperationName, Success } from '@/api/operations'
import { showLoading, showToast } from '@/platform/dialogs'

export interface AttemptTexts {
  /** Covers the screen with this text until the reply is there. */
  loading?: string
  /** Said when the service refuses without a message of its own. */
  refused?: string
  /** Said when no reply comes; an empty text says nothing. */
  network?: string
}

/** What nearly every page wants of a request: the reply when it succeeded, else a word to the user and nothing. */
export async function attempt<Name extends OperationName>(request: Promise<ApiReply<Name>>, { loading, refused = '操作失败', network = '网络请求失败' }: AttemptTexts = {}): Promise<Success<Name> | undefined> {
  const done = loading ? showLoading({ title: loading }) : undefined
  try {
    const reply = await request
    if (reply.code === 0) return reply as Success<Name>
    showToast({ title: reply.msg || refused })
  }
  catch {
    showToast({ title: network })
  }
  finally {
    done?.()
  }
}
