import { timeOptions, type CardKeyTimeUnit } from '@/api/card-keys'

export const scopeOptions = [{ label: '仅选中卡密', value: false }, { label: '当前应用全部卡密', value: true }]

/** Keys are made in these units; none stands for all of them. */
export const subtypeOptions: { label: string, value: CardKeyTimeUnit | undefined }[] =
  [{ label: '全部', value: undefined }, ...timeOptions.filter(({ value }) => value !== 'longuse')]
