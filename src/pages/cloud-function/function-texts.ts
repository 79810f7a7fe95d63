import { isRecord } from '@/api/read'

/** The beginning of a function's code, on one line. */
export function summary(code: string) {
  const line = code.replace(/\s+/g, ' ')
  return line.length > 140 ? `${line.slice(0, 140)}…` : line.trim() ? line : '（空代码）'
}

/** The object that a function gets for what was typed; nothing when that is no JSON. */
export function readInput(text: string): object | undefined {
  try {
    const value: unknown = JSON.parse(text.trim() || '{}')
    return isRecord(value) ? value : { value }
  } catch {
    return undefined
  }
}

export function describeResult(value: unknown) {
  if (value === undefined || value === null) return '函数返回了空值'
  return typeof value === 'object' ? JSON.stringify(value, null, 2) : String(value)
}
