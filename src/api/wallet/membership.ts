import type { Operation } from '../operations'
import { recordReader } from '../read'

/** The part of the account that the member centre shows and caches. An empty `rmb` means unknown. */
export const readMembership = recordReader({
  uid: 0,
  user: '',
  rmb: '',
  power: 0,
  power_name: '普通用户',
  vipendtime: '',
})
export type Membership = ReturnType<typeof readMembership>

export interface MembershipOperations {
  /** `need` is the price of one month. */
  upcheck_money: Operation<{ power: number }, null, { need: string }>
  upcheck_date: Operation<{ power: number }, null, { date: string }>
  uppower: Operation<{ power: number; month: number }>
}
