/*
 * Holds a world's end users, the rules of their applications and the last uid given out, and turns
 * a stored user into the record that is sent. Money and times are stored as numbers, and recordOf
 * derives the texts when a record is asked for. endUsersOf and rulesOf hand out the stored objects
 * themselves, so whoever changes one changes the world.
 */
import type { EndUserRecord, UserConfig } from '../../src/api/apps/end-users'
import { writeYuan, type Fen } from '../../src/api/money'
import { writeServiceTime } from '../../src/api/time'
import { appsOf, type DemoApp } from '../apps'
import { store, type Account, type World } from '../world'
import { demoUsers } from './demo'

/**
 * Record fields that EndUser doesn't take over as they are. rmb is among them because the record
 * carries it as text, while the store keeps a number.
 */
type Derived = 'app_name' | 'rmb' | `${string}_text` | 'reg_time' | `login_${string}`

export interface EndUser extends Omit<EndUserRecord, Derived> {
  pwd: string
  rmb: Fen
  /**
   * In milliseconds, unlike vip and ban, which are in seconds.
   */
  registeredAt: number
}

/** What holds for all users of an application. */
type UserRules = UserConfig & Pick<EndUserRecord, 'login_fen_deduct' | 'login_fen_deduct_interval'>

/** Newest first. */
export const endUserStore = store(() => {
  const users = demoUsers()
  const rules = new Map<number, UserRules>([
    [
      1,
      {
        zsvip: '259200',
        zsban: '0',
        ban_notice: '账号已到期，请联系客服续期',
        login_fen_deduct: 1,
        login_fen_deduct_interval: 7200,
      },
    ],
  ])
  return { users, rules, lastUid: users[0]?.uid ?? 0 }
})

export function rulesOf(world: World, appid: number) {
  const { rules } = endUserStore(world)
  const found = rules.get(appid) ?? {
    zsvip: '0',
    zsban: '0',
    ban_notice: '',
    login_fen_deduct: 0,
    login_fen_deduct_interval: 0,
  }
  // Defaults are stored even on a mere read, because callers edit the returned object in place;
  // without this line their changes would be lost.
  rules.set(appid, found)
  return found
}

/** The users of a developer's live applications. */
export function endUsersOf(world: World, account: Account) {
  const own = new Set(appsOf(world, account).map(app => app.id))
  return endUserStore(world).users.filter(user => own.has(user.appid))
}

export const nowInSeconds = () => Math.floor(Date.now() / 1000)

function endText(seconds: number, unset: string) {
  if (!seconds) return unset
  // Sixteen characters keep the minutes and cut the seconds: 2025-03-09 14:30:00 becomes
  // 2025-03-09 14:30.
  return writeServiceTime(seconds * 1000).slice(0, 16) + (seconds < nowInSeconds() ? '（已过期）' : '')
}

/**
 * Taking pwd out by name keeps it out of the spread below, and so out of the record. registeredAt
 * leaves only as the text reg_time. A user whose status isn't 'y' is reported offline, whatever is
 * stored.
 */
export function recordOf(world: World, { pwd: _secret, registeredAt, ...user }: EndUser, app: DemoApp): EndUserRecord {
  const { login_fen_deduct, login_fen_deduct_interval } = rulesOf(world, app.id)
  return {
    ...user,
    login_fen_deduct,
    login_fen_deduct_interval,
    app_name: app.name,
    rmb: writeYuan(user.rmb),
    online: user.online && user.status === 'y',
    vip_text: endText(user.vip, '未开通'),
    ban_text: endText(user.ban, '长期有效'),
    reg_time: writeServiceTime(registeredAt),
  }
}
