import { DRAW_STATUS, type DrawRecord } from '@/api/rewards/activities'

export const isMiss = ({ status, gift_type }: DrawRecord) => status === DRAW_STATUS.missed || gift_type === 'empty'

/** Merges the misses of one request, which share their time and cost, into one row. */
export function mergeMissRecords(records: DrawRecord[], activityId: string) {
  const seen = new Set<string>()
  return records.filter(({ status, activity_id, addtime, consume_asset, consume_amount }) => {
    if (status !== DRAW_STATUS.missed) return true
    const key = [activity_id || activityId, addtime, consume_asset, consume_amount].join('|')
    return !seen.has(key) && seen.add(key)
  })
}

export function stateOf(record: DrawRecord) {
  if (!isMiss(record) && record.status === DRAW_STATUS.waiting) return { tone: 'warning', text: '待兑换' } as const
  if (!isMiss(record) && record.status === DRAW_STATUS.issued) return { tone: 'success', text: '已发放' } as const
  return { tone: 'neutral', text: '未中奖' } as const
}
