import { shallowReactive } from 'vue'
import { isUsableAccount, readShownUserInfo, readUserInfo, type UserInfoRecord } from '@/api/account/accounts'
import { isRecord, readNumber, readText } from '@/api/read'
import { endsSignIn, isErrorPage, queryGet } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { emit, on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { reportStats } from '@/utils/app/stats'
import { leaveNotices } from '@/utils/notices'
import { readMineUserCache, type MineUserCache } from './account-cache'
import { handleForcedLogout } from './forced-logout'
import { addLoginHistory, isLogin } from './session'

export interface Account extends MineUserCache {
  isLogin: boolean
  /** The full record, once it has been loaded in this run. */
  record: UserInfoRecord | undefined
}

const nobody = (): Account => ({ ...readMineUserCache({}), isLogin: false, record: undefined })

/** The signed-in account from the cache; right after a sign-in only its name is known. */
function remembered(): Account {
  if (!isLogin()) return nobody()
  const cache = readMineUserCache(storage.get('mine_user_cache'))
  const uid = readNumber(storage.get('user_uid'))
  const isHis = cache.userInfo.uid > 0 && (!uid || cache.userInfo.uid === uid)
  return {
    ...(isHis ? cache : readMineUserCache({ userInfo: { name: storage.get('user_name') } })),
    isLogin: true,
    record: undefined,
  }
}

/** The signed-in developer, shared by all pages. Shallow: replace its fields, don't mutate them. */
export const account = shallowReactive(remembered())

let newest: Promise<boolean> | undefined
let loads = 0

on('account-changed', () => {
  loads++
  newest = undefined
  Object.assign(account, remembered())
})

/**
 * Loads the account; true on success. A load overtaken by a newer one resolves with that one's result. `quiet` shows no
 * toast for a network error.
 */
export function loadUserInfo({ quiet = false } = {}): Promise<boolean> {
  return (newest = load(++loads, quiet))
}

async function load(turn: number, quiet: boolean): Promise<boolean> {
  if (!isLogin()) {
    Object.assign(account, nobody())
    return false
  }
  const token = storage.get('user_token')
  const reply = await queryGet('get_info', {}).catch(() => undefined)
  if (token !== storage.get('user_token') || !isLogin()) return false
  if (turn !== loads) return newest ?? false

  if (!reply || isErrorPage(reply)) {
    if (!quiet) showToast({ title: '网络错误，请检查网络连接' })
  } else if (reply.code === -1) handleForcedLogout(reply.msg)
  else if (endsSignIn(reply)) Object.assign(account, nobody())
  else if (reply.code === 0 && isRecord(reply.data)) return take(readUserInfo(reply.data))
  return false
}

function take(record: UserInfoRecord) {
  if (!isUsableAccount(record)) {
    leaveNotices(() => storage.remove('user_token', 'user_uid', 'user_sec_pwd_status'))
    emit('account-changed')
    return false
  }
  const cache: MineUserCache = {
    userInfo: readShownUserInfo({ ...record, name: record.name || record.display_name || record.user }),
    stats: record.stats ?? account.stats,
    isLianghao: record.is_lianghao,
    lianghaoConfig: record.lianghao_config ?? account.lianghaoConfig,
    renameCards: record.rename_cards,
    renamePrice: Number(record.name_rmb),
    avatarFrameCurrent: record.avatar_frame,
    avatarFrameSrc: record.avatar_frame_src,
  }
  Object.assign(account, cache, { isLogin: true, record })
  storage.set('mine_user_cache', cache)
  const email = record.email || readText(storage.get('last_login_email'))
  if (email) storage.set('last_login_email', email)
  addLoginHistory({ email, userName: record.name || record.user, account: record.user || email, qq: record.qq })
  return true
}

/** Signs out at the user's wish, keeping the token for the quick sign-in. The page asks first and shows the toast. */
export function signOut() {
  reportStats('logout')
  leaveNotices(() => {
    // The caches go first, to make room in a full storage. If the mark still can't be saved, the token must go.
    storage.remove('mine_user_cache', 'user_info', 'home_figures_cache', 'user_sec_pwd_status')
    if (!storage.set('manual_logout', '1')) storage.remove('user_token')
  })
  emit('account-changed')
}
