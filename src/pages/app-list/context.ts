/*
 * Gives the application list's sheets typed access to the page's shared state through Vue's
 * provide and inject, without passing props.
 */
import { inject, type InjectionKey, type Ref } from 'vue'
import type { AppRecord } from '@/api/apps/apps'
import type { CryptoType } from '@/api/apps/ciphers'
import type { SampleType } from '@/api/apps/samples'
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
  // Nothing was provided above this component, so it fails at once instead of later on an
  // undefined field.
  if (!context) throw new Error('Only the application list has these sheets')
  return context
}
