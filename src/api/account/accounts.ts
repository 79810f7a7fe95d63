import { readFen, writeYuan } from '../money'
import type { Operation } from '../operations'
import { isRecord, listReader, readFlag, readId, readNumber, readText, recordReader } from '../read'

/** A successful sign-in's fields. They are at the top level of the reply, not in `data`. */
const readSignInFields = recordReader({ token: '', uid: readId, name: '', user: '', email: '', qq: '', avatar: '' })
export type SignInReply = ReturnType<typeof readSignInFields>

/** Undefined for a refusal, or a reply without a token. */
export function readSignIn(reply: { code: number }) {
  const signIn = readSignInFields(reply)
  return reply.code === 0 && signIn.token ? signIn : undefined
}

/** What the service may demand before it allows a sign-in. */
export interface SignInDemand {
  /** Code 2: the kind of verification; 4 and 6 are the captchas that the app can show. */
  type: number
  /** Code -3: why a mailed code is needed; sent back unchanged. */
  reason: string
  /** Code -4: the account can be unfrozen from the app. */
  unlock: boolean
}

/** In the account record the number 0 also means empty. */
const textOr = (fallback: string) => (value: unknown) => readText(value || '', fallback)
const text = textOr('')
const limitOr = (fallback: number) => (value: unknown) => Math.max(0, readNumber(value)) || fallback

/** Yuan as text; a text is kept as sent. */
function amount(value: unknown) {
  const fen = readFen(value)
  return fen !== undefined && typeof value === 'string' ? value : writeYuan(fen ?? 0)
}

export const readAccountStats = recordReader({
  app_count: 0,
  km_count: 0,
  agent_count: 0,
  invite_count: 0,
  invite_money: amount,
})
export const readLianghaoConfig = recordReader({ badge_enabled: false, avatar_frame_enabled: false })

const USER_INFO = {
  uid: 0,
  /** The pretty number while the account shows one. */
  display_uid: (value: unknown) => readId(value) || '',
  lianghao_number: text,
  user: text,
  name: text,
  email: text,
  qq: text,
  qqbot_bind: (value: unknown): { bound?: number } =>
    isRecord(value) ? { ...value, bound: Number(readFlag(value.bound)) } : {},
  gxqm: text,
  avatar: text,
  /** `rmb_tc` is the part that can be withdrawn. */
  rmb: amount,
  rmb_tc: amount,
  ai_currency: amount,
  ai_currency_name: textOr('AI币'),
  /** How many more cards may be made. */
  kami: 0,
  /** Member level, 0 to 5. */
  power: 0,
  power_name: textOr('普通用户'),
  addtime: text,
  vipendtime: text,
  lasttime: text,
  loginIp: text,
  isqiandao: (value: unknown) => value !== 'y' && readFlag(value),
  qiandao_continue: 0,
  qiandao_date: text,
}

/** The part of the record that pages show and the phone caches. */
export const readShownUserInfo = recordReader(USER_INFO)
export type UserInfo = ReturnType<typeof readShownUserInfo>

const readWholeRecord = recordReader({
  ...USER_INFO,
  is_lianghao: false,
  lianghao_config: value => (isRecord(value) ? readLianghaoConfig(value) : undefined),
  display_name: text,
  /** 0 not given, 1 male, 2 female. */
  sex: 0,
  birthday: text,
  avatar_frame: text,
  avatar_frame_src: text,
  stats: value => (isRecord(value) ? readAccountStats(value) : undefined),
  rename_cards: 0,
  /** The price of a rename card. */
  name_rmb: amount,
  // A new name, signature or avatar is reviewed before it shows: its status is "pending", "rejected" or neither.
  display_name_status: text,
  display_name_reason: text,
  display_name_pending: text,
  display_name_max_len: limitOr(20),
  display_name_editable: 1,
  signature_status: text,
  signature_reason: text,
  signature_pending: text,
  signature_max_len: limitOr(200),
  avatar_url: text,
  avatar_status: text,
  avatar_reason: text,
  avatar_pending: text,
  avatar_editable: 1,
  avatar_exts: listReader(value => text(value) || undefined),
  /** In KB. */
  avatar_max_size: limitOr(2048),
  status: 1,
  active: 0,
})

/** The signed-in developer's account. `name` has no fallback: the profile editor must see when it is empty. */
export function readUserInfo(value: unknown) {
  const record = readWholeRecord(value)
  return { ...record, display_uid: record.display_uid || record.uid || '' }
}
export type UserInfoRecord = ReturnType<typeof readUserInfo>

/** A frozen or banned account still has a record, but counts as signed out. */
export const isUsableAccount = ({ status, active }: Pick<UserInfoRecord, 'status' | 'active'>) =>
  status !== 0 && active !== 1

interface CaptchaToken {
  local_captcha_token?: string
}

/** A QR code's state; the service sends it in either field. */
export interface QrCodeState {
  status_code?: number
  status?: string
  /** Once confirmed: the sign-in of the user who confirmed. */
  login?: Partial<SignInReply>
}

export interface AccountOperations {
  get_info: Operation<{ uid?: number | string }, Partial<UserInfoRecord>>

  login: Operation<
    { act?: 'login'; user: string; pass: string; code?: string } & CaptchaToken,
    null,
    SignInReply & Partial<SignInDemand>
  >
  /** Mails another code for a sign-in from a new device. */
  app_login_sendcode: Operation<{ user: string; pass: string; reason: string }>
  send_email_code: Operation<{ email: string } & CaptchaToken>
  email_login: Operation<
    { email: string; code: string; device_id: string; platform: string } & CaptchaToken,
    null,
    SignInReply & Partial<SignInDemand>
  >
  send_unfreeze_code: Operation<{ user: string; email: string }>
  unfreeze_account: Operation<{ user: string; email: string; code: string }>

  /** This phone shows a code for a signed-in device to confirm. */
  app_qr_create: Operation<
    { device_name: string },
    { token: string; qr_content?: string; expire_in?: number; poll_interval?: number }
  >
  app_qr_status: Operation<{ token: string }, QrCodeState>
  /** This phone has scanned another device's code; `token` is the code's, `login_token` the developer's. */
  app_qr_scan: Operation<{ token: string; login_token: string }, { scene?: string }>
  app_qr_confirm: Operation<{ token: string; login_token: string }>
  app_qr_unscan: Operation<{ token: string; login_token: string }>

  app_quick_login_config: Operation<object, { qq_enabled?: number | string }>
  app_quick_login_qq_openid: Operation<
    { openid: string; access_token: string },
    null,
    SignInReply & Partial<SignInDemand>
  >
}
