import type { AppChoice } from './apps'
import type { Operation } from '../operations'
import { readText, recordReader } from '../read'

/** A user of one of the developer's applications. Switches are "y" and "n". */
export const readEndUser = recordReader({
  uid: 0,
  appid: 0,
  app_name: '',
  /** The nickname. */
  name: '',
  /** The sign-in name. */
  user: '',
  qq: '',
  pic: '',
  /** Points. */
  fen: 0,
  /** Yuan. */
  rmb: '0.00',
  /** Anything but "y" is banned. */
  status: 'n',
  online: false,
  /** When the VIP time ends, in Unix seconds; 0 when it isn't set. */
  vip: 0,
  vip_text: '',
  /** When the account expires, likewise. Despite its name it is not about bans. */
  ban: 0,
  ban_text: '',
  fen_check: 'n',
  vip_check: 'n',
  reg_time: '',
  ban_notice: '',
  /** Settings of the application: points deducted per sign-in, and the minimum seconds between deductions. */
  login_fen_deduct: 0,
  login_fen_deduct_interval: 0,
})
export type EndUserRecord = ReturnType<typeof readEndUser>

/** Which checks the service offers for single users. */
export const readCheckSupport = recordReader({ fen_check_supported: false, vip_check_supported: false })
export type CheckSupport = ReturnType<typeof readCheckSupport>

const seconds = (value: unknown) => readText(value || '', '0')

/** A new user's VIP time and account time, and the message shown when the account has expired. */
export const readUserConfig = recordReader({ zsvip: seconds, zsban: seconds, ban_notice: '' })
export type UserConfig = ReturnType<typeof readUserConfig>

export type UserCheck = 'fen_check' | 'vip_check'
export type UserFigure = 'fen' | 'rmb'
type SharedAction = 'activate' | 'deactivate' | 'delete' | `${UserFigure}_${'add' | 'sub'}`
export type UserAction = SharedAction | UserCheck | 'reset_password'
export type UserBatchAction = SharedAction | `${'vip' | 'ban'}_${'extend' | 'reduce'}`
export type UserTimeUnit = 'hour' | 'day' | 'week' | 'month' | 'year'

export interface UserActionFields {
  uid: number
  appid: number
  action: UserAction
  value?: string
  amount?: string
  pwd?: string
}

export interface UserBatchFields {
  appid: number
  action: UserBatchAction
  /** A JSON array. */
  uids: string
  amount?: string
  time_value?: string
  time_unit?: UserTimeUnit
}

type Texts<Name extends string> = Record<Name, string>
type AlwaysSaved = Texts<
  | 'name'
  | 'user'
  | 'pwd'
  | 'qq'
  | 'pic'
  | 'fen'
  | 'rmb'
  | 'status'
  | 'vipDate'
  | 'vipTime'
  | 'banDate'
  | 'banTime'
  | 'ban_notice'
>
type SavedByEdits = Texts<
  'fen_check' | 'login_fen_deduct' | 'login_fen_deduct_interval_unit' | 'login_fen_deduct_interval_value'
> & { vip: number; ban: number; login_fen_deduct_interval: number }
export type UserSaveFields = { appid: number; uid: number } & AlwaysSaved & Partial<SavedByEdits>

export interface EndUserOperations {
  app_user_apps: Operation<object, { list: AppChoice[] } & CheckSupport>
  /** `appid` 0 stands for all applications. */
  appuser_list: Operation<
    { appid: number; page: number; pagesize: number; keyword: string },
    { list: EndUserRecord[]; total: number } & CheckSupport
  >
  /** `amount` is a change, not a new total. */
  appuser_action: Operation<UserActionFields>
  /** Takes the whole record; `uid` 0 adds a user. */
  appuser_save: Operation<UserSaveFields>
  appuser_batch: Operation<UserBatchFields>
  app_user_config_get: Operation<{ appid: number }, UserConfig>
  app_user_config_save: Operation<{ appid: number } & UserConfig>
}
