import { reactive, ref, shallowRef } from 'vue'
import { isRecord } from '@/api/read'
import { callApi } from '@/api/request'
import { readSponsorInfo, type SponsorInfo } from '@/api/wallet/sponsor'
import { showFailure } from '@/platform/dialogs'
import { onUnload } from '@/platform/pages'

const LIMIT = 10

/** These keep their values when a reply leaves them out. The balances don't: they may have changed. */
const KEPT_LISTS = ['enabled_methods', 'balance_options', 'ranking', 'records'] as const
const KEPT_FIGURES = ['my_total', 'my_count', 'my_rank', 'min_amount', 'max_amount'] as const

/** A summary laid over the one that is shown; a further page adds its records. */
export function applyData(shown: SponsorInfo | undefined, sent: Record<string, unknown>, append: boolean): SponsorInfo {
  const info = readSponsorInfo(sent)
  if (!shown) return info
  const lacking = [
    ...KEPT_LISTS.filter(name => !Array.isArray(sent[name])),
    ...KEPT_FIGURES.filter(name => (sent[name] ?? '') === ''),
  ]
  if (append)
    info.records = [
      ...shown.records,
      ...info.records.filter(record => !shown.records.some(known => known.sponsor_no === record.sponsor_no)),
    ]
  if (lacking.includes('records')) info.has_more = shown.has_more
  return { ...info, ...Object.fromEntries(lacking.map(name => [name, shown[name]])) }
}

/** The summary, the ranking and the user's records. Only the newest reply is applied. */
export function useSponsorInfo(loaded: () => unknown) {
  const info = shallowRef<SponsorInfo>()
  const loading = ref(false)
  const failure = ref('')
  let page = 1
  let turn = 0
  onUnload(() => turn++)

  function take(sent: Record<string, unknown>, wanted = 1) {
    turn++
    loading.value = false
    failure.value = ''
    if (Array.isArray(sent.records)) page = wanted
    info.value = applyData(info.value, sent, wanted > 1)
  }

  async function loadInfo(wanted: number) {
    const mine = ++turn
    loading.value = true
    const reply = await callApi('app_sponsor_info', { page: wanted, limit: LIMIT }).catch(() => undefined)
    if (mine !== turn) return
    loading.value = false
    if (reply?.code === 0 && isRecord(reply.data)) {
      take(reply.data, wanted)
      return void loaded()
    }
    const title = reply ? (reply.code !== 0 && reply.msg) || '加载失败' : '网络错误'
    if (wanted === 1) failure.value = title
    showFailure(title)
  }

  /** Brings the newest figures and records in the background; older records stay. */
  async function refresh() {
    const mine = turn
    const reply = await callApi('app_sponsor_info', { page: 1, limit: LIMIT }).catch(() => undefined)
    if (mine !== turn) return undefined
    if (!info.value || reply?.code !== 0 || !isRecord(reply.data)) return loadInfo(1)
    failure.value = ''
    const { records, has_more } = info.value
    const newest = applyData(info.value, reply.data, false)
    const known = new Set(newest.records.map(({ sponsor_no }) => sponsor_no))
    const older = records.filter(({ sponsor_no }) => !known.has(sponsor_no))
    info.value = older.length ? { ...newest, records: [...newest.records, ...older], has_more } : newest
  }

  return reactive({
    info,
    loading,
    failure,
    load: () => loadInfo(1),
    refresh,
    loadMore: () => info.value?.has_more && !loading.value && loadInfo(page + 1),
    /** After a sponsorship: its reply may bring the new summary along. */
    renew: (summary: unknown) => (isRecord(summary) ? take(summary) : loadInfo(1)),
  })
}
