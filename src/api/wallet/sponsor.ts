import { readFen, type BalanceType } from '../money'
import type { Operation } from '../operations'
import { listReader, readFlag, readOptionalNumber, readText, recordReader } from '../read'
import { readBalanceOptions, type PayChannel, type PaymentOrder, type SentBalances } from './wallet'

/** A row of any ranking; each ranking fills only its own figures. */
export const readRankEntry = recordReader({
  uid: 0,
  rank: 0,
  avatar: '',
  display_name: '',
  username: '',
  total_amount: readFen,
  sponsor_count: 0,
  total_balance: readFen,
  rmb: readFen,
  rmb_tc: readFen,
  max_continue: 0,
  signin_count: 0,
  reward_total: readFen,
})
export type RankEntry = ReturnType<typeof readRankEntry>

export const readSponsorRecord = recordReader({ sponsor_no: '', amount: readFen, addtime: '', remark: '' })
export type SponsorRecord = ReturnType<typeof readSponsorRecord>

export const readSponsorInfo = recordReader({
  my_total: readFen,
  my_count: readOptionalNumber,
  my_rank: 0,
  min_amount: '0.01',
  max_amount: '9999999999.00',
  enabled_methods: listReader<PayChannel>(code => readText(code) || undefined),
  sponsor_balance_open: readFlag,
  balance_options: readBalanceOptions,
  rmb: readFen,
  rmb_tc: readFen,
  ranking: listReader(readRankEntry),
  records: listReader(readSponsorRecord),
  has_more: false,
})
export type SponsorInfo = ReturnType<typeof readSponsorInfo>

type SentSponsorInfo = Record<keyof SponsorInfo, unknown> & SentBalances

export type PayMethod = 'online' | 'balance'

export interface SponsorOperations {
  /** `page` and `limit` concern the records. */
  app_sponsor_info: Operation<{ page: number; limit: number }, SentSponsorInfo>
  /** Paying online creates an order; paying from a balance completes at once. */
  app_sponsor_submit: Operation<
    { amount: string; remark: string; pay_method: PayMethod; pay_type?: PayChannel; balance_type?: BalanceType },
    Partial<PaymentOrder> & { summary?: SentSponsorInfo }
  >
  app_sponsor_status: Operation<{ trade_no: string }, PaymentOrder & { summary?: SentSponsorInfo }>
}
