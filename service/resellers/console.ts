/*
 * Lets resellers register, sign in, reset a password and manage the card keys they hold. The first
 * handlers work without a session and ask for a captcha or a mailed code instead. The later ones
 * pass the call through signedIn, which finds the reseller by token, and use him to narrow down
 * apps and keys before anything is listed or changed. Accounts, sessions and keys are kept by the
 * reseller store, not here.
 */
import {
  readAgentApp,
  type AgentConsoleOperations,
  type AgentSignInOperations,
} from '../../src/api/resellers/agent-console'
import { writeYuan } from '../../src/api/money'
import { mailedCodes } from '../accounts/mailed-codes'
import { requireCaptcha } from '../captcha'
import { findKeys } from '../card-keys/editing'
import { ok, pageOf, refuse, type Area, type Call } from '../handlers'
import {
  addReseller,
  appsFor,
  changeableKey,
  flipBan,
  inviteCodeOf,
  keysHeldBy,
  resellerStore,
  setPassword,
  signInReseller,
  type Reseller,
} from './store'

/**
 * Fields are picked one by one so that the password, which is part of the record, doesn't get into
 * an answer.
 */
const profileOf = ({ uid, user, name, email, qq, rmb, kmrmb, power, owner }: Reseller) => ({
  uid,
  user,
  name,
  email,
  qq,
  avatar: '',
  rmb: writeYuan(rmb),
  kmrmb: writeYuan(kmrmb),
  power,
  upuid: owner,
})

/** What a reseller does himself. */
export const agentConsole: Area<AgentSignInOperations & AgentConsoleOperations> = world => {
  const codes = mailedCodes(world)
  // Resellers without an email never match, not even an empty address.
  const byEmail = (address: string) => resellerStore(world).resellers.find(({ email }) => email && email === address)
  const letIn = (reseller: Reseller, msg: string) =>
    ok(null, msg, { ...profileOf(reseller), token: signInReseller(world, reseller) })

  /** A ban or a deletion ends his sign-in at once. */
  function signedIn({ token }: Call) {
    const { sessions, resellers } = resellerStore(world)
    const reseller = sessions.get(token)
    // A token can outlive its reseller in `sessions`, so the list of resellers is asked as well.
    // Both refusals here carry -1, unlike the others in this area.
    if (!reseller || !resellers.includes(reseller)) return refuse('登录已失效，请重新登录', -1)
    return reseller.status === 1 ? reseller : refuse('账号已被封禁，登录已失效', -1)
  }

  return {
    agent_login({ user, pass, local_captcha_token }) {
      requireCaptcha(world, 'agent_login', local_captcha_token)
      const reseller =
        resellerStore(world).resellers.find(known => known.user === user && known.pass === pass) ??
        refuse('账号或密码错误')
      // The ban is checked after the password, so only somebody who knows it learns of the ban.
      return reseller.status === 1 ? letIn(reseller, '登录成功') : refuse('该代理账号已被封禁，请联系上级')
    },
    agent_register_sendcode({ email, local_captcha_token }) {
      requireCaptcha(world, 'agent_reg', local_captcha_token)
      if (byEmail(email)) refuse('该邮箱已注册')
      codes.send('agent_reg', email)
      return ok(null, '验证码已发送至邮箱')
    },
    agent_register({ user, pwd, qq, email, code, invitecode, local_captcha_token }) {
      requireCaptcha(world, 'agent_reg', local_captcha_token)
      // Checked before the mailed code, so a wrong invitation code doesn't use that up.
      const developer = world.accounts.find(account => inviteCodeOf(account) === invitecode) ?? refuse('邀请码不正确')
      if (!codes.accept('agent_reg', email, code)) refuse('验证码错误或已过期')
      try {
        return letIn(addReseller(world, developer, { user, pass: pwd, qq, email }), '注册成功')
      } catch (refusal) {
        // A name that is taken doesn't cost the mailed code.
        codes.send('agent_reg', email)
        // Passed on, so that the caller still learns why the registration failed.
        throw refusal
      }
    },
    agent_send_reset_code({ email, local_captcha_token }) {
      requireCaptcha(world, 'agent_czpass', local_captcha_token)
      if (!byEmail(email)) refuse('该邮箱尚未注册代理账号')
      // The mailed code goes by "agent_reset", the captcha above by "agent_czpass".
      // agent_reset_password must accept under the first name, or no code would fit.
      codes.send('agent_reset', email)
      return ok(null, '验证码已发送', {})
    },
    agent_reset_password({ email, code, password }) {
      const reseller = byEmail(email)
      // An unknown address and a wrong code get the same answer. For an unknown one, accept isn't
      // called at all.
      if (!reseller || !codes.accept('agent_reset', email, code)) return refuse('验证码错误或已过期')
      setPassword(world, reseller, password)
      return ok(null, '密码重置成功')
    },

    agent_check: (_fields, call) => ok(null, '', profileOf(signedIn(call))),
    agent_app_list({ kw = '', page, pagesize }, call) {
      // Filters before paging, so pages are cut from the matches only. Case and outer spaces don't
      // matter, and an empty keyword finds every app.
      const found = appsFor(world, signedIn(call)).filter(({ name }) =>
        name.toLowerCase().includes(kw.trim().toLowerCase()),
      )
      return ok(pageOf(found.map(readAgentApp), { page, limit: pagesize }))
    },
    // The search runs only over keys this reseller holds; `fields` carries both the search terms
    // and the page.
    agent_kami_list: (fields, call) => ok(pageOf(findKeys(keysHeldBy(world, signedIn(call)), fields), fields)),
    agent_kami_toggle({ id }, call) {
      // Here and in the two handlers below, signedIn comes first and changeableKey then looks up
      // the key for that reseller, so the id from the request is never used alone.
      flipBan(changeableKey(world, signedIn(call), id))
      return ok(null)
    },
    agent_kami_unbind({ id }, call) {
      changeableKey(world, signedIn(call), id).mac = ''
      return ok(null)
    },
    agent_kami_edit_note({ id, note }, call) {
      changeableKey(world, signedIn(call), id).note = note
      return ok(null)
    },
  }
}
