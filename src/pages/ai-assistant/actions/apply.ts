/*
 * Carries out the client actions that came with an assistant's answer and counts how they ended.
 * Entries are cut to a few, checked by checkAction, sorted so that cards and navigation don't
 * disturb each other, and run one at a time. Ids of applied actions are kept in storage, which
 * stops an answer from acting again when it is processed twice. Cards are left to the host, and
 * changes to applications are announced with the 'app-list-changed' event.
 */
import { isOn } from '@/api/system/app-config'
import { readFields, readList, readText } from '@/api/read'
import { confirm, showFailure, showToast } from '@/platform/dialogs'
import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'
import { isLogin } from '@/utils/account/session'
import { openForApp } from '@/utils/apps/open-for-app'
import { changeAppSetting } from '@/utils/app/settings'
import { saveFunctionKeys, saveFunctionStyle } from '@/utils/look/mine-layout'
import { push } from '@/utils/page/navigation'
import { musicConfig } from '@/utils/sound/music'
import { firstChars } from '../store/records'
import { checkAction, isActionId, type AiClientAction, type InputRequest, type Review } from './check'

declare module '@/platform/storage' {
  interface StoredValues {
    norv_ai_setting_action_ids: string[]
  }
}

/** What the actions need of the page. */
export interface ActionHost {
  /** Tells whether the user agreed and it was done. */
  showAppActionCard: (review: Review) => Promise<boolean>
  openInputCard: (request: InputRequest) => void
  /** A dangerous action ran without review, so the review mode may have been changed elsewhere. */
  reloadPermissions: () => void
}

/**
 * A skipped action is neither counted nor remembered, so the same id can still be carried out
 * later.
 */
type Outcome = 'applied' | 'failed' | 'skipped'

const ACTIONS_PER_ANSWER = 4
const KEPT_IDS = 100
const source = 'ai-assistant'

/** The order of actions: an input card would cover the review cards, and navigating may close this page. */
const turnOf = (action?: AiClientAction) => (action?.kind === 'navigation' ? 2 : action?.kind === 'input' ? 1 : 0)

/**
 * Blank ids are dropped and the newest 100 kept, so a long history can't grow the stored list
 * without end.
 */
const getAppliedSettingActionIds = () =>
  readList(storage.get('norv_ai_setting_action_ids'), readText).filter(Boolean).slice(-KEPT_IDS)

export async function offerSignIn(text: string) {
  if (await confirm(text, { title: '请先登录', confirmText: '去登录' })) void push('/pages/login/login')
}

async function carryOut(action: AiClientAction, action_id: string, host: ActionHost): Promise<Outcome> {
  switch (action.kind) {
    case 'setting':
      // Music can't be switched on while its configuration doesn't enable it; switching it off
      // passes regardless.
      if (action.setting === 'music' && action.value && !isOn(musicConfig.value?.enabled)) return 'failed'
      changeAppSetting(action.setting, action.value, { source, action_id })
      return 'applied'
    case 'navigation':
      // This page needs an application first. Ending without one counts as skipped, whereas a push
      // that fails below counts as failed.
      if (isLogin() && action.route === '/pages/jklist/jklist')
        return (await openForApp(action.route)) ? 'applied' : 'skipped'
      if (isLogin()) return (await push(action.route)) ? 'applied' : 'failed'
      await offerSignIn('登录后才能前往该页面。')
      return 'skipped'
    case 'layout':
      if (action.order) saveFunctionKeys(action.order)
      if (action.style) saveFunctionStyle(action.style.key, action.style)
      return 'applied'
    case 'remembered':
      showToast({ title: '记忆已自动保存', icon: 'success' })
      return 'applied'
    case 'input':
      // The card is only opened here; what the user fills in isn't awaited, so nothing has been
      // applied yet.
      host.openInputCard(action.request)
      return 'skipped'
    case 'review':
      if (!(await host.showAppActionCard(action.review))) return 'skipped'
      // Saving a memory changes no application, so the lists needn't reload.
      if (!action.review.memory) emit('app-list-changed', { source, action_id })
      return 'applied'
    case 'executed':
      if (action.dangerous) host.reloadPermissions()
      emit('app-list-changed', { source, action_id })
      return 'applied'
    case 'refused':
      showFailure(firstChars(action.error, 80), 2600)
      return 'failed'
  }
}

/** Whether the service ran an operation without review, even one whose entry fails the checks. */
export const hasAutoExecuted = (given: unknown) =>
  readList(given, readFields).some(
    entry => entry.auto_executed === true && readFields(entry.execution_result).ok !== false,
  )

/** Carries out an answer's actions one after another, each at most once, until `flow` is stopped. */
export async function applyAiClientActions(given: unknown, host: ActionHost, flow: AbortSignal) {
  // The cut comes before the sorting: of five entries the fifth is dropped, even if it would have
  // run first.
  const entries = (Array.isArray(given) ? given : [])
    .slice(0, ACTIONS_PER_ANSWER)
    .map(readFields)
    .map(entry => ({
      id: readText(entry.action_id),
      action: isActionId(entry.action_id) ? checkAction(entry) : undefined,
    }))
    .sort((one, other) => turnOf(one.action) - turnOf(other.action))
  const counts = { applied: 0, failed: 0, reviewedOperations: 0 }
  for (const { id, action } of entries) {
    // Stopping takes effect between actions; one that has begun is awaited to its end.
    if (flow.aborted) break
    // The list is read again for each entry, so an id that occurs twice in one answer is applied
    // once.
    if (getAppliedSettingActionIds().includes(id)) continue
    // An entry with a malformed id or a failed check has no action and counts as failed.
    const outcome = action ? await carryOut(action, id, host) : 'failed'
    if (outcome !== 'skipped') counts[outcome]++
    if (outcome === 'applied' && action?.kind === 'review' && !action.review.memory) counts.reviewedOperations++
    // Recorded only after success, so a failed action can be tried again under the same id.
    if (outcome === 'applied')
      storage.set('norv_ai_setting_action_ids', [...getAppliedSettingActionIds(), id].slice(-KEPT_IDS))
  }
  return counts
}
