import { typedFen } from '@/api/money'

/** The number that a text begins with. A word may follow it ("12元"), but no more digits: "1,000" is not 1. */
const leadingNumber = (text: string) => /^\s*([\d.]+)\D*$/.exec(text)?.[1] ?? ''

/** A whole number that somebody typed. */
export const typedCount = (text: string) => /^\d+$/.test(leadingNumber(text)) ? Number(leadingNumber(text)) : undefined

/** Yuan that somebody typed, in fen. */
export const typedAmount = (text: string) => typedFen(leadingNumber(text))
