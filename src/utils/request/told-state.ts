import { onScopeDispose, ref } from 'vue'
import type { ApiReply, OperationName } from '@/api/operations'
import { isRecord } from '@/api/read'
import { showToast, whileLoading } from '@/platform/dialogs'
import { storage } from '@/platform/storage'

/**
 * A setting that is loaded quietly, and may be changed only once the service has told how it stands: a change that
 * started from a default or from the cache would be saved over the real thing.
 */
export function useToldState<Name extends OperationName>(request: () => Promise<ApiReply<Name>>, take: (data: Record<string, unknown>) => void) {
  const told = ref(false)
  const loading = ref(false)
  let failure = ''
  let newest: Promise<void> | undefined
  let turn = 0
  let gone = false
  onScopeDispose(() => gone = true)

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

  /** Only the newest answer is taken. */
  function load() {
    loading.value = true
    return newest = ask(++turn)
  }

  /** What was told no longer counts: the page was away, or a change got no answer. */
  function refresh() {
    told.value = false
    return load()
  }

  /** For the tap that starts a change: waits for the state or asks again, and says why when it can't be had. */
  async function ensure() {
    if (told.value) return true
    await whileLoading(loading.value && newest ? newest : load())
    if (!told.value && !gone) showToast({ title: failure })
    return told.value
  }

  return { told, loading, load, refresh, ensure }
}
