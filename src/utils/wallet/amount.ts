import { readFen, type Fen } from '@/api/money'

/** What an amount field keeps of what was typed: digits, the first point, two decimals. */
export function cleanAmount(text: string) {
  // A Chinese keyboard has a point of its own; dropping it would make 1.5 into 15.
  const [yuan = '', ...decimals] = text.replace(/[。．]/g, '.').replace(/[^\d.]/g, '').split('.')
  return decimals.length ? `${yuan}.${decimals.join('').slice(0, 2)}` : yuan
}

/** An amount that can be sent: more than nothing, and not 01, .5 or 5. */
export const wellFormedFen = (text: string): Fen | undefined => (/^(0|[1-9]\d*)(\.\d{1,2})?$/.test(text) && readFen(text)) || undefined

/** Yuan, as the service writes them. One that it left out limits nothing. */
export interface AmountLimits { min_amount: string, max_amount: string }

/** What is wrong with an amount, or nothing. */
export function validAmount(text: string, { min_amount, max_amount }: AmountLimits, deed: '充值' | '赞助') {
  const amount = wellFormedFen(text)
  if (!amount) return `请输入正确的${deed}金额`
  if (amount < (readFen(min_amount) ?? 0)) return `最低${deed} ${min_amount} 元`
  return amount > (readFen(max_amount) ?? Infinity) ? `最高${deed} ${max_amount} 元` : ''
}

export const isPresetAllowed = (preset: string, limits: AmountLimits | undefined) => limits !== undefined && !validAmount(preset, limits, '充值')
