import type { BinSearch } from '@/api/keys/key-tools'
import { readOptionalNumber } from '@/api/read'
import { showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'

export const BIN_MATCHING = [
  { label: '模糊', value: 1 },
  { label: '精确', value: 0 },
]

/** The smallest request that returns the bin's unfiltered total. */
export const WHOLE_BIN: BinSearch = { page: 1, limit: 1, keyword: '', search_type: 0, search_method: 1 }

/**
 * How many items emptying the bin will delete, regardless of filters. Returns 0, after a toast, when the bin is empty
 * or the request fails.
 */
export async function countBin(request: Parameters<typeof attempt<'app_recycle_list' | 'kami_recycle_list'>>[0]) {
  const reply = await attempt(request, { loading: '加载中...', refused: '获取失败' })
  const total = readOptionalNumber(reply?.total) ?? 0
  if (reply && !total) showToast({ title: '回收站已为空' })
  return total
}
