/*
 * Fetches one page of shop orders for the given filters, with the keyword trimmed; `ALL_ORDERS` is
 * the search that filters nothing.
 */
import { queryGet } from '@/api/request'
import { needsData } from '@/utils/list/paged-list'

export const ALL_ORDERS = { keyword: '', status: 'all', date_range: 'all', pay_balance_type: 'all' }

export const requestOrders = (search: typeof ALL_ORDERS, page: number, limit: number, signal?: AbortSignal) =>
  queryGet(
    'app_shop_order_list',
    { ...search, keyword: search.keyword.trim(), page, limit },
    { signal, strict: 'unsure' },
  ).then(needsData)
