import type { Operation } from './operations'

/** What a successful sign-in answers. The fields stand at the top level of the reply, not in `data`. */
export interface SignInReply { token: string, uid: number | string, name: string, user: string, email: string, qq: string, avatar: string }

/** What the service may want before it lets somebody in. */
export interface SignInDemand {
  /** Code 2: the kind of verification; 4 and 6 are the captchas that the app can show. */
  type: number
  /** Code -3: why a mailed code is needed; sent back unchanged. */
  reason: string
  /** Code -4: the account can be unfrozen here and now. */
  unlock: boolean
}

/** A row of text that somebody must look at before it shows: pending, rejected, or neither. */
type ReviewState = string

/** The signed-in developer's own account. */
export interface UserInfoRecord {
  uid: number
  /** The pretty number while the account shows one. */
  display_uid?: string | number
  lianghao_number?: string
  is_lianghao?: boolean
  lianghao_config?: { badge_enabled: boolean, avatar_frame_enabled: boolean }
  user: string
  name: string
  display_name?: string
  email?: string
  qq?: string
  qqbot_bind?: { bound?: number }
  avatar?: string
  gxqm?: string
  sex?: number
  birthday?: string
  /** Amounts are yuan as text with two decimals. `rmb_tc` is the part that can be withdrawn. */
  rmb?: string
  rmb_tc?: string
  ai_currency?: string
  ai_currency_name?: string
  /** How many more cards may be made. */
  kami?: number
  /** Member level, 0 to 5. */
  power: number
  power_name?: string
  vipendtime?: string
  addtime?: string
  lasttime?: string
  loginIp?: string
  isqiandao?: boolean | number | string
  qiandao_continue?: number
  qiandao_date?: string
  avatar_frame?: string
  avatar_frame_src?: string
  stats?: { app_count: number, km_count: number, agent_count: number, invite_count: number, invite_money: number | string }
  rename_cards?: number
  name_rmb?: string | number
  display_name_status?: ReviewState
  display_name_reason?: string
  display_name_pending?: string
  display_name_max_len?: number
  display_name_editable?: number
  signature_status?: ReviewState
  signature_reason?: string
  signature_pending?: string
  signature_max_len?: number
  avatar_url?: string
  avatar_status?: ReviewState
  avatar_reason?: string
  avatar_pending?: string
  avatar_editable?: number
  avatar_exts?: string[]
  avatar_max_size?: number
  status: number
  active: number
}

/** A frozen or banned account still has a record, but its sign-in is worth nothing. */
export const isUsableAccount = ({ status, active }: Pick<UserInfoRecord, 'status' | 'active'>) => status !== 0 && active !== 1

interface CaptchaToken { local_captcha_token?: string }

/** Where a shown QR code stands; either field tells. */
export interface QrCodeState {
  status_code?: number
  status?: string
  /** With a confirmation: the sign-in of whoever confirmed. */
  login?: Partial<SignInReply>
}

export interface AccountOperations {
  get_info: Operation<{ uid?: number | string }, UserInfoRecord>

  login: Operation<{ act?: 'login', user: string, pass: string, code?: string } & CaptchaToken, null, SignInReply & Partial<SignInDemand>>
  /** Mails another code for a sign-in from a new device. */
  app_login_sendcode: Operation<{ user: string, pass: string, reason: string }>
  send_email_code: Operation<{ email: string } & CaptchaToken>
  email_login: Operation<{ email: string, code: string, device_id: string, platform: string } & CaptchaToken, null, SignInReply & Partial<SignInDemand>>
  send_unfreeze_code: Operation<{ user: string, email: string }>
  unfreeze_account: Operation<{ user: string, email: string, code: string }>

  /** This phone shows a code and waits for somebody signed in to confirm it. */
  app_qr_create: Operation<{ device_name: string }, { token: string, qr_content?: string, expire_in?: number, poll_interval?: number }>
  app_qr_status: Operation<{ token: string }, QrCodeState>
  /** This phone has read a code that is shown elsewhere; `token` is the code's, `login_token` the developer's. */
  app_qr_scan: Operation<{ token: string, login_token: string }, { scene?: string }>
  app_qr_confirm: Operation<{ token: string, login_token: string }>
  app_qr_unscan: Operation<{ token: string, login_token: string }>

  app_quick_login_config: Operation<object, { qq_enabled?: number | string }>
  app_quick_login_qq_openid: Operation<{ openid: string, access_token: string }, null, SignInReply & Partial<SignInDemand>>
}
