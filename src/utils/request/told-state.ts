import { onScopeDispose, ref } from 'vue'
import type { ApiReply, OperationName } from '@/api/operations'
import { isRecord } from '@/api/read'
import { showFailure, whileLoading } from '@/platform/dialogs'
import { storage } from '@/platform/storage'

/**
 * A setting that loads silently and may be changed only after it has loaded: a change based on a default or on the
 * cache would overwrite the real value.
 */
export function useToldState<Name extends OperationName>(
  request: () => Promise<ApiReply<Name>>,
  take: (data: Record<string, unknown>) => void,
) {
  const told = ref(false)
  const loading = ref(false)
  let failure = ''
  let newest: Promise<void> | undefined
  let turn = 0
  let gone = false
  onScopeDispose(() => (gone = true))

  async function ask(mine: number): Promise<void> {
    const token = storage.get('user_token')
    const reply = await request().catch(() => undefined)
    if (mine !== turn) return newest
    loading.value = false
    if (gone || token !== storage.get('user_token')) return
    failure = reply ? (reply.code !== 0 && reply.msg) || '安全状态获取失败，请重试' : '网络错误'
    if (reply?.code !== 0 || !isRecord(reply.data)) return
    take(reply.data)
    told.value = true
  }

  /** Only the newest reply is applied. */
  function load() {
    loading.value = true
    return (newest = ask(++turn))
  }

  /** Marks the state as stale and reloads it: after the page was hidden, or a change got no reply. */
  function refresh() {
    told.value = false
    return load()
  }

  /** Call before a change: waits for the state or reloads it, and shows a toast if that fails. */
  async function ensure() {
    if (told.value) return true
    await whileLoading(loading.value && newest ? newest : load())
    if (!told.value && !gone) showFailure(failure)
    return told.value
  }

  return { told, loading, load, refresh, ensure }
}
