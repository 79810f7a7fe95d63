/*
 * Handles an account's security settings: the secondary password, the protection of dangerous
 * operations, the device limit and mail notices. Protection lives in dangerStore and is changed
 * through protect, which other operations then read through protectionOf. Changes to the password
 * or to protection need a proof first, while the device limit and notices don't. A new limit takes
 * effect at once through keepToLimit.
 */
import type { SecurityNoticeOption, SecurityOperations } from '../../src/api/account/security'
import { mailedCodes, maskEmail } from '../accounts/mailed-codes'
import { ok, refuse, type Area } from '../handlers'
import { store, type Account } from '../world'
import { checkProof, dangerStore, protectionOf, type Protection } from './danger'
import { keepToLimit, limitOf, loginLimits } from './sessions'

export const NOTICE_OPTIONS: SecurityNoticeOption[] = [
  { value: 'login', label: '登录提醒', desc: '账号登录成功' },
  { value: 'password', label: '密码变更', desc: '登录或二次密码修改' },
  { value: 'transfer', label: '转账转让', desc: '余额或应用转出' },
  { value: 'danger', label: '危险操作', desc: '清空、解绑等操作' },
]

export const mailNotices = store(() => new Map<number, { enabled: number; types: string[] }>())

export const securitySettings: Area<SecurityOperations> = world => {
  const codes = mailedCodes(world)
  // Lays the changes over the present protection, or over the defaults if none is stored, so
  // callers name just what differs.
  const protect = ({ uid }: Account, changes: Partial<Protection>) =>
    dangerStore(world).protections.set(uid, { ...protectionOf(world, uid), ...changes })
  const emailOf = (account: Account) => account.email || refuse('请先绑定邮箱')

  // emailOf runs first, so an account without an address is told to bind one instead of that its
  // code is wrong.
  function checkCode(account: Account, code = '') {
    if (!codes.accept('secondary', emailOf(account), code)) refuse('验证码错误或已过期')
  }

  function noticesOf({ uid, email }: Account) {
    // Until something is saved, notices count as on, for sign-ins alone.
    const { enabled, types } = mailNotices(world).get(uid) ?? { enabled: 1, types: ['login'] }
    return {
      email_bound: email !== '',
      masked_email: maskEmail(email),
      security_notify: enabled,
      security_notify_types: types,
      security_notify_options: NOTICE_OPTIONS,
    }
  }

  return {
    app_secondary_password_send_code(_fields, { account }) {
      codes.send('secondary', emailOf(account))
      return ok({ cooldown: 60, masked_email: maskEmail(account.email) }, '验证码已发送')
    },

    app_secondary_password_set({ password, confirm_password, old_password, email_code }, { account }) {
      // Kept as text, so a password such as 012345 doesn't lose its leading zero.
      if (!/^\d{6}$/.test(password)) refuse('二次密码必须为6位纯数字')
      if (password !== confirm_password) refuse('两次输入的二次密码不一致')
      const { secondaryPassword } = protectionOf(world, account.uid)
      // Two proofs are possible. An old password, if given, must match and the code isn't looked
      // at; otherwise the mailed code has to be accepted.
      if (!old_password) checkCode(account, email_code)
      else if (old_password !== secondaryPassword) refuse('原二次密码不正确')
      protect(account, { secondaryPassword: password })
      // Tests the password read before the change, which tells a first setting from a replacement.
      return ok(null, secondaryPassword ? '二次密码修改成功' : '二次密码设置成功')
    },

    app_secondary_password_disable({ email_code }, { account }) {
      checkCode(account, email_code)
      const { enabled, mode } = protectionOf(world, account.uid)
      // Protection stays on just in email mode. The other two modes ask for the password that is
      // being removed, so no proof could pass any more.
      const stays = enabled && mode === 'email'
      protect(account, { secondaryPassword: '', enabled: stays })
      return ok({ danger_verify_enabled: stays }, '二次密码已关闭')
    },

    app_danger_verify_config_set({ enabled, mode, ...proof }, { account }) {
      if (mode !== 'secondary' && mode !== 'email' && mode !== 'both') return refuse('验证方式不正确')
      const present = protectionOf(world, account.uid)
      const on = enabled === '1'
      // Switching on needs the means to be in place, and both asks for password and address alike.
      // Switching off skips these two tests.
      if (on && mode !== 'email' && !present.secondaryPassword) refuse('请先设置二次密码')
      if (on && mode !== 'secondary') emailOf(account)
      // While protection is on, the proof follows the present mode and not the requested one.
      // Going from both to email therefore still takes password and code.
      checkProof(world, account, present.enabled ? present.mode : mode, proof)
      protect(account, { enabled: on, mode })
      return ok(null, '设置已保存')
    },

    login_session_limit_get(_fields, { account }) {
      // null in the answer means that no limit is set, which differs from a chosen 0.
      const { own, fixed } = loginLimits(world)
      return ok({
        user_custom_enabled: true,
        user_limit: own.get(account.uid) ?? null,
        admin_limit: fixed.get(account.uid) ?? null,
        effective_limit: limitOf(world, account),
      })
    },

    login_session_limit_set({ limit }, { account, token }) {
      const { own, fixed } = loginLimits(world)
      if (fixed.has(account.uid)) refuse('该账号已由管理员设置上限')
      // Accepts 0 to 20 without leading zeros, or nothing: 7, 15 and 20 pass, 21 and 07 don't. An
      // empty limit removes the account's own choice, so the system's applies again.
      if (!/^(1?\d|20)?$/.test(limit)) refuse('设备上限应为0到20')
      if (limit) own.set(account.uid, Number(limit))
      else own.delete(account.uid)
      // A lowered limit signs out the surplus devices now, but not the one making the call.
      keepToLimit(world, account, token)
      return ok(null, '设置已保存')
    },

    app_email_security_notice_info: (_fields, { account }) => ok(noticesOf(account)),

    app_email_security_notice_set({ enabled, types }, { account }) {
      emailOf(account)
      // Unknown types are dropped without an error. If none remain, login is stored, so the list
      // is never empty.
      const known = types.split(',').filter(type => NOTICE_OPTIONS.some(({ value }) => value === type))
      mailNotices(world).set(account.uid, { enabled: Number(enabled === '1'), types: known.length ? known : ['login'] })
      return ok(noticesOf(account), '已保存')
    },
  }
}
