import type { DangerMode, DangerOperations } from '../../src/api/danger'
import { ok, refuse, type Area } from '../handlers'
import { store, type World } from '../world'

/** Each account's protection of dangerous operations; off in the demo until somebody switches it on. */
export interface Protection { enabled: boolean, mode: DangerMode, secondaryPassword: string }

export const dangerStore = store(() => ({
  protections: new Map<number, Protection>(),
  /** Tickets that were given and not yet used, with what they are good for. */
  tickets: new Map<string, { uid: number, purpose: string }>(),
}))

const protectionOf = (world: World, uid: number): Protection =>
  dangerStore(world).protections.get(uid) ?? { enabled: false, mode: 'secondary', secondaryPassword: '' }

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
      masked_email: account.email.replace(/^(..).*(@.*)$/, '$1***$2'),
      danger_verify_enabled: enabled,
      danger_verify_mode: mode,
    })
  },
  app_danger_verify_send_code: (_fields, { account }) => account.email ? ok({ cooldown: 60 }, '验证码已发送') : refuse('请先绑定邮箱'),
  app_danger_verify_confirm({ purpose, secondary_password, email_code }, { account }) {
    const { mode, secondaryPassword } = protectionOf(world, account.uid)
    if (mode !== 'email' && secondary_password !== secondaryPassword) refuse('二次密码不正确')
    if (mode !== 'secondary' && email_code !== '123456') refuse('邮箱验证码不正确')
    return giveTicket(world, account.uid, purpose)
  },
  app_danger_slide_confirm: ({ purpose }, { account }) =>
    protectionOf(world, account.uid).enabled ? refuse('请完成身份验证') : giveTicket(world, account.uid, purpose),
})
