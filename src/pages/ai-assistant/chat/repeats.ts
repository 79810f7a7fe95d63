import { readFields, readText } from '@/api/read'
import { confirm } from '@/platform/dialogs'
import { storage } from '@/platform/storage'

/** Why a question is risky to send again: its reply never came, or the service ran an operation for it. */
const WARNINGS = {
  unanswered: '上一次提问没有收到回答，其中的操作可能已经生效。请先核对，再次发送可能会重复执行。',
  executed: '上一次回答已经执行过操作。请先核对，再次发送可能会重复执行。',
}
export type RepeatRisk = keyof typeof WARNINGS

declare module '@/platform/storage' {
  /** By the question's id, oldest first. Kept out of the snapshot, whose fields the service defines. */
  interface StoredValues {
    norv_ai_repeat_risks: Record<string, unknown>
  }
}

const KEPT_RISKS = 500

const readRisks = () => readFields(storage.get('norv_ai_repeat_risks'))

export function repeatRiskOf(questionId: string) {
  const risk = readText(readRisks()[questionId])
  return risk === 'unanswered' || risk === 'executed' ? risk : undefined
}

export function setRepeatRisk(questionId: string, risk: RepeatRisk | undefined) {
  const risks = Object.entries(readRisks()).filter(([id]) => id !== questionId)
  if (risk) risks.push([questionId, risk])
  storage.set('norv_ai_repeat_risks', Object.fromEntries(risks.slice(-KEPT_RISKS)))
}

export const confirmRepeat = (risk: RepeatRisk) =>
  confirm(WARNINGS[risk], { title: '可能已经生效', confirmText: '仍要发送', cancelText: '先去核对' })
