import type { UserInfoRecord } from '@/api/accounts'

/** The personal centre's first picture of the account, shown until the service has answered. */
export interface MineUserCache { userInfo?: Partial<UserInfoRecord> }

/** The last known protection of the account, for the pages that show it before the service has answered. */
export interface SecurityStatusCache { is_set: boolean, email_bound: boolean, masked_email: string, danger_enabled: boolean, danger_mode: 'secondary' | 'email' | 'both' }

declare module '@/platform/storage' {
  interface StoredValues {
    mine_user_cache: MineUserCache
    user_sec_pwd_status: SecurityStatusCache
  }
}
