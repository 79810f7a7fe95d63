import type { SignInReply } from '@/api/account/accounts'
import { readList, recordReader } from '@/api/read'
import { activeToken } from '@/api/request'
import { deviceInfo } from '@/platform/device'
import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'

/** One remembered account of the quick sign-in. */
const readHistoryEntry = recordReader({ email: '', userName: '', account: '', qq: '' })
export type LoginHistoryEntry = ReturnType<typeof readHistoryEntry>

declare module '@/platform/events' {
  interface AppEvents {
    /** Somebody has signed in or out; storage is already up to date. */
    'account-changed': void
  }
}

declare module '@/platform/storage' {
  interface StoredValues {
    user_uid: number | string
    user_name: string
    user_account: string
    user_qq: string
    user_email: string
    /** The key of the last account to sign in; not always an e-mail address. */
    last_login_email: string
    /** "1" after a sign-out; a token that is still stored is then not used. */
    manual_logout: string
    /** The last token of each account that signed in on this phone. */
    [token: `user_token_${string}`]: string
    login_history: LoginHistoryEntry[]
    app_device_id: string
  }
}

/** The service accepts these characters and no others. */
export const EMAIL_PATTERN = /^[\w[\]\\^`.-]+@[\w[\]\\^`.-]+\.[\w[\]\\^`.-]+$/

/** The validation message for an e-mail address, or undefined if it is valid. */
export function emailProblem(email: string) {
  if (!email) return '请输入邮箱'
  if (!EMAIL_PATTERN.test(email)) return '请输入正确的邮箱'
}

export const isLogin = () => Boolean(activeToken())

export function saveAccountToken(accountKey: string, token: string) {
  if (accountKey && token) storage.set(`user_token_${accountKey}`, token)
}

export const readLoginHistory = () =>
  readList(storage.get('login_history'), readHistoryEntry).filter(({ email }) => email)

export const writeLoginHistory = (history: LoginHistoryEntry[]) => storage.set('login_history', history)

const HISTORY_LENGTH = 10

/** Puts an account at the front of the remembered ones. */
export function addLoginHistory({ email, userName = '', account = '', qq = '' }: Partial<LoginHistoryEntry>) {
  if (!email || !EMAIL_PATTERN.test(email)) return
  const others = readLoginHistory().filter(entry => entry.email !== email)
  writeLoginHistory([{ email, userName, account, qq }, ...others].slice(0, HISTORY_LENGTH))
}

/** The last token of a remembered account, if the phone still has it. */
export const tokenOfAccount = (email: string) =>
  storage.get(`user_token_${email}`) || (storage.get('last_login_email') === email && storage.get('user_token')) || ''

/** Removes a remembered account and its stored tokens. The current sign-in is not affected. */
export function removeLoginHistory(email: string) {
  const leftBehind =
    storage.get('last_login_email') === email || storage.get('user_token') === storage.get(`user_token_${email}`)
  if (leftBehind && !isLogin()) storage.remove('user_token')
  const history = readLoginHistory()
  // If the sign-in reply had no e-mail address, the token was stored under the account name.
  storage.remove(`user_token_${email}`, `user_token_${history.find(entry => entry.email === email)?.account ?? email}`)
  writeLoginHistory(history.filter(entry => entry.email !== email))
}

/** Clears the cached account data, so that the next account doesn't see it. */
export function forgetAccount() {
  storage.remove(
    'mine_user_cache',
    'user_info',
    'home_figures_cache',
    'user_sec_pwd_status',
    'user_account',
    'user_qq',
    'user_email',
  )
}

/** Stores a sign-in. `accountKey` is what the account is remembered by: its e-mail address, if it has one. */
export function saveLoginResult({ token, uid, name, user, qq }: SignInReply, accountKey: string) {
  forgetAccount()
  storage.set('user_token', token)
  storage.set('user_uid', uid)
  storage.set('user_name', name || user || accountKey)
  storage.set('last_login_email', accountKey)
  addLoginHistory({ email: accountKey, userName: name || user, account: user || accountKey, qq })
  saveAccountToken(accountKey, token)
  storage.remove('manual_logout')
  emit('account-changed')
}

export interface LoginDeviceData {
  device_id: string
  platform: string
}

/** Identifies this device to the service. A browser gets a generated id, which is stored. */
export async function buildLoginDeviceData(): Promise<LoginDeviceData> {
  const device = await deviceInfo().catch(() => ({ id: '', platform: '', osName: '', system: '' }))
  let id = storage.get('app_device_id') || device.id
  if (!id) {
    id = `app-${Date.now().toString(36)}-${Array.from({ length: 8 }, () => Math.floor(Math.random() * 36).toString(36)).join('')}`
    storage.set('app_device_id', id)
  }
  return { device_id: id, platform: device.platform || device.osName || device.system || '未知' }
}
