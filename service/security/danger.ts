import {
  needsEmail,
  needsSecondary,
  type DangerMode,
  type DangerOperations,
  type Proof,
} from '../../src/api/account/danger'
import { REVOKE_PURPOSE } from '../../src/api/account/login-sessions'
import { maskEmail } from '../accounts/mailed-codes'
import { ok, refuse, type Area } from '../handlers'
import { store, type Account, type World } from '../world'

/** Each account's protection of dangerous operations; off in the demo until somebody switches it on. */
export interface Protection {
  enabled: boolean
  mode: DangerMode
  secondaryPassword: string
}

export const dangerStore = store(() => ({
  protections: new Map<number, Protection>(),
  /** Tickets that were given and not yet used, with what they are good for. */
  tickets: new Map<string, { uid: number; purpose: string }>(),
}))

export const protectionOf = (world: World, uid: number): Protection =>
  dangerStore(world).protections.get(uid) ?? { enabled: false, mode: 'secondary', secondaryPassword: '' }

export function checkProof(
  world: World,
  account: Account,
  mode: DangerMode,
  { secondary_password, email_code }: Proof,
) {
  if (
    needsSecondary(mode) &&
    (!secondary_password || secondary_password !== protectionOf(world, account.uid).secondaryPassword)
  )
    refuse('二次密码不正确')
  if (needsEmail(mode) && (!account.email || email_code !== '123456')) refuse('邮箱验证码不正确')
}

function giveTicket(world: World, uid: number, purpose: string) {
  const ticket = crypto.randomUUID()
  dangerStore(world).tickets.set(ticket, { uid, purpose })
  return ok({ ticket })
}

/** A ticket works once, for its own purpose. Without protection an empty one will do. */
export function useTicket(world: World, uid: number, purpose: string, ticket: string) {
  const { tickets } = dangerStore(world)
  if (!ticket && !protectionOf(world, uid).enabled) return
  const given = tickets.get(ticket)
  tickets.delete(ticket)
  if (given?.uid !== uid || given.purpose !== purpose) refuse('操作凭证已失效，请重新验证')
}

export const danger: Area<DangerOperations> = world => ({
  app_secondary_password_status(_fields, { account }) {
    const { enabled, mode, secondaryPassword } = protectionOf(world, account.uid)
    return ok({
      is_set: secondaryPassword !== '',
      email_bound: account.email !== '',
      masked_email: maskEmail(account.email),
      danger_verify_enabled: enabled,
      danger_verify_mode: mode,
    })
  },
  app_danger_verify_send_code: (_fields, { account }) =>
    account.email
      ? ok({ cooldown: 60, masked_email: maskEmail(account.email) }, '验证码已发送')
      : refuse('请先绑定邮箱'),
  app_danger_verify_confirm({ purpose, ...proof }, { account }) {
    // Some operations want a proof while verification is off: the best one that the account has.
    const { enabled, mode, secondaryPassword } = protectionOf(world, account.uid)
    checkProof(world, account, enabled ? mode : secondaryPassword ? 'secondary' : 'email', proof)
    return giveTicket(world, account.uid, purpose)
  },
  app_danger_slide_confirm: ({ purpose }, { account }) =>
    protectionOf(world, account.uid).enabled || purpose === REVOKE_PURPOSE
      ? refuse('请完成身份验证')
      : giveTicket(world, account.uid, purpose),
})
