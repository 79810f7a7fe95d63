import type { Operation } from '../operations'
import { recordReader } from '../read'

/** What the member centre shows of the account's record, and keeps on the phone. An empty `rmb` isn't known. */
export const readMembership = recordReader({ uid: 0, user: '', rmb: '', power: 0, power_name: '普通用户', vipendtime: '' })
export type Membership = ReturnType<typeof readMembership>

export interface MembershipOperations {
  /** `need` is the price of one month. */
  upcheck_money: Operation<{ power: number }, null, { need: string }>
  upcheck_date: Operation<{ power: number }, null, { date: string }>
  uppower: Operation<{ power: number, month: number }>
}
