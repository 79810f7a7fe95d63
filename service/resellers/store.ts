/*
 * Keeps the resellers of each world with their sessions and their developers' settings, and
 * decides which applications and card keys a reseller can reach. Ownership runs through the owner
 * uid, while access to keys is worked out on each request from his permission and his shares, so
 * nothing about it is stored on the keys. Sessions point at the reseller objects themselves and
 * are compared by identity, so a record must be changed in place and not replaced by a copy.
 */
import { keyState, restingState, type CardKeyRecord } from '../../src/api/keys/card-keys'
import type { Fen } from '../../src/api/money'
import {
  levelPoints,
  readAgentGlobalConfig,
  readOwnPrices,
  readPermission,
  type AgentGlobalConfig,
  type AgentRecord,
} from '../../src/api/resellers/resellers'
import { DAY_MS, writeServiceTime } from '../../src/api/time'
import { appsOf, changeableApp } from '../apps/store'
import { cardKeyStore } from '../card-keys'
import { refuse } from '../handlers'
import { store, type Account, type World } from '../world'

export interface Reseller extends Omit<AgentRecord, 'kmrmb' | 'power_name' | 'level_name'> {
  /** His developer's uid. */
  owner: number
  pass: string
  name: string
  email: string
  rmb: Fen
  /**
   * The balance that the developer's recharges move, in fen: 86_850 is 868.50 yuan.
   */
  kmrmb: Fen
  /** The demo's keys are shared out by id: the reseller holds those whose remainder is in this list. */
  shares: number[]
}

/**
 * The divisor for sharing out keys; the numbers in shares are remainders from 0 to 59.
 */
const SHARES = 60

/**
 * The given values come last and win over the defaults. A property passed explicitly as undefined
 * wins too, so leave it out to get the default.
 */
const newReseller = (given: Pick<Reseller, 'uid' | 'owner' | 'user'> & Partial<Reseller>): Reseller => ({
  pass: 'agent1234',
  name: '',
  email: '',
  qq: '',
  status: 1,
  power: 6,
  rmb: 0,
  kmrmb: 0,
  proid: 1,
  permission: '',
  custom_price_enable: 0,
  ...readOwnPrices({}),
  addtime: writeServiceTime(),
  shares: [],
  ...given,
})

/** The password of all of them is agent1234. */
function demoResellers(owner: number) {
  const since = (days: number) => writeServiceTime(Date.now() - days * DAY_MS)
  // The shares of these four do not overlap, so no key is held by two of them.
  return [
    newReseller({
      owner,
      uid: 20001,
      user: 'agent',
      name: '张小满',
      email: 'agent@norv.test',
      qq: '20481024',
      power: 7,
      rmb: 12_000,
      kmrmb: 86_850,
      addtime: since(12.3),
      shares: [0, 7, 23],
    }),
    newReseller({
      owner,
      uid: 20002,
      user: 'starsoft',
      name: '星河软件',
      qq: '88106420',
      power: 9,
      kmrmb: 320_000,
      addtime: since(47.6),
      shares: [3, 11, 19, 31, 44],
      custom_price_enable: 1,
      price_hour: '0.20',
      price_day: '1.00',
      price_week: '5.00',
      price_month: '15.00',
      price_quarter: '40.00',
      price_year: '128.00',
      price_forever: '268.00',
    }),
    newReseller({
      owner,
      uid: 20003,
      user: 'laowang88',
      name: '老王数码',
      qq: '51730988',
      kmrmb: 4_550,
      permission: '1,3',
      addtime: since(83.1),
      shares: [5, 37],
    }),
    newReseller({
      owner,
      uid: 20004,
      user: 'kaka2025',
      qq: '769012345',
      status: 0,
      power: 8,
      proid: 2,
      addtime: since(131.8),
      shares: [13],
    }),
  ]
}

/**
 * lastUid matches the highest uid among the demo resellers, so the first one added gets 20005.
 * Adding a demo reseller means raising it as well. Settings are kept by the developer's uid.
 */
export const resellerStore = store(({ accounts: [developer] }) => ({
  resellers: demoResellers(developer?.uid ?? 0),
  lastUid: 20004,
  /** Who is signed in to the console with which token. */
  sessions: new Map<string, Reseller>(),
  configs: new Map<number, AgentGlobalConfig>([
    [
      developer?.uid ?? 0,
      readAgentGlobalConfig({
        mi_state: 1,
        byprice: '88.00',
        hjprice: '188.00',
        zsprice: '388.00',
        sjnote: '升级后拿卡价格更低，并可管理更多应用。',
        kfqq: '10001',
        qunhao: '720418866',
      }),
    ],
  ]),
}))

/**
 * Derived from the uid and stored nowhere: uid 1 gives 7919, which is 63Z in base 36, hence NV63Z.
 * Changing the factor changes every code already handed out.
 */
export const inviteCodeOf = ({ uid }: Account) => `NV${(uid * 7919).toString(36).toUpperCase()}`

export const resellersOf = (world: World, { uid }: Pick<Account, 'uid'>) =>
  resellerStore(world).resellers.filter(({ owner }) => owner === uid)

/**
 * A reseller of another developer gets the same refusal as one that does not exist.
 */
export const resellerOf = (world: World, account: Account, uid: string) =>
  resellersOf(world, account).find(reseller => reseller.uid === Number(uid)) ?? refuse('代理不存在或无权操作')

/** Takes quota points from a developer, or gives them back. */
export function spendPoints(account: Account, points: number) {
  // A negative number of points is a refund: -20 with 5 left passes the check and makes 25.
  if (points > account.daili) refuse(`代理额度不足，需要 ${points} 点，剩余 ${account.daili} 点`)
  account.daili -= points
}

/**
 * User names are compared across the resellers of all developers, not just this one's, and case
 * counts. The new reseller has no shares unless some are given, so he starts without keys.
 */
export function addReseller(
  world: World,
  account: Account,
  given: Pick<Reseller, 'user' | 'pass' | 'qq'> & Partial<Reseller>,
) {
  const state = resellerStore(world)
  if (!/^\w{3,20}$/.test(given.user)) refuse('用户名需为3-20位英文或数字')
  if (state.resellers.some(({ user }) => user === given.user)) refuse('该用户名已存在')
  if (!/^\d{5,15}$/.test(given.qq)) refuse('请输入正确的QQ号')
  // Owner and uid follow the spread, so the caller's values cannot replace them. The password is
  // checked here, still ahead of the payment.
  const reseller = newReseller({
    ...given,
    pass: checkedPassword(given.pass),
    owner: account.uid,
    uid: state.lastUid + 1,
  })
  // Points are taken once everything else has been accepted, and the uid is used up only after
  // that. A refusal therefore costs neither.
  spendPoints(account, levelPoints(reseller.power))
  state.lastUid++
  state.resellers.unshift(reseller)
  return reseller
}

/**
 * A missing password counts as an empty one and is refused.
 */
const checkedPassword = (pass = '') => (pass.length < 6 ? refuse('密码至少6位') : pass)

/** Whoever knew the old password is signed out. */
export function setPassword(world: World, reseller: Reseller, pass: string) {
  // A password that is too short refuses here, before any session ends.
  reseller.pass = checkedPassword(pass)
  const { sessions } = resellerStore(world)
  for (const [token, signedIn] of sessions) if (signedIn === reseller) sessions.delete(token)
}

/**
 * The caller must already have settled who is signing in; nothing is checked here. Earlier
 * sessions stay open, so one reseller can hold several tokens.
 */
export function signInReseller(world: World, reseller: Reseller) {
  const token = crypto.randomUUID().replaceAll('-', '')
  resellerStore(world).sessions.set(token, reseller)
  return token
}

/** The applications whose keys he may sell. */
export function appsFor(world: World, { owner, permission }: Reseller) {
  // An empty list of allowed ids means no restriction, not no access. Removing the last id from a
  // permission thus opens all of the developer's applications.
  const allowed = readPermission(permission)
  return appsOf(world, { uid: owner }).filter(({ id }) => !allowed.length || allowed.includes(id))
}

/** The very records that his developer's own list shows. Keys made since the start are nobody's. */
export function keysHeldBy(world: World, reseller: Reseller) {
  const apps = new Set(appsFor(world, reseller).map(({ id }) => id))
  // All three conditions must hold. Key 127 leaves 7 when divided by 60, so a reseller with shares
  // 0, 7 and 23 holds it, provided its application is open to him. The limit on the id is what
  // keeps later keys out.
  return cardKeyStore(world).keys.filter(
    ({ id, appid }) => id < 200_000 && reseller.shares.includes(id % SHARES) && apps.has(appid),
  )
}

export const keyHeldBy = (world: World, reseller: Reseller, id: string | number) =>
  keysHeldBy(world, reseller).find(key => key.id === Number(id)) ?? refuse('卡密不存在')

/** The same for whoever means to change it, be it he or his developer. */
export function changeableKey(world: World, reseller: Reseller, id: string | number) {
  // Being held comes first, then the application is checked under the owner's uid, since
  // applications belong to the developer and not to the reseller.
  const key = keyHeldBy(world, reseller, id)
  changeableApp(world, { uid: reseller.owner }, key.appid)
  return key
}

/**
 * Works in place on the store's record. Lifting a ban does not recall an earlier status but works
 * it out from the key through restingState.
 */
export const flipBan = (key: CardKeyRecord) =>
  Object.assign(key, key.status === 'banned' ? restingState(key) : keyState('banned'))
