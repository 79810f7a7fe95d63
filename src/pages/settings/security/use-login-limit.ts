/*
 * Shows and changes the account's device limit. `text` and `choose` share one reactive `limit`,
 * which `state` fills from the server, and a limit set by an administrator overrides the user's
 * own in both.
 */
import { computed, reactive } from 'vue'
import { formPost } from '@/api/request'
import { readLoginLimit } from '@/api/account/security'
import { showActionSheet, showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { useToldState } from '@/utils/request/told-state'

/**
 * The place is the value: 0 follows the system, 1 means no limit, and 4 means 3 devices. `choose`
 * converts by adding or subtracting one, so the order must not change.
 */
const CHOICES = ['遵循系统设置', '不限制', ...Array.from({ length: 20 }, (_, place) => `最多 ${place + 1} 台设备`)]

const describe = (limit: number) => (limit ? `最多 ${limit} 台` : '不限制')

/** How many devices may be signed in at once. */
export function useLoginLimit() {
  const limit = reactive(readLoginLimit({}))
  // The current values lie under the reply, so a field it leaves out keeps its value.
  const state = useToldState(
    () => formPost('login_session_limit_get', {}),
    data => Object.assign(limit, readLoginLimit({ ...limit, ...data })),
  )

  const text = computed(() => {
    if (limit.admin_limit !== null) return `管理员：${describe(limit.effective_limit)}`
    return limit.user_limit === null ? '遵循系统' : describe(limit.user_limit)
  })

  async function choose() {
    if (!(await state.ensure())) return
    if (limit.admin_limit !== null) return showToast({ title: '该账号已由管理员设置上限' })
    const place = await showActionSheet(CHOICES, {
      title: '设备上限',
      current: limit.user_limit === null ? 0 : limit.user_limit + 1,
    })
    if (place === undefined) return
    const saved = await attempt(formPost('login_session_limit_set', { limit: place ? String(place - 1) : '' }), {
      loading: '保存中...',
      refused: '保存失败',
      network: '网络错误',
    })
    if (saved) showToast({ title: '设置已保存', icon: 'success' })
    // Runs after a failed save too, so the text shows what the server holds.
    await state.load()
  }

  return reactive({ offered: computed(() => limit.user_custom_enabled), text, choose, refresh: state.refresh })
}
