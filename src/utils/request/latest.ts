import { reactive, ref, shallowRef } from 'vue'
import { isRecord } from '@/api/read'
import { showFailure } from '@/platform/dialogs'
import { onUnload } from '@/platform/pages'

interface LoadOptions {
  refused?: string
  network?: string
  /** No toast: the page shows `failure` itself. */
  quiet?: boolean
}

/**
 * Data that a page reloads while it keeps showing the old values. `data` is undefined until the first reply, and only
 * the newest request is applied.
 *
 *     const balance = useLatest(() => queryGet('app_wallet_balance', {}), readWalletBalance)
 *     <LoadFailure :source="balance" />
 */
export function useLatest<Data extends object>(
  request: () => Promise<{ code: number; msg: string; data?: unknown }>,
  read: (data: unknown) => Data,
  { refused = '请求失败', network = '网络错误', quiet = false }: LoadOptions = {},
) {
  const data = shallowRef<Data>()
  const loading = ref(false)
  const failure = ref('')
  let turn = 0

  /** Ignores the request in flight. */
  function stop() {
    turn++
    loading.value = false
  }
  onUnload(stop)

  /** True when this call's reply was applied. */
  async function load() {
    const mine = ++turn
    loading.value = true
    const reply = await request().catch(() => undefined)
    if (mine !== turn) return false
    loading.value = false
    failure.value = reply?.code === 0 ? (isRecord(reply.data) ? '' : refused) : reply ? reply.msg || refused : network
    if (!failure.value) data.value = read(reply?.data)
    else if (!quiet) showFailure(failure.value)
    return !failure.value
  }

  /** Applies values from another request's reply. A load in flight may predate them, so it is restarted. */
  function change(changes: Partial<Data>) {
    if (data.value) data.value = { ...data.value, ...changes }
    if (loading.value) void load()
  }

  function clear() {
    stop()
    data.value = undefined
    failure.value = ''
  }

  return reactive({ data, loading, failure, load, change, clear })
}
