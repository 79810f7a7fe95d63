/*
 * Makes the developer accounts of a demo world. One helper lays the given fields over plain
 * defaults, so an entry names only what sets it apart; a trouble marks an account that sign-in
 * treats differently.
 */
import type { Account } from '../world'

/** The password of all of them is demo1234. */
export const developer = (given: Pick<Account, 'uid' | 'user' | 'name'> & Partial<Account>): Account => ({
  pass: 'demo1234',
  email: `${given.user}@norv.test`,
  qq: '',
  avatar: '',
  power: 0,
  gxqm: '',
  rmb: 0,
  rmb_tc: 0,
  ai_currency: 0,
  kami: 200,
  daili: 2,
  ...given,
})

/**
 * Builds new objects at each call, so a trouble deleted from one list stays in the next.
 */
export const demoAccounts = (): Account[] => [
  developer({
    uid: 10086,
    user: 'demo',
    name: '林小北',
    qq: '10001',
    power: 3,
    gxqm: '把复杂留给代码，把简单留给用户',
    rmb: 28_650,
    rmb_tc: 100_000,
    ai_currency: 88.6,
    kami: 5000,
    daili: 12,
  }),
  developer({ uid: 10087, user: 'second', name: '南风工作室', power: 1, rmb: 1280, kami: 1000, invitedBy: 10086 }),
  developer({ uid: 10088, user: 'device', name: '陈一帆', trouble: 'new device', invitedBy: 10086 }),
  developer({ uid: 10089, user: 'frozen', name: '苏禾', trouble: 'frozen' }),
  developer({ uid: 10090, user: 'banned', name: '无名软件', trouble: 'banned' }),
  developer({ uid: 10091, user: 'strict', name: '周正', trouble: 'web only' }),
]
