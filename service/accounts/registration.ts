/*
 * Opens accounts and resets forgotten passwords, both with a code sent by mail. The check
 * functions give back the value they were handed or refuse, so a caller can check and use it in
 * one expression. Both flows share the store from mailedCodes, where the purpose is part of the
 * key: a code asked for with 'register' can't be spent on a reset.
 */
import type { RegistrationOperations } from '../../src/api/account/registration'
import { requireCaptcha } from '../captcha'
import { ok, refuse, type Area } from '../handlers'
import { endSessions } from '../security/sessions'
import { welcome } from '../shop/invitations'
import type { Account, World } from '../world'
import { developer } from './demo'
import { mailedCodes } from './mailed-codes'

/** Far from the numbers of the demo's people. */
const FIRST_NEW_UID = 880_000

/**
 * Counts UTF-16 units, with both ends included: 6 and 32 pass, 5 and 33 are refused.
 */
export const checkNewPassword = (password: string) =>
  password.length >= 6 && password.length <= 32 ? password : refuse('密码长度应为6到32位')
export const checkQq = (qq: string) => (/^\d{5,11}$/.test(qq) ? qq : refuse('QQ号格式不正确'))

/**
 * Letter case doesn't matter. An empty address finds nobody, even if an account has no address.
 */
const ownerOf = (world: World, email: string) =>
  world.accounts.find(account => email && account.email.toLowerCase() === email.toLowerCase())

/** An address leads to one account only. */
export function checkFreeEmail(world: World, email: string, own?: Account) {
  if (!/^\S+@\S+\.\S+$/.test(email)) refuse('邮箱格式不正确')
  const owner = ownerOf(world, email)
  // Passing `own` lets an account keep the address it already has; registration passes none, so
  // there an owner is a refusal.
  return owner && owner !== own ? refuse('该邮箱已被注册') : email
}

export const registration: Area<RegistrationOperations> = world => {
  const codes = mailedCodes(world)

  return {
    register_sendcode({ email }) {
      codes.send('register', checkFreeEmail(world, email))
      return ok(null, '验证码已发送至邮箱')
    },

    register({ user, pwd, qq, email, code, invitecode, local_captcha_token }) {
      requireCaptcha(world, 'user_reg', local_captcha_token)
      if (!/^[a-z\d]{3,20}$/i.test(user)) refuse('账号应为3到20位英文或数字')
      if (world.accounts.some(account => account.user.toLowerCase() === user.toLowerCase())) refuse('该账号已存在')
      const given = { pass: checkNewPassword(pwd), qq: checkQq(qq), email: checkFreeEmail(world, email) }
      // Accepting spends the code, so it comes after the other checks: a taken name or a short
      // password leaves the code good for another try.
      if (!codes.accept('register', email, code)) refuse('验证码错误或已过期')
      // With 12 accounts in the world the newcomer gets 880012. The numbers stay unique as long as
      // the list only grows.
      const newcomer = developer({ uid: FIRST_NEW_UID + world.accounts.length, user, name: user, ...given })
      welcome(world, newcomer, invitecode)
      world.accounts.push(newcomer)
      return ok(null, '注册成功', {})
    },

    send_reset_code({ email, local_captcha_token }) {
      requireCaptcha(world, 'user_czpass', local_captcha_token)
      if (!ownerOf(world, email)) refuse('该邮箱尚未注册')
      codes.send('reset', email)
      return ok(null, '验证码已发送至邮箱', {})
    },

    reset_password({ email, code, password }) {
      // Checked first, so that a password of the wrong length doesn't use up the code.
      checkNewPassword(password)
      const account = ownerOf(world, email)
      if (!account || !codes.accept('reset', email, code)) return refuse('验证码错误或已过期')
      account.pass = password
      endSessions(world, account)
      return ok(null, '密码重置成功')
    },
  }
}
