import { readFen, type Fen } from '@/api/money'

/** Filters an amount field's input to digits, one point and two decimals. */
export function cleanAmount(text: string) {
  // Chinese keyboards type a full-width point; dropping it would turn 1.5 into 15.
  const [yuan = '', ...decimals] = text
    .replace(/[。．]/g, '.')
    .replace(/[^\d.]/g, '')
    .split('.')
  return decimals.length ? `${yuan}.${decimals.join('').slice(0, 2)}` : yuan
}

/** A valid amount in fen: above zero, and not written like "01", ".5" or "5.". */
export const wellFormedFen = (text: string): Fen | undefined =>
  (/^(0|[1-9]\d*)(\.\d{1,2})?$/.test(text) && readFen(text)) || undefined

/** In yuan, as the service sends them. A missing limit doesn't apply. */
export interface AmountLimits {
  min_amount: string
  max_amount: string
}

/** The validation message for an amount; empty if it is valid. */
export function validAmount(text: string, { min_amount, max_amount }: AmountLimits, deed: '充值' | '赞助') {
  const amount = wellFormedFen(text)
  if (!amount) return `请输入正确的${deed}金额`
  if (amount < (readFen(min_amount) ?? 0)) return `最低${deed} ${min_amount} 元`
  return amount > (readFen(max_amount) ?? Infinity) ? `最高${deed} ${max_amount} 元` : ''
}

export const isPresetAllowed = (preset: string, limits: AmountLimits | undefined) =>
  limits !== undefined && !validAmount(preset, limits, '充值')
