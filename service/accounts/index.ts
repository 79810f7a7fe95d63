/*
 * Signs developers in by password, mailed code, QQ or a code scanned with another phone. The
 * factory binds its handlers to one world and works on that world's accounts, sessions, mailed
 * codes and QR codes. A handler finds the account, checks it and either refuses or goes on to open
 * a session, whose token the reply carries. The checks rely on refuse not returning: the lines
 * after it take the condition as met. A QR sign-in spans several calls: one phone creates the code
 * and polls it, while another scans and confirms.
 */
import type { AccountOperations, SignInReply } from '../../src/api/account/accounts'
import { requireCaptcha } from '../captcha'
import { ok, refuse, type Area } from '../handlers'
import { mailedCodes, maskEmail } from './mailed-codes'
import { infoOf } from '../profile/info'
import { openSession, type Device } from '../security/sessions'
import { store, type Account, type World } from '../world'

/**
 * The developers of the demo world. The password is demo1234, every mailed code 123456, the address <name>@norv.test:
 *
 *   demo, second   sign in at once
 *   device         has never used this phone: wants a mailed code the first time
 *   frozen         can unfreeze itself with a mailed code
 *   banned         can't sign in
 *   strict         wants a verification that only the web page knows
 */

export const qqSignIn = store(() => ({ enabled: false }))

/**
 * "expired" is no stored state; it is worked out from expires, in milliseconds, when the code is
 * read. The account in by is missing until somebody scans or confirms.
 */
interface QrCode {
  state: 'waiting' | 'scanned' | 'confirmed' | 'cancelled'
  expires: number
  by?: Account
}

/**
 * Both times are in seconds, as the app receives them.
 */
export const qrCodes = store(() => ({
  expire_in: 180,
  poll_interval: 2,
  shown: new Map<string, QrCode>(),
}))

const QR_STATE_CODES = { waiting: 0, confirmed: 1, expired: 2, cancelled: 3, scanned: 5 }

/** Confirms the sign-in code that was shown last, as somebody with another phone would. */
export function confirmNewestQrCode(world: World) {
  // A Map keeps the order of insertion, so the last waiting entry is the newest. The result is
  // false when none is waiting.
  const code = [...qrCodes(world).shown.values()].findLast(({ state }) => state === 'waiting')
  if (code) Object.assign(code, { state: 'confirmed', by: world.accounts[0] })
  return Boolean(code)
}

export const accounts: Area<AccountOperations> = world => {
  const codes = mailedCodes(world)
  const qr = qrCodes(world)

  /** People sign in with their account name or their address. */
  const find = (name: string) =>
    world.accounts.find(({ user, email }) => name.trim() && [user, email].includes(name.trim()))

  // An unknown name gets the same answer as a wrong password, so the reply doesn't tell which
  // accounts exist.
  function checkPassword(user: string, pass: string) {
    const account = find(user)
    return account?.pass === pass ? account : refuse('账号或密码错误')
  }

  // Handles only the two troubles that block several ways of signing in; "new device" and "web
  // only" pass here and are dealt with in login. The frozen answer carries what the app needs to
  // offer unfreezing.
  function refuseLocked(account: Account) {
    if (account.trouble === 'banned') refuse('该账号因违反用户协议已被封禁')
    if (account.trouble === 'frozen')
      refuse('账号因异常登录已被冻结，完成邮箱验证后即可解冻', -4, {
        unlock: true,
        user: account.user,
        email: maskEmail(account.email),
      })
  }

  // Opens a session each time it is called, so it belongs after the last check.
  const record = (account: Account, device?: Device): SignInReply => {
    const { uid, name, user, email, qq, avatar } = account
    return { token: openSession(world, account, device), uid, name, user, email, qq, avatar }
  }
  const letIn = (account: Account, device?: Device) => ok(null, '登录成功', record(account, device))

  /** The code that another phone has scanned, and who is signed in there. */
  function scannedCode(token: string, loginToken: string) {
    // Two tokens meet here: loginToken is the session of the phone that scans, token names the
    // code on the other screen.
    const account = world.sessions.get(loginToken) ?? refuse('登录状态已失效，请重新登录')
    const code = qr.shown.get(token)
    if (!code || code.expires < Date.now() || !['waiting', 'scanned'].includes(code.state))
      return refuse('二维码已失效，请刷新后重新扫描')
    // The same account may scan again or go on to confirm; once a code has an owner, another
    // account is turned away.
    if (code.by && code.by !== account) refuse('二维码已被其他账号扫描')
    return { code, account }
  }

  return {
    get_info: (_fields, { visitor }) =>
      visitor ? ok(infoOf(world, visitor)) : refuse('登录状态已失效，请重新登录', -1),

    // The password is checked before any trouble is looked at, so only its owner learns that an
    // account is banned or frozen.
    login({ user, pass, code = '', local_captcha_token }) {
      requireCaptcha(world, 'user_login', local_captcha_token)
      const account = checkPassword(user, pass)
      refuseLocked(account)
      if (account.trouble === 'web only') refuse('该账号已开启行为验证', 2, { type: 5 })
      if (account.trouble === 'new device') {
        // The first call comes without a code: it mails one and refuses with -3. The second brings
        // the code, which removes the trouble, so later sign-ins go straight through.
        if (!code) {
          codes.send('login', account.email)
          refuse('检测到新设备登录，请完成邮箱验证', -3, { email: maskEmail(account.email), reason: 'new_device' })
        }
        if (!codes.accept('login', account.email, code)) refuse('验证码错误或已过期')
        delete account.trouble
      }
      return letIn(account)
    },

    // Sends under the purpose "login", the one that login accepts; a code for "email_login" is
    // kept apart from it.
    app_login_sendcode({ user, pass }) {
      codes.send('login', checkPassword(user, pass).email)
      return ok(null, '验证码已发送')
    },

    send_email_code({ email, local_captcha_token }) {
      requireCaptcha(world, 'user_login', local_captcha_token)
      const account = find(email) ?? refuse('该邮箱尚未注册')
      if (account.trouble === 'frozen') refuse('账号已被冻结，请先解冻')
      codes.send('email_login', account.email)
      return ok(null, '验证码已发送至邮箱')
    },

    // Whatever fields remain after the three named ones describe the device and are passed on to
    // the session.
    email_login({ email, code, local_captcha_token, ...device }) {
      requireCaptcha(world, 'user_login', local_captcha_token)
      const account = find(email)
      if (!account || !codes.accept('email_login', account.email, code)) return refuse('验证码错误或已过期')
      refuseLocked(account)
      return letIn(account, device)
    },

    send_unfreeze_code({ user, email }) {
      const account = find(user || email)
      // The address must be the account's own, exactly as stored, since the account may have been
      // found by its user name.
      if (account?.trouble !== 'frozen' || account.email !== email) return refuse('邮箱与账号绑定的邮箱不一致')
      codes.send('unfreeze', email)
      return ok(null, '验证码已发送')
    },

    unfreeze_account({ user, email, code }) {
      const account = find(user || email)
      if (account?.email !== email || !codes.accept('unfreeze', email, code)) return refuse('验证码错误或已过期')
      delete account.trouble
      return ok(null, '解冻成功，请重新登录')
    },

    app_qr_create() {
      const token = crypto.randomUUID().replaceAll('-', '')
      const { expire_in, poll_interval } = qr
      // Seconds become a moment in milliseconds: 180 * 1000 puts the end three minutes from now.
      qr.shown.set(token, { state: 'waiting', expires: Date.now() + expire_in * 1000 })
      return ok({ token, qr_content: `norvappqrlogin://${token}`, expire_in, poll_interval })
    },

    app_qr_status({ token }) {
      const code = qr.shown.get(token)
      // A code confirmed in time stays valid after it has expired.
      const status = !code || (code.state !== 'confirmed' && code.expires < Date.now()) ? 'expired' : code.state
      // A waiting code older than three minutes reports "expired" with 2, and so does an unknown
      // token.
      const state = { status, status_code: QR_STATE_CODES[status] }
      if (status !== 'confirmed' || !code?.by) return ok(state)
      // The sign-in is handed out once.
      qr.shown.delete(token)
      // The record is made only now, so the session starts when the waiting phone collects it, not
      // when the other one confirms.
      return ok({ ...state, login: record(code.by) })
    },

    app_qr_scan({ token, login_token }) {
      const { code, account } = scannedCode(token, login_token)
      Object.assign(code, { state: 'scanned', by: account })
      return ok({ scene: 'app' })
    },

    app_qr_confirm({ token, login_token }) {
      // Scanning first isn't required: a code that is still waiting can be confirmed directly, and
      // gets its account here.
      const { code, account } = scannedCode(token, login_token)
      Object.assign(code, { state: 'confirmed', by: account })
      return ok(null, '已确认登录')
    },

    app_qr_unscan({ token, login_token }) {
      // A cancelled code is no longer among the accepted states, so scanning it again is refused
      // and a new one is needed.
      scannedCode(token, login_token).code.state = 'cancelled'
      return ok(null, '已取消')
    },

    app_quick_login_config: () => ok({ qq_enabled: Number(qqSignIn(world).enabled) }),

    app_quick_login_qq_openid({ openid, access_token }) {
      const account = access_token ? world.accounts.find(({ qq }) => qq === openid) : undefined
      if (!account) return refuse('该QQ尚未绑定账号，请先使用密码登录后绑定')
      refuseLocked(account)
      return letIn(account)
    },
  }
}
