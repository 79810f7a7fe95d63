/*
 * Words what the action cards show and checks and writes out the answers of an input card.
 * inputProblem and inputMessage read values through the same trimming helper, so what was checked
 * is what gets sent.
 */
import { readServiceTime } from '@/api/time'
import { shorten } from '../store/records'
import type { InputField, InputRequest } from './check'

export function formatActionValue(value: unknown, isOld: boolean) {
  // Tested first, so 0 and false aren't taken for empty; an old value and a new one are worded
  // differently.
  if (value === undefined || value === null || value === '') return isOld ? '未设置' : '空'
  // Only the texts '1' and '0' read as switches; the number 1 is shown as it is.
  if (value === true || value === '1') return '开启'
  if (value === false || value === '0') return '关闭'
  return shorten(typeof value === 'object' ? JSON.stringify(value) : String(value), 80)
}

export function formatActionExpiry(expiry: string, now = Date.now()) {
  // Rounded up, so 61 seconds left show as 2 minutes and 1 second as 1. An unreadable expiry
  // counts as 0 and shows as expired.
  const minutes = Math.ceil(((readServiceTime(expiry) ?? 0) - now) / 60_000)
  return minutes > 0 ? `${minutes} 分钟内有效` : '操作已过期'
}

export type InputValues = Map<string, string>

const valueOf = (values: InputValues, { key }: InputField) => values.get(key)?.trim() ?? ''

/** The first field's validation error, if any. */
export function inputProblem({ fields }: InputRequest, values: InputValues) {
  for (const field of fields) {
    const { label, type, required, options } = field
    const value = valueOf(values, field)
    if (!value && required) return `请填写「${label}」`
    // Options are trimmed like the value, or an option with a blank at its end could never match.
    if (value && type === 'select' && !options.some(option => option.trim() === value))
      return `请选择有效的「${label}」`
    // The limits are inclusive and apply to the trimmed text. An empty optional field passes all
    // three tests.
    if (value.length > (type === 'textarea' ? 1000 : 200)) return `「${label}」内容过长`
  }
}

/** The message sent for a filled-in input card. */
export const inputMessage = ({ title, description, fields }: InputRequest, values: InputValues) =>
  [
    '【继续完成上一项任务】',
    '你刚才通过输入卡为以下任务收集信息，请使用这些信息继续完成原任务，不要改为询问其他无关记录。',
    `任务：${title || '待完成操作'}`,
    ...(description ? [`任务说明：${description}`] : []),
    '已填写的信息：',
    ...fields.map(field => `${field.label}（${field.key}）：${valueOf(values, field) || '（未填写）'}`),
    '请直接基于以上信息继续执行或给出原任务结果；仅在仍缺少完成原任务的必要信息时再提问。',
  ].join('\n')
