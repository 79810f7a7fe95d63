import { timeOptions, type CardKeyTimeUnit } from '@/api/keys/card-keys'

/** 1 addresses every key of the application filter, chosen or not. */
export const scopeOptions = [
  { label: '仅选中卡密', value: 0 },
  { label: '当前应用全部卡密', value: 1 },
] as const

/** The units that keys are made in; undefined means all of them. */
export const subtypeOptions: { label: string; value: CardKeyTimeUnit | undefined }[] = [
  { label: '全部', value: undefined },
  ...timeOptions.filter(({ value }) => value !== 'longuse'),
]
