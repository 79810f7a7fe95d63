/*
 * Appraises numbers by their digits and keeps the book of those on offer with whoever holds them.
 * The price, type and grade are worked out from the number itself whenever asked and are not
 * stored. An entry without a holder is free; a holder whose time has run out stays in the entry,
 * so readers must compare until with the clock, as wornNumber does.
 */
import type { Fen } from '../../src/api/money'
import type { NUMBER_TYPES } from '../../src/api/wallet/pretty-numbers'
import { DAY_MS } from '../../src/api/time'
import { store, type Account, type World } from '../world'

/**
 * recycle_rate is the percentage kept back when a number is returned.
 */
export const SETTINGS = { custom_open: 1, expire_days: 365, max_own: 5, recycle_rate: 30 }

/**
 * After slice(1) the index points at the preceding digit, so 135 gives the steps 2 and 2.
 */
const stepsBy = (number: string, fits: (step: number) => boolean) =>
  [...number].slice(1).every((digit, index) => fits(Number(digit) - Number(number[index])))

/** The first pattern that fits names a number's type, and the price in yuan of six digits. */
const PATTERNS: [
  type: (typeof NUMBER_TYPES)[number],
  fits: (number: string) => boolean,
  yuan: number,
  words: string,
][] = [
  ['豹子号', number => /^(\d)\1+$/.test(number), 888, '清一色，过目不忘'],
  ['顺子号', number => stepsBy(number, step => step === 1) || stepsBy(number, step => step === -1), 368, '一路顺到底'],
  ['情侣号', number => /520|521|1314/.test(number), 199, '把心意写进号码里'],
  ['生日号', number => /^(19|20)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])$/.test(number), 198, '纪念特别的那一天'],
  ['对称号', number => number === [...number].toReversed().join(''), 128, '正着倒着都是你'],
  ['连号', number => /(\d)\1\1/.test(number), 88, '好记，也好念'],
  ['递增号', number => stepsBy(number, step => step > 0), 58, '步步高升'],
  ['递减号', number => stepsBy(number, step => step < 0), 48, '倒数之后，好事发生'],
  ['奇数号', number => /^[13579]+$/.test(number), 28, '不走寻常路'],
  ['偶数号', number => /^[02468]+$/.test(number), 28, '好事成双'],
]

export function appraise(number: string) {
  const [type, , yuan, description] =
    PATTERNS.find(([, fits]) => fits(number)) ?? (['普通靓号', undefined, 18, ''] as const)
  // Each digit fewer than six multiplies by 1.5, each one more divides: 20080808 is a birthday at
  // 198 yuan, two digits longer, so 198 / 2.25 = 88 yuan, or 8800 fen. Rounding comes first, so
  // prices are whole yuan.
  const price: Fen = Math.round(yuan * 1.5 ** (6 - number.length)) * 100
  const grade = price >= 50_000 ? '传说' : price >= 15_000 ? '史诗' : price >= 5000 ? '稀有' : ''
  return { type, price, grade, description }
}

/**
 * An id is the entry's place in the book plus one; purchases by id rely on it.
 */
export interface NumberEntry {
  id: number
  number: string
  recommend: boolean
  holder?: { uid: number; since: number; until: number; worn: boolean }
}

const HOT = '888888 5201314 123456 168861'.split(' ')
const OTHERS = (
  '20001001 700088 66666 135689 131420 987654 286420 952759 975310 779977 999999 19980808 521521 345678 100861 ' +
  '202688 860068 124578 9777777 864210 193751 20080808 600066 7654321 102938 246802 5555555 319913'
).split(' ')

export const numberBook = store(({ accounts: [developer] }): NumberEntry[] => {
  const held = (uid: number, daysAgo: number) => {
    const since = Date.now() - daysAgo * DAY_MS
    return { uid, since, until: since + SETTINGS.expire_days * DAY_MS, worn: false }
  }
  // The last one began 378.6 days ago and so has already run out.
  const holders = new Map([
    ['66666', held(20418, 90)],
    ['860068', held(developer?.uid ?? 0, 42.3)],
    ['521521', held(developer?.uid ?? 0, 378.6)],
  ])
  return [...HOT, ...OTHERS].map((number, index) => ({
    id: index + 1,
    number,
    recommend: HOT.includes(number),
    holder: holders.get(number),
  }))
})

/** The number that stands for his uid, while it is still his. */
export const wornNumber = (world: World, { uid }: Pick<Account, 'uid'>) =>
  numberBook(world).find(({ holder }) => holder?.uid === uid && holder.worn && holder.until > Date.now())?.number ?? ''
