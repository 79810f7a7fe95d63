/*
 * Keeps the order and the look of the function cards in storage and repairs what it reads back.
 * Keys outside `FUNCTION_KEYS` are dropped, and a size or shape that no option offers gives way to
 * a default. Loading the order can also write: an order without the migration flag is converted
 * and saved at once. Styles are returned for every key, also for cards that aren't in the order.
 */
import { readFields, readList, readText } from '@/api/read'
import { storage } from '@/platform/storage'

/** The personal centre's function cards: which are shown, in which order, and in which style. */
export const FUNCTION_KEYS = [
  'wallet',
  'sponsor',
  'recharge',
  'kami',
  'app',
  'app-recycle',
  'record',
  'admin-gifts',
  'transfer',
  'qq-bind',
  'rename',
  'invite',
  'shop',
  'lianghao-mall',
  'lianghao-manage',
  'activity',
  'workorder',
  'signin',
  'farm',
  'netdisk',
  'notification',
  'agent',
  'visualization',
  'setting',
  'logout',
] as const
export type FunctionKey = (typeof FUNCTION_KEYS)[number]

export const functionSizeOptions = [
  { value: 'standard', label: '标准', desc: '单列 · 普通高度' },
  { value: 'wide', label: '横向', desc: '双列 · 普通高度' },
  { value: 'compact', label: '紧凑', desc: '单列 · 较矮' },
  { value: 'tall', label: '高卡', desc: '单列 · 较高' },
] as const
export const functionShapeOptions = [
  { value: 'rounded', label: '圆角卡' },
  { value: 'pill', label: '胶囊卡' },
  { value: 'soft-square', label: '方圆卡' },
] as const

export interface MineFunctionStyle {
  cardSize: (typeof functionSizeOptions)[number]['value']
  cardShape: (typeof functionShapeOptions)[number]['value']
}
export type MineFunctionStyles = Record<FunctionKey, MineFunctionStyle>

declare module '@/platform/storage' {
  interface StoredValues {
    mine_function_keys: readonly string[]
    mine_function_styles: MineFunctionStyles
    /** The stored order is already migrated: a missing card was removed on purpose. */
    mine_function_keys_current: boolean
  }
}

const BUILT_IN_ORDER: FunctionKey[] = [
  'wallet',
  'invite',
  'sponsor',
  'admin-gifts',
  'transfer',
  'setting',
  'recharge',
  'record',
]
/**
 * Compared with the stored keys joined by commas, so both the keys and their order must match
 * exactly.
 */
const RETIRED_ORDERS = ['recharge,kami,app,record', 'recharge,kami,app,record,admin-gifts']
/**
 * Cards that aren't named here start as 'standard'.
 */
const BUILT_IN_SIZES: Partial<Record<FunctionKey, MineFunctionStyle['cardSize']>> = {
  recharge: 'tall',
  record: 'tall',
  invite: 'wide',
  setting: 'wide',
}

/**
 * Removes duplicates, keeping the first position, and drops unknown keys, since `flatMap` flattens
 * the empty array away: ['app', 'x', 'app'] gives ['app'].
 */
const known = (keys: string[]) => [...new Set(keys)].flatMap(key => FUNCTION_KEYS.find(other => other === key) ?? [])

/**
 * The flag goes with the order, or the next load would migrate it and put back an 'admin-gifts'
 * card that was removed.
 */
export function saveFunctionKeys(keys: readonly FunctionKey[]) {
  storage.set('mine_function_keys', keys)
  storage.set('mine_function_keys_current', true)
}

/** Migrates an order stored by an older version, once. */
export function loadFunctionKeys(): FunctionKey[] {
  const stored = readList(storage.get('mine_function_keys'), readText)
  if (stored.length && !storage.get('mine_function_keys_current')) {
    const neverTouched = RETIRED_ORDERS.includes(stored.join()) && !storage.get('mine_function_styles')
    // A touched order keeps its cards and gains 'admin-gifts' at the end; if it already has that
    // card, `known` drops the second one.
    const keys = neverTouched ? BUILT_IN_ORDER : known([...stored, 'admin-gifts'])
    saveFunctionKeys(keys)
    // A copy, because `keys` can be `BUILT_IN_ORDER` itself, which a caller could otherwise
    // change.
    return [...keys]
  }
  const keys = known(stored)
  return keys.length ? keys : [...BUILT_IN_ORDER]
}

/**
 * Size and shape fall back separately, so one invalid value doesn't discard the other.
 */
function readStyle(value: unknown, fallback: MineFunctionStyle): MineFunctionStyle {
  const { cardSize, cardShape } = readFields(value)
  return {
    cardSize: functionSizeOptions.find(size => size.value === cardSize)?.value ?? fallback.cardSize,
    cardShape: functionShapeOptions.find(shape => shape.value === cardShape)?.value ?? fallback.cardShape,
  }
}

export function loadFunctionStyles() {
  const stored = readFields(storage.get('mine_function_styles'))
  return Object.fromEntries(
    FUNCTION_KEYS.map(key => [
      key,
      readStyle(stored[key], { cardSize: BUILT_IN_SIZES[key] ?? 'standard', cardShape: 'rounded' }),
    ]),
  ) as MineFunctionStyles
}

/** Changes one card's size or shape and returns all styles. Invalid values are ignored. */
export function saveFunctionStyle(key: FunctionKey, change: { cardSize?: string; cardShape?: string }) {
  const styles = loadFunctionStyles()
  // The current style is the fallback: a change of { cardSize: 'tall' } keeps the card's shape.
  styles[key] = readStyle(change, styles[key])
  storage.set('mine_function_styles', styles)
  return styles
}
