/*
 * Works out which amounts of storage can be bought, what they cost and how they are written and
 * read. Sizes are in megabytes throughout; gigabytes exist only in the text of the field.
 */
import type { Fen } from '@/api/money'
import type { NetdiskStorageInfo } from '@/api/netdisk/netdisk'

export type SizeUnit = 'MB' | 'GB'
type Terms = Pick<NetdiskStorageInfo, 'buy_unit' | 'buy_price' | 'can_buy' | 'max_buy_times'>

const MOST_PRESETS = 8

/** Only whole units can be bought, so that the price shown is the one charged. */
export const mostToBuy = ({ can_buy, buy_unit }: Terms) => Math.max(0, Math.floor(can_buy / buy_unit)) * buy_unit

/** The nearest amount that can be bought. */
export const buyable = (terms: Terms, mb: number) =>
  Math.min(mostToBuy(terms), Math.max(1, Math.round(mb / terms.buy_unit)) * terms.buy_unit)

/**
 * With a unit of 100 MB at 0.5, 500 MB cost 5 * 0.5 * 100 = 250 fen.
 */
export const costOf = ({ buy_unit, buy_price = 0 }: Terms, mb: number): Fen =>
  Math.round((mb / buy_unit) * buy_price * 100)

/**
 * With 350 MB on offer in units of 100 and at most 5 times, min(8, 5, 3) gives 100, 200 and 300.
 */
export const presetsOf = (terms: Terms) =>
  Array.from(
    { length: Math.min(MOST_PRESETS, terms.max_buy_times, mostToBuy(terms) / terms.buy_unit) },
    (_, place) => (place + 1) * terms.buy_unit,
  )

export const writeAmount = (mb: number, unit: SizeUnit) =>
  unit === 'MB' ? String(mb) : (mb / 1024).toFixed(mb % 1024 ? 2 : 0)

export const typedMb = (text: string, unit: SizeUnit) => (Number.parseFloat(text) || 0) * (unit === 'GB' ? 1024 : 1)
