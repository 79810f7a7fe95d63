/*
 * Looks up a notice's label and tone by its numeric type; both lists share one order.
 */
import type { Tone } from '@/components/ui/status-badge.vue'

const LABELS = ['系统公告', '通知', '活动', 'VIP通知', '代理通知', '续费通知']
const TONES: Tone[] = ['accent', 'neutral', 'success', 'warning', 'neutral', 'danger']

export const typeLabel = (type: number) => LABELS[type] ?? '通知'
export const typeTone = (type: number) => TONES[type] ?? 'neutral'
