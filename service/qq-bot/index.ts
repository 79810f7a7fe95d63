/*
 * Plays the binding of a QQ bot to an account. Prepare hands out a short-lived challenge, submit
 * trades it together with the bot's code for a binding, and only then can the security notices be
 * set. Bindings and challenges live in two maps made with the area, and most answers are built
 * from them by infoOf.
 */
import type { BindChallenge, QqBotBindInfo, QqBotOperations } from '../../src/api/account/qq-bot'
import { readNoticeTypes } from '../../src/api/account/security'
import { isPast, writeServiceTime } from '../../src/api/time'
import { ok, refuse, type Area } from '../handlers'
import { NOTICE_OPTIONS } from '../security/settings'
import type { Account } from '../world'

/** There is no bot here to hand out others. */
const AUTH_CODE = '123456'
const CHALLENGE_MS = 10 * 60_000

type Binding = Pick<QqBotBindInfo, 'auth_code' | 'bindtime' | 'security_notify' | 'security_notify_types'>
/**
 * What an unbound account shows and a new binding starts from. It is shared, so it is only ever
 * copied, not changed.
 */
const UNBOUND: Binding = { auth_code: '', bindtime: '', security_notify: 0, security_notify_types: ['login'] }

export const qqBot: Area<QqBotOperations> = world => {
  const bindings = new Map<Account, Binding>()
  const challenges = new Map<Account, BindChallenge>()

  const infoOf = (account: Account): QqBotBindInfo => ({
    ...(bindings.get(account) ?? UNBOUND),
    bound: bindings.has(account),
    has_qq: account.qq !== '',
    qq: account.qq,
    disabled: false,
    security_notify_options: NOTICE_OPTIONS,
  })

  function challengeOf(account: Account) {
    const held = challenges.get(account)
    // An expired challenge counts as none; it stays in the map until prepare replaces it.
    return held && !isPast(held.expire) ? held : undefined
  }

  return {
    app_qq_bind_info: (_fields, { account }) => ok(infoOf(account)),

    app_qq_bind_prepare({ refresh }, { account }) {
      if (!account.qq) refuse('请先完善QQ号码')
      // Asking again returns the same challenge with its old end: one made at 12:00 still ends at
      // 12:10 when asked for at 12:05. Only refresh "1" or expiry brings a new one.
      const challenge = (refresh !== '1' && challengeOf(account)) || {
        challenge: String(world.random.between(100_000, 999_999)),
        expire: writeServiceTime(Date.now() + CHALLENGE_MS),
      }
      challenges.set(account, challenge)
      return ok(challenge)
    },

    app_qq_bind_submit({ auth_code, bind_challenge }, { account }) {
      // Without the first test, a missing bind_challenge would equal the undefined of an account
      // that has no challenge.
      if (!bind_challenge || challengeOf(account)?.challenge !== bind_challenge) refuse('绑定码已失效，请刷新后重试')
      if (auth_code !== AUTH_CODE) refuse('认证码不正确')
      // Removed only on success: a mistyped code can be corrected under the same challenge, but a
      // used challenge can't bind again.
      challenges.delete(account)
      bindings.set(account, { ...UNBOUND, auth_code, bindtime: writeServiceTime(), security_notify: 1 })
      return ok(infoOf(account), '绑定成功')
    },

    app_qq_security_notice_set({ enabled, types }, { account }) {
      const binding = bindings.get(account) ?? refuse('请先绑定QQ机器人')
      binding.security_notify = Number(enabled === '1')
      // Types that aren't among the offered options are dropped without a refusal.
      binding.security_notify_types = readNoticeTypes(
        types.split(',').filter(type => NOTICE_OPTIONS.some(({ value }) => value === type)),
      )
      return ok(infoOf(account), '已保存')
    },
  }
}
