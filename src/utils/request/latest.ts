import { reactive, ref, shallowRef } from 'vue'
import { isRecord } from '@/api/read'
import { showToast } from '@/platform/dialogs'
import { onUnload } from '@/platform/pages'

interface LoadOptions {
  refused?: string
  network?: string
  /** Leaves it to the page to show `failure`. */
  quiet?: boolean
}

/**
 * Figures that a page loads again and again, and keeps showing meanwhile. `data` is undefined until they have come, and
 * only the newest request counts.
 *
 *     const balance = useLatest(() => queryGet('app_wallet_balance', {}), readWalletBalance)
 *     <LoadFailure :source="balance" />
 */
export function useLatest<Data extends object>(
  request: () => Promise<{ code: number, msg: string, data?: unknown }>, read: (data: unknown) => Data,
  { refused = '请求失败', network = '网络错误', quiet = false }: LoadOptions = {},
) {
  const data = shallowRef<Data>()
  const loading = ref(false)
  const failure = ref('')
  let turn = 0

  /** Drops what is on its way. */
  function stop() {
    turn++
    loading.value = false
  }
  onUnload(stop)

  /** Tells whether its own reply was applied. */
  async function load() {
    const mine = ++turn
    loading.value = true
    const reply = await request().catch(() => undefined)
    if (mine !== turn) return false
    loading.value = false
    failure.value = reply?.code === 0 ? isRecord(reply.data) ? '' : refused : reply ? reply.msg || refused : network
    if (!failure.value) data.value = read(reply?.data)
    else if (!quiet) showToast({ title: failure.value })
    return !failure.value
  }

  /** Shows what another reply has just told. What is still on its way may be older than that. */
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
