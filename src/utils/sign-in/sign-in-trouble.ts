/** What the page knows about a frozen account. */
export interface FrozenAccount {
  /** The name typed to sign in; it identifies the account in requests. */
  user: string
  /** The account name from the reply, if any. */
  account?: string
  maskedEmail?: string
  /** An e-mail address that the user has already typed. */
  email?: string
}

/** Why a sign-in failed. A frozen account can be unfrozen from the alert. */
export interface SignInTrouble {
  kind: 'normal' | 'ban' | 'freeze'
  title: string
  message: string
  frozen?: FrozenAccount
}

/** The service marks banned and frozen accounts only in the message text. */
export function troubleOf(message: string, frozen?: FrozenAccount, title = '登录失败'): SignInTrouble {
  if (message.includes('封禁')) return { kind: 'ban', title: '账号已封禁', message }
  if (message.includes('冻结')) return { kind: 'freeze', title: '账号已冻结', message, frozen }
  return { kind: 'normal', title, message }
}
