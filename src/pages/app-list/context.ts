import { inject, type InjectionKey, type Ref } from 'vue'
import type { AppRecord } from '@/api/apps/apps'
import type { CryptoType } from '@/api/apps/ciphers'
import type { SampleType } from '@/api/apps/samples'
import { activeToken } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import type { PagedList } from '@/utils/list/paged-list'

/** What the page shares with its sheets. */
export interface AppListContext {
  apps: PagedList<AppRecord>
  /** The last catalogue that wasn't empty. */
  cryptoTypes: Ref<CryptoType[]>
  sampleTypes: Ref<SampleType[]>
  openSafeConfig: (app: AppRecord) => unknown
}

export const appListKey: InjectionKey<AppListContext> = Symbol('app list')

export function useAppList() {
  const context = inject(appListKey)
  if (!context) throw new Error('Only the application list has these sheets')
  return context
}

/** Nothing is sent without a sign-in; says so when there is none. */
export function hasToken() {
  if (activeToken()) return true
  showToast({ title: '请先登录' })
  return false
}
