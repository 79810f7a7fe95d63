import { shallowReactive } from 'vue'
import { readFields } from '@/api/read'
import { usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { isLogin } from '@/utils/account/session'

const signIn = () => (isLogin() ? storage.get('user_token') : undefined)

/**
 * Account data that the hub loads in the background. A failure keeps the old value, a late reply never overwrites a
 * newer one, and it resets when the account changes.
 */
export function useRemote<Value>(read: (data: Record<string, unknown>) => Value) {
  const page = usePage()
  const fresh = () => ({
    value: read({}),
    state: (signIn() ? 'loading' : 'signed out') as 'loading' | 'loaded' | 'failed' | 'signed out',
  })
  const remote = shallowReactive({ ...fresh(), load })
  let owner = signIn()
  let asked = 0
  let applied = 0

  /** Gives the reply's data when it was applied. */
  async function load(request: () => Promise<{ code: number; data?: unknown }>): Promise<unknown> {
    const token = signIn()
    if (token !== owner) Object.assign(remote, fresh())
    owner = token
    if (!token) return undefined
    const turn = ++asked
    const reply = await request().catch(() => undefined)
    if (page.gone || token !== signIn() || turn < applied) return undefined
    if (reply?.code !== 0 || !reply.data) {
      if (remote.state === 'loading') remote.state = 'failed'
      return undefined
    }
    applied = turn
    Object.assign(remote, { value: read(readFields(reply.data)), state: 'loaded' })
    return reply.data
  }

  return remote
}
