import { typedFen } from '@/api/money'

/** The number at the start of a text. A unit may follow ("12元"), but no more digits: "1,000" must not read as 1. */
const leadingNumber = (text: string) => /^\s*([\d.]+)\D*$/.exec(text)?.[1] ?? ''

/** Parses a typed whole number. */
export const typedCount = (text: string) =>
  /^\d+$/.test(leadingNumber(text)) ? Number(leadingNumber(text)) : undefined

/** Parses typed yuan into fen. */
export const typedAmount = (text: string) => typedFen(leadingNumber(text))
