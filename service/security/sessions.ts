/*
 * Keeps a record for each sign-in beside the live tokens in world.sessions, and lets an account
 * list, end and delete them. sessionsOf brings the two into line before it answers, so the other
 * methods read through it instead of from the store. end is the one place here that signs a device
 * out. Records stay newest first, which the device limit relies on.
 */
import {
  isActive,
  REVOKE_PURPOSE,
  type LoginSession,
  type LoginSessionOperations,
} from '../../src/api/account/login-sessions'
import { writeServiceTime } from '../../src/api/time'
import { ok, refuse, type Area, type Call } from '../handlers'
import { store, type Account, type World } from '../world'
import { useTicket } from './danger'
import { demoSessions } from './demo-sessions'

type Kind = 'app' | 'web'
/**
 * uid, kind and token are for the service's own use; list strips them before a session goes out.
 */
interface Session extends LoginSession {
  uid: number
  kind: Kind
  /**
   * Ties the record to a live sign-in. The demo records have none, so their status doesn't follow
   * world.sessions.
   */
  token?: string
}
export interface Device {
  device_id?: string
  platform?: string
}

const SYSTEM_LIMIT = 10
const LISTED = 50
/**
 * Describes a sign-in that came without details of its device.
 */
const THIS_PHONE = { platform: 'Android', user_agent: 'Xiaomi 15 · Android 16 · Norv云验证 1.7.23' }

/** Who has chosen a limit of devices, and for whom an administrator has. */
export const loginLimits = store(() => ({ own: new Map<number, number>(), fixed: new Map<number, number>() }))

/**
 * An administrator's limit wins over the account's own, and 10 applies when neither is set. With
 * ?? a stored 0 counts as a choice, and keepToLimit reads it as no limit.
 */
export const limitOf = (world: World, { uid }: Account) =>
  loginLimits(world).fixed.get(uid) ?? loginLimits(world).own.get(uid) ?? SYSTEM_LIMIT

/** Newest first. */
const records = store(world => {
  // add reaches the list through state, because forget puts a new array there and a captured one
  // would go stale.
  const state = { lastId: 0, sessions: [] as Session[], add }
  function add(uid: number, kind: Kind, given: Partial<Session>) {
    const now = writeServiceTime()
    state.sessions.unshift({
      id: ++state.lastId,
      uid,
      kind,
      status: 1,
      current: 0,
      platform: '',
      device_id: '',
      device_name: '',
      user_agent: '',
      login_ip: '203.0.113.21 (浙江杭州)',
      created_at: now,
      last_active_at: now,
      ...given,
    })
  }
  const demo = demoSessions()
  // The demo lists are oldest first and add puts each entry in front, so the newest ends up first.
  // The app records get ids 1 to 4 and the web ones 5 to 7.
  for (const kind of ['app', 'web'] as const)
    for (const session of demo[kind]) add(world.accounts[0]?.uid ?? 0, kind, session)
  return state
})

/** A sign-in that hasn't named its device gets its record when it is first looked for. */
function sessionsOf(world: World, account: Account, kind: Kind) {
  const state = records(world)
  // A live token without a record gets one as an app device, so it shows in the list and counts
  // towards the limit.
  for (const [token, owner] of world.sessions) {
    if (owner === account && !state.sessions.some(session => session.token === token))
      state.add(account.uid, 'app', { token, ...THIS_PHONE })
  }
  // A token can vanish from world.sessions by other ways than end, so its record is marked as
  // ended here.
  for (const session of state.sessions) if (session.token && !world.sessions.has(session.token)) session.status = 0
  return state.sessions.filter(session => session.uid === account.uid && session.kind === kind)
}

/**
 * Both halves are needed: the status is what the lists show, and removing the token is what ends
 * the sign-in.
 */
function end(world: World, sessions: Session[]) {
  for (const session of sessions) {
    session.status = 0
    world.sessions.delete(session.token ?? '')
  }
}

/** After a new password nobody stays signed in. */
export const endSessions = (world: World, account: Account) =>
  end(world, [...sessionsOf(world, account, 'app'), ...sessionsOf(world, account, 'web')])

/** The oldest devices give way, never the one that `token` is on. */
export function keepToLimit(world: World, account: Account, token: string) {
  // With a limit of 3, the device on token and the two newest others stay, so slice starts at 2. A
  // limit of 0 ends nothing, and web sessions aren't counted.
  const limit = limitOf(world, account)
  if (limit)
    end(
      world,
      sessionsOf(world, account, 'app')
        .filter(session => isActive(session) && session.token !== token)
        .slice(limit - 1),
    )
}

/** Signs an account in; a device that names itself replaces its earlier session. */
export function openSession(world: World, account: Account, { device_id = '', platform = '' }: Device = {}) {
  // Runs before signIn, so the new session can't be among those ended. Without a device_id nothing
  // is replaced.
  end(
    world,
    sessionsOf(world, account, 'app').filter(session => device_id && session.device_id === device_id),
  )
  const token = world.signIn(account)
  // Must come before keepToLimit: sessionsOf would find the new token without a record and add a
  // second one. An empty platform leaves the one from THIS_PHONE.
  records(world).add(account.uid, 'app', { token, ...THIS_PHONE, device_id, ...(platform && { platform }) })
  keepToLimit(world, account, token)
  return token
}

export const loginSessions: Area<LoginSessionOperations> = world => {
  // Which session is current depends on who asks, so it is worked out on a copy and not stored.
  const list = (kind: Kind) => (_fields: unknown, call: Call) =>
    ok({
      sessions: sessionsOf(world, call.account, kind)
        .slice(0, LISTED)
        .map(({ uid: _uid, kind: _kind, token, ...session }) =>
          token === call.token ? { ...session, current: 1, last_active_at: writeServiceTime() } : session,
        ),
    })

  /** The session that is named, or all. */
  const revoke =
    (kind: Kind) =>
    ({ danger_ticket, session_id }: { danger_ticket: string; session_id?: string }, { account, token }: Call) => {
      // useTicket accepts an empty ticket while protection is off, so revoking has to refuse it
      // beforehand.
      if (!danger_ticket) refuse('请完成身份验证')
      useTicket(world, account.uid, REVOKE_PURPOSE, danger_ticket)
      // The caller's own session is left out, so naming it gets the same answer as an unknown id.
      // The ticket is used up by then.
      const others = sessionsOf(world, account, kind).filter(session => isActive(session) && session.token !== token)
      const meant =
        session_id === undefined
          ? others
          : [others.find(({ id }) => id === Number(session_id)) ?? refuse('该会话不存在或已退出')]
      end(world, meant)
      return ok(null, `已退出 ${meant.length} 个${kind === 'app' ? '设备' : '网页登录'}`)
    }

  const forget =
    (kind: Kind) =>
    ({ session_ids }: { session_ids: string }, { account }: Call) => {
      // Text that isn't a number becomes NaN and matches no record.
      const ids = session_ids.split(',').map(Number)
      const meant = sessionsOf(world, account, kind).filter(({ id }) => ids.includes(id))
      if (!meant.length) refuse('记录不存在')
      // One active record refuses the whole batch. Deleting the record of a live token would just
      // make sessionsOf add it again.
      if (meant.some(isActive)) refuse('只能删除已退出的记录')
      const state = records(world)
      state.sessions = state.sessions.filter(session => !meant.includes(session))
      return ok(null, `已删除 ${meant.length} 条记录`)
    }

  // Ending one session and ending all others share a method; the presence of session_id tells them
  // apart.
  return {
    login_sessions: list('app'),
    revoke_login_session: revoke('app'),
    revoke_other_login_sessions: revoke('app'),
    delete_login_session_records: forget('app'),
    app_web_login_sessions: list('web'),
    app_revoke_web_login_session: revoke('web'),
    app_revoke_all_web_login_sessions: revoke('web'),
    app_delete_web_login_session_records: forget('web'),
  }
}
