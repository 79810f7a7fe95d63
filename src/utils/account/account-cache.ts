import { readAccountStats, readLianghaoConfig, readShownUserInfo } from '@/api/account/accounts'
import type { Membership } from '@/api/wallet/membership'
import { recordReader } from '@/api/read'

/** The cached account that the personal centre shows until the reply arrives. */
export const readMineUserCache = recordReader({
  userInfo: readShownUserInfo,
  stats: readAccountStats,
  isLianghao: false,
  lianghaoConfig: readLianghaoConfig,
  renameCards: 0,
  renamePrice: 0,
  avatarFrameCurrent: '',
  avatarFrameSrc: '',
})
export type MineUserCache = ReturnType<typeof readMineUserCache>

/** The cached security status that pages show until the reply arrives. */
export interface SecurityStatusCache {
  is_set: boolean
  email_bound: boolean
  masked_email: string
  danger_enabled: boolean
  danger_mode: 'secondary' | 'email' | 'both'
}

declare module '@/platform/storage' {
  interface StoredValues {
    mine_user_cache: MineUserCache
    user_info: Membership
    user_sec_pwd_status: SecurityStatusCache
  }
}
