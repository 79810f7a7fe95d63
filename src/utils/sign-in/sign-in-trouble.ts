/** A frozen account, as far as the page knows it. */
export interface FrozenAccount {
  /** What was typed to sign in; it names the account to the service. */
  user: string
  /** The service's name for it, where it gave one. */
  account?: string
  maskedEmail?: string
  /** An address that was typed already. */
  email?: string
}

/** Why somebody can't get in. A frozen account can be unfrozen from the alert. */
export interface SignInTrouble { kind: 'normal' | 'ban' | 'freeze', title: string, message: string, frozen?: FrozenAccount }

/** The service tells a banned and a frozen account by its words alone. */
export function troubleOf(message: string, frozen?: FrozenAccount, title = '登录失败'): SignInTrouble {
  if (message.includes('封禁')) return { kind: 'ban', title: '账号已封禁', message }
  if (message.includes('冻结')) return { kind: 'freeze', title: '账号已冻结', message, frozen }
  return { kind: 'normal', title, message }
}
