import { reactive, ref } from 'vue'
import { readDangerStatus, type DangerVerifyStatus } from '@/api/account/danger'
import { readFields } from '@/api/read'
import { formPost } from '@/api/request'
import { storage } from '@/platform/storage'
import { useToldState } from '@/utils/request/told-state'
import { isLogin } from './session'

function readCache() {
  const cache = readFields(isLogin() && storage.get('user_sec_pwd_status'))
  return 'is_set' in cache
    ? readDangerStatus({ ...cache, danger_verify_enabled: cache.danger_enabled, danger_verify_mode: cache.danger_mode })
    : undefined
}

/** The account's security status. Starts from the cache; `load` fetches it and updates the cache. */
export function useSecurityStatus() {
  const cached = readCache()
  const status = reactive(cached ?? readDangerStatus({}))
  /** True once there is a status, cached or loaded. */
  const known = ref(cached !== undefined)

  /** Applies and caches a loaded or saved status. */
  function change(changes: Partial<DangerVerifyStatus>) {
    const { danger_verify_enabled, danger_verify_mode, ...rest } = Object.assign(status, changes)
    known.value = true
    if (isLogin())
      storage.set('user_sec_pwd_status', {
        ...rest,
        danger_enabled: danger_verify_enabled,
        danger_mode: danger_verify_mode,
      })
  }

  const state = useToldState(
    () => formPost('app_secondary_password_status', {}),
    data => change(readDangerStatus(data)),
  )
  return reactive({ status, known, change, ...state })
}

export type SecurityStatus = ReturnType<typeof useSecurityStatus>
