import { computed, reactive, shallowRef } from 'vue'
import { formPost } from '@/api/request'
import { serviceDay } from '@/api/time'
import { readBalanceRecord, readRecordTotals, type RecordType } from '@/api/wallet/wallet'
import { showToast } from '@/platform/dialogs'
import { isLogin } from '@/utils/account/session'
import { usePagedList } from '@/utils/list/paged-list'
import { incomeRule } from '@/utils/wallet/income'

/** `month` is empty for all of them. */
export interface Filter {
  month: string
  type: RecordType
}

export const typeOptions = [
  { value: 'all', label: '全部' },
  { value: 'income', label: '收益' },
  { value: 'outcome', label: '消费' },
] as const

const startFilter = (): Filter => ({ month: serviceDay().slice(0, 7), type: 'all' })

/** The entries and totals under a filter. Signs and figures go by the filter that they were loaded for, not by a newer one. */
export function useRecords() {
  const filter = reactive(startFilter())
  const loaded = shallowRef<Filter & ReturnType<typeof readRecordTotals>>()

  async function request(page: number, pagesize: number, signal: AbortSignal) {
    const asked = { ...filter }
    return { ...(await formPost('record_list', { page, pagesize, ...asked }, { signal })), asked }
  }
  const records = usePagedList(request, {
    read: readBalanceRecord,
    limit: 20,
    grow: 'scroll',
    refused: '加载失败',
    network: '网络错误',
    onPage: ({ data, asked }) => (loaded.value = { ...asked, ...readRecordTotals(data) }),
  })

  function loadRecordList(changes: Partial<Filter> = {}) {
    Object.assign(filter, changes)
    if (isLogin()) void records.loadList()
    else showToast({ title: '请先登录' })
  }

  /** The month's total, or today's while no month is chosen. */
  function total(kind: 'income' | 'outcome') {
    const totals = loaded.value
    if (!filter.month) return totals?.[`${kind}_today`]
    return totals?.month === filter.month && [kind, 'all'].includes(totals.type) ? totals[`filter_${kind}`] : undefined
  }

  return {
    filter,
    records,
    total,
    loadRecordList,
    clearFilter: () => loadRecordList(startFilter()),
    isIncome: computed(() => incomeRule(records.list, loaded.value?.type, loaded.value?.filter_outcome)),
  }
}
