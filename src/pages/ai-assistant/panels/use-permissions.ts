/*
 * Loads, shows and saves the assistant's three linked permission values. The switches and the mode
 * sheet all end in saveAiPermissions, and the riskier choices first pass a confirmation that
 * yields a ticket. The shown values may run ahead of the server during a save, then follow its
 * answer or go back. Loading and saving are kept apart by aiPermissionSaving.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { readAiPermissions, type AiPermissions, type ReviewMode } from '@/api/assistant/assistant-control'
import { isRecord } from '@/api/read'
import { formPost, isErrorPage } from '@/api/request'
import { confirmOperation, dangerQuestion, showActionSheet, showFailure, showToast } from '@/platform/dialogs'
import { useDangerousOperation } from '@/utils/account/danger'
import { isLogin } from '@/utils/account/session'
import { needsData } from '@/utils/list/paged-list'
import { orEmpty } from '@/utils/request/loaded'
import { useToldState } from '@/utils/request/told-state'
import { store } from '../store'

/**
 * The order of the keys is the order in the action sheet, whose answer is used as an index into
 * them. `choice` is the wording in that sheet; `text` and `description` describe the mode in
 * force.
 */
const REVIEW_MODES: Record<ReviewMode, { choice: string; text: string; description: string }> = {
  always: { choice: '每次审查', text: '每次审查', description: '所有服务端操作均需确认' },
  low_auto: { choice: '低危操作免审', text: '低危自动', description: '低危操作自动执行，高风险操作需二次验证' },
  all_auto: {
    choice: '普通操作免审',
    text: '全部自动（开启需验证）',
    description: '普通操作自动执行，高风险操作需二次验证',
  },
  all_auto_danger: {
    choice: '全自动',
    text: '全自动含危险（开启需验证）',
    description: '全部操作（含危险操作）自动执行，无需逐项确认',
  },
}

const DANGEROUS_TEXT =
  '开启后，AI 可生成应用状态修改、签到、余额转账、应用转让、移入回收站、恢复、永久删除和清空回收站等高风险操作。每次高风险执行仍需审查卡和危险验证。'
const ALL_AUTO_TEXT =
  '开启后，AI 生成的全部操作（含应用状态修改、签到、余额转账、应用转让、移入回收站、恢复、永久删除、清空回收站等高风险操作）都将自动执行，无需逐项确认。开启前需完成一次身份验证。'

/** The assistant's permissions. A save sends all three values, so none can be changed before they have loaded. */
export function usePermissions() {
  const dangerously = useDangerousOperation()
  // Replaced as a whole and not edited in place here, so a save can keep the old object and put it
  // back if it fails.
  const current = shallowRef(readAiPermissions({ ai_app_manage_enabled: true }))
  const aiPermissionSaving = ref(false)
  const state = useToldState(
    () => formPost('ai_app_permissions_get', {}).then(needsData).then(orEmpty),
    data => (current.value = readAiPermissions(data)),
  )
  const locked = computed(() => aiPermissionSaving.value || !state.told.value)
  // Neither told nor loading: nothing is known and nothing is on its way.
  const failed = computed(() => !state.told.value && !state.loading.value)

  const aiReviewModeText = computed(() => REVIEW_MODES[current.value.review_mode].text)
  const aiReviewModeDescription = computed(() => REVIEW_MODES[current.value.review_mode].description)
  const aiReviewModeNote = computed(() => (current.value.review_mode === 'all_auto_danger' ? '' : '；高危操作始终确认'))

  function fetchAiPermissions() {
    // A refresh during a save could bring back values read before it and show them over the new
    // ones.
    if (isLogin() && !aiPermissionSaving.value) void state.refresh()
  }

  async function saveAiPermissions(changes: Partial<AiPermissions>, danger_ticket?: string) {
    if (aiPermissionSaving.value) return
    const [previous, asker] = [current.value, store.value]
    const wanted = readAiPermissions({ ...previous, ...changes })
    // Switching dangerous actions off also ends the no-review mode, and switching them on doesn't restore it.
    const staysDangerous = previous.ai_dangerous_action_enabled && wanted.ai_dangerous_action_enabled
    // For example, all_auto_danger is sent as always when dangerous actions are switched off,
    // while low_auto is kept as it is.
    if (wanted.review_mode === 'all_auto_danger' && !staysDangerous) wanted.review_mode = 'always'
    // The wanted values show before the reply, so a switch reacts at once. Turning dangerous
    // actions on is the exception and shows only when the server has agreed.
    if (!changes.ai_dangerous_action_enabled) current.value = wanted

    aiPermissionSaving.value = true
    // A request that fails becomes undefined, which the code below tells apart from a refusal that
    // came with a reply. The two flags are sent as 1 or 0.
    const reply = await formPost('ai_app_permissions_set', {
      ai_app_manage_enabled: Number(wanted.ai_app_manage_enabled),
      ai_dangerous_action_enabled: Number(wanted.ai_dangerous_action_enabled),
      review_mode: wanted.review_mode,
      danger_ticket,
    }).catch(() => undefined)
    // This has to be reset before the calls of fetchAiPermissions below, which do nothing while a
    // save is marked as running.
    aiPermissionSaving.value = false
    // The store was replaced during the wait, so neither the reply nor `previous` may be shown any
    // more. The values are loaded anew.
    if (asker !== store.value) return fetchAiPermissions()

    const saved = reply?.code === 0 && isRecord(reply.data)
    // After a success the server's values count, even where they differ from the wanted ones.
    current.value = saved ? readAiPermissions(reply.data) : previous
    if (saved) showToast({ title: reply.msg || '设置已保存', icon: 'success' })
    else showFailure(reply ? reply.msg || '保存失败' : '网络错误')
    // Without a proper reply it is unknown whether the save took effect, so the server is asked.
    if (!reply || isErrorPage(reply)) fetchAiPermissions()
  }

  const onAiManageSwitch = (on: boolean) => saveAiPermissions({ ai_app_manage_enabled: on })

  function onAiDangerousSwitch(on: boolean) {
    // Switching off needs neither a question nor a ticket.
    if (!on) return saveAiPermissions({ ai_dangerous_action_enabled: false })
    const ask = () => confirmOperation(dangerQuestion('开启危险应用操作？', DANGEROUS_TEXT, '确认开启'))
    return dangerously({ ask, message: DANGEROUS_TEXT, purpose: 'ai_dangerous_enable', tellsReason: true }, ticket =>
      saveAiPermissions({ ai_dangerous_action_enabled: true }, ticket),
    )
  }

  async function selectAiReviewMode() {
    if (!current.value.ai_app_manage_enabled) return showToast({ title: '请先开启 AI 应用管理' })
    const modes = Object.keys(REVIEW_MODES) as ReviewMode[]
    // A dismissed sheet gives no index, and -1 then reads undefined, which ends the function on
    // the next line. With ?? the index 0 still counts as the first mode.
    const review_mode = modes[(await showActionSheet(modes.map(mode => REVIEW_MODES[mode].choice))) ?? -1]
    if (!review_mode || review_mode === current.value.review_mode) return
    // Only the mode without review needs a ticket. It also needs dangerous actions to be on
    // already, because saveAiPermissions would otherwise turn it back into always.
    if (review_mode !== 'all_auto_danger') return saveAiPermissions({ review_mode })
    if (!current.value.ai_dangerous_action_enabled) return showToast({ title: '请先开启危险应用操作' })
    await dangerously(
      {
        ask: () => confirmOperation(dangerQuestion('开启全自动（含危险操作）？', ALL_AUTO_TEXT, '确认开启')),
        message: '开启全自动（含危险操作）后，AI 生成的所有操作都将自动执行，无需逐项确认。',
        purpose: 'ai_all_auto_danger_enable',
        tellsReason: true,
      },
      ticket => saveAiPermissions({ review_mode }, ticket),
    )
  }

  return reactive({
    current,
    aiPermissionSaving,
    locked,
    failed,
    aiReviewModeText,
    aiReviewModeDescription,
    aiReviewModeNote,
    fetchAiPermissions,
    onAiManageSwitch,
    onAiDangerousSwitch,
    selectAiReviewMode,
  })
}

export type Permissions = ReturnType<typeof usePermissions>
