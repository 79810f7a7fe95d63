/*
 * Polls the account's figures while the page shows and counts down to the next load. Polls, the
 * first show and manual refreshes all go through one loader, whose `loading` flag keeps requests
 * from overlapping. A good reply is merged into the figures already held; a bad one sets `failed`
 * and leaves them on view.
 */
import { reactive, ref, shallowRef } from 'vue'
import { readCardStatus, readDashboardLists, readSummary, type VisualizationData } from '@/api/system/dashboard'
import { isRecord } from '@/api/read'
import { callApiOrNull } from '@/api/request'
import { showFailure } from '@/platform/dialogs'
import { DEFAULT_TIMEOUT_MS } from '@/platform/http'
import { onShow, usePage, usePoll } from '@/platform/pages'
import { isLogin } from '@/utils/account/session'
import { redirect } from '@/utils/page/navigation'

export const RELOAD_SECONDS = 5

/**
 * The base for the first merge, when `figures` is still undefined and the default parameter
 * applies.
 */
const NOTHING = {
  summary: {
    apps: 0,
    agents: 0,
    cards: 0,
    today_created_cards: 0,
    today_used_cards: 0,
    balance: '0.00',
    membership: '普通会员',
  },
  card_status: { used: 0, unused: 0, total: 0 },
}

/** A single figure that a reply lacks keeps its last value. */
export const mergeFigures = (data: Record<string, unknown>, held = NOTHING): VisualizationData => ({
  ...readDashboardLists(data),
  summary: { ...held.summary, ...readSummary(data.summary) },
  card_status: { ...held.card_status, ...readCardStatus(data.card_status) },
})

export const apiTotal = ({ api_calls }: VisualizationData) => api_calls.reduce((sum, { total }) => sum + total, 0)

/** The account's figures, loaded anew for as long as the page shows. */
export function useDashboard() {
  const page = usePage()
  // Shallow is enough, because each merge puts a new object in place.
  const figures = shallowRef<VisualizationData>()
  const loading = ref(false)
  const failed = ref(false)
  const refreshCountdown = ref(RELOAD_SECONDS)

  async function loadData() {
    if (loading.value) return
    if (!isLogin()) return void redirect('/pages/quick-login/quick-login')
    loading.value = true
    const reply = await callApiOrNull('visualization_data', {}, { timeout: DEFAULT_TIMEOUT_MS })
    loading.value = false
    // Becomes false or undefined unless the code is 0, so a missing reply, an error code and
    // unusable data share one failure path.
    const data: unknown = reply?.code === 0 && reply.data
    failed.value = !isRecord(data)
    // The session may have ended during the request; its reply is then dropped without a message.
    if (!isLogin()) return
    if (isRecord(data)) {
      figures.value = mergeFigures(data, figures.value)
      refreshCountdown.value = RELOAD_SECONDS
    } else if (page.shown) showFailure(reply ? reply.msg || '数据加载失败' : '网络连接失败')
  }

  function refresh() {
    // During a running load the countdown stays as it is, since `loadData` returns at once.
    if (!loading.value) refreshCountdown.value = RELOAD_SECONDS
    return loadData()
  }

  onShow(() => figures.value ?? loadData())
  usePoll(RELOAD_SECONDS * 1000, loadData)
  // Runs 5, 4, 3, 2, 1 and then 5 again: 1 - 1 is 0, which falls through to the full count.
  usePoll(1000, () => (refreshCountdown.value = refreshCountdown.value - 1 || RELOAD_SECONDS))

  return reactive({ figures, loading, failed, refreshCountdown, refresh })
}

export type Dashboard = ReturnType<typeof useDashboard>
