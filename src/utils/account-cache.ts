/** The personal centre's first picture of the account, shown until the service has answered. */
export interface MineUserCache { userInfo?: { uid?: number | string, name?: string, user?: string, email?: string, qq?: string, power?: number } }

declare module '@/platform/storage' {
  interface StoredValues { mine_user_cache: MineUserCache }
}
