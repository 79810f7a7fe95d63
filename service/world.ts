import type { AppConfig } from '../src/api/system/app-config'
import type { Fen } from '../src/api/money'
import { demoAccounts } from './accounts/demo'
import { demoConfig } from './system/config'

export interface Account {
  uid: number
  user: string
  pass: string
  name: string
  email: string
  qq: string
  avatar: string
  /** Member level, 0 to 5. */
  power: number
  gxqm: string
  /** `rmb_tc` can be withdrawn. Both change through the wallet's books alone. */
  rmb: Fen
  rmb_tc: Fen
  ai_currency: number
  /** How many more cards may be made. */
  kami: number
  /** The uid of whoever invited him. */
  invitedBy?: number
  /** Points for adding resellers. */
  daili: number
  /** Why the account can't just sign in with its password. */
  trouble?: 'new device' | 'frozen' | 'banned' | 'web only'
}

/** Everything that the service remembers, for as long as it runs. */
export class World {
  readonly random = seeded(20261226)
  readonly accounts = demoAccounts()
  /** Who is signed in with which token. */
  readonly sessions = new Map<string, Account>()
  readonly config: AppConfig = demoConfig()
  /** In the demo things happen by themselves; tests make them happen. */
  lively = false
  /** Where the service was last reached, for the addresses that it hands out. */
  origin = ''

  signIn(account: Account): string {
    const token = crypto.randomUUID().replaceAll('-', '')
    this.sessions.set(token, account)
    return token
  }
}

/** What one area remembers in a world, made when it is first asked for. */
export function store<State>(make: (world: World) => State): (world: World) => State {
  const made = new WeakMap<World, State>()
  return world => {
    const state = made.get(world) ?? make(world)
    made.set(world, state)
    return state
  }
}

/** The same numbers in the same order at every start, so that demo data doesn't change under a test. */
export function seeded(state: number) {
  const next = () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
  return {
    next,
    /** A whole number from low to high, both included. */
    between: (low: number, high: number) => low + Math.floor(next() * (high - low + 1)),
    pick: <T>(items: readonly T[]) => items[Math.floor(next() * items.length)] as T,
  }
}
