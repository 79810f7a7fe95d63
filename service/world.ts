import type { AppConfig } from '../src/api/app-config'
import { demoConfig } from './demo/config'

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
  frozen?: boolean
  banned?: boolean
}

/** Everything that the service remembers, for as long as it runs. */
export class World {
  readonly random = seeded(20261226)
  readonly accounts: Account[] = [
    { uid: 10086, user: 'demo', pass: 'demo1234', name: '林小北', email: 'demo@norv.test', qq: '10001', avatar: '', power: 3 },
    { uid: 10087, user: 'second', pass: 'demo1234', name: '南风工作室', email: 'second@norv.test', qq: '', avatar: '', power: 1 },
  ]
  /** Who is signed in with which token. */
  readonly sessions = new Map<string, Account>()
  readonly config: AppConfig = demoConfig()

  signIn(account: Account): string {
    const token = crypto.randomUUID().replaceAll('-', '')
    this.sessions.set(token, account)
    return token
  }
}

/** The same numbers in the same order at every start, so that demo data doesn't change under a test. */
function seeded(state: number) {
  const next = () => {
    state = (state + 0x6D2B79F5) | 0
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
