import { readFen, type BalanceType } from '../money'
import type { Operation } from '../operations'
import { listReader, readFields, readFlag, readList, readText, recordReader } from '../read'

/** The total comes from the service; we don't add it up. */
export const readWalletBalance = recordReader({
  rmb: readFen,
  rmb_tc: readFen,
  available_balance: readFen,
  has_snapshot: readFlag,
})
export type WalletBalance = ReturnType<typeof readWalletBalance>

/** `point` may come with or without its sign: `incomeRule` tells income from spending. */
export const readBalanceRecord = recordReader({ id: 0, action: '', point: readFen, bz: '', addtime: '' })
export type BalanceRecord = ReturnType<typeof readBalanceRecord>

export const readRecordTotals = recordReader({
  income_today: readFen,
  outcome_today: readFen,
  filter_income: readFen,
  filter_outcome: readFen,
})
export type RecordType = 'all' | 'income' | 'outcome'

/** Some switches are on only as the number 1, not as "1". */
export const isOne = (value: unknown) => value === 1

/** The balances that a page offers to pay from. */
export const readBalanceOptions = (options: unknown) =>
  readList(options, (option): { value: BalanceType; label: string } | undefined => {
    const { value, text } = readFields(option)
    return value === 'rmb' || value === 'rmb_tc' ? { value, label: readText(text, value) } : undefined
  })

/** "alipay", "wxpay", "qqpay", or one that the service has added since. */
export type PayChannel = string

export const readRechargeConfig = recordReader({
  current_balance: readFen,
  min_amount: '',
  max_amount: '',
  enabled_methods: listReader<PayChannel>(code => readText(code) || undefined),
  rebate_enabled: isOne,
  rebate_rules: listReader(recordReader({ threshold: '', bonus: '' })),
  recharge_card_enabled: isOne,
})

/** Any `status` but "paid" counts as unpaid. */
export const readPaymentOrder = recordReader({
  trade_no: '',
  pay_url: '',
  pay_type: '',
  amount: '--',
  status: 'pending',
  status_text: '等待支付',
})
export type PaymentOrder = ReturnType<typeof readPaymentOrder>

/** As sent: yuan with two decimals. */
export interface SentBalances {
  rmb: string
  rmb_tc: string
}

export interface WalletOperations {
  app_wallet_balance: Operation<object, SentBalances & { available_balance: string }>
  app_wallet_balance_history: Operation<
    { at_time: string },
    SentBalances & { available_balance: string; has_snapshot: number }
  >
  /** Newest first; a page that isn't full is the last. `month` is "2026-02", or empty for all. */
  record_list: Operation<
    { page: number; pagesize: number; month: string; type: RecordType },
    {
      list: (Omit<BalanceRecord, 'point'> & { point: string })[]
    } & Record<keyof ReturnType<typeof readRecordTotals>, string>
  >
  app_recharge_config: Operation<object, Record<keyof ReturnType<typeof readRechargeConfig>, unknown>>
  app_recharge_create: Operation<{ amount: string; pay_type: PayChannel }, PaymentOrder>
  app_recharge_status: Operation<{ trade_no: string }, PaymentOrder & { current_balance: string }>
  app_recharge_card: Operation<{ card_code: string }, { current_balance: string }>
}
