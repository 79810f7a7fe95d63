/*
 * Loads one list of login sessions and derives from it which are active and which of those aren't
 * the current one. The result is a single reactive object that the sign-out and delete operations
 * work on: they take their request names from `acts`, read the selection and call `load` when they
 * are done.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { isActive, readSessions, type LoginSession } from '@/api/account/login-sessions'
import { callApi } from '@/api/request'
import { showFailure } from '@/platform/dialogs'
import { isLogin } from '@/utils/account/session'
import { useSelection } from '@/utils/list/selection'

export const NO_CONNECTION = '网络连接失败'

/**
 * Both kinds have the same keys, so callers can use `acts.revokeOne` without asking which list
 * they hold.
 */
const KINDS = {
  app: {
    list: 'login_sessions',
    revokeOne: 'revoke_login_session',
    revokeAll: 'revoke_other_login_sessions',
    delete: 'delete_login_session_records',
    refused: '设备列表加载失败',
  },
  web: {
    list: 'app_web_login_sessions',
    revokeOne: 'app_revoke_web_login_session',
    revokeAll: 'app_revoke_all_web_login_sessions',
    delete: 'app_delete_web_login_session_records',
    refused: '网页登录加载失败',
  },
} as const

/** The sessions on phones, or those in browsers, and which of them are chosen. */
export function useSessions(kind: keyof typeof KINDS) {
  const acts = KINDS[kind]
  /** None until the first reply. */
  const sessions = shallowRef<LoginSession[]>()
  const loading = ref(false)
  const failure = ref('')
  const selection = useSelection(() => sessions.value ?? [])
  const active = computed(() => sessions.value?.filter(isActive) ?? [])
  const others = computed(() => active.value.filter(({ current }) => current !== 1))
  // Numbers the loads; only the newest may write its reply or lower `loading`.
  let turn = 0

  async function load() {
    if (!isLogin()) return
    const mine = ++turn
    loading.value = true
    const reply = await callApi(acts.list, {}).catch(() => undefined)
    if (mine !== turn) return
    loading.value = false
    // Empty means success. A failed reload sets the reason but leaves the earlier sessions on
    // show.
    failure.value = reply?.code === 0 ? '' : reply ? reply.msg || acts.refused : NO_CONNECTION
    // The end of the sign-in has a dialog of its own.
    if (!isLogin()) sessions.value = undefined
    else if (failure.value) showFailure(failure.value)
    else sessions.value = readSessions(reply?.data)
    // Chosen ids that are no longer listed are dropped, so a later deletion can't send them. With
    // no sessions at all, every choice goes.
    selection.drop(selection.selectedIds.filter(id => !sessions.value?.some(session => session.id === id)))
  }

  return reactive({ kind, acts, sessions, active, others, loading, failure, selection, load })
}

export type Sessions = ReturnType<typeof useSessions>
