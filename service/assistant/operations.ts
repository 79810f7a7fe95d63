/*
 * Decides whether an operation planned by the assistant runs at once or waits for the developer's
 * consent. prepare weighs the plan's risk against the permissions on the desk, then declines in
 * words, runs the plan, or stores it under a fresh action id. ai_pending_action_execute later
 * looks up that id and runs what was stored. Loosening the permissions can need a danger ticket,
 * as does confirming a high-risk action.
 */
import {
  readAiPermissions,
  type AssistantControlOperations,
  type ReviewMode,
} from '../../src/api/assistant/assistant-control'
import { writeServiceTime } from '../../src/api/time'
import { ok, Refusal, refuse, type Area } from '../handlers'
import { useTicket } from '../security/danger'
import { deskOf, newToken, type Desk } from './state'

/** What the assistant says, and what it asks the app to do. */
export interface Answer {
  content: string
  client_actions?: object[]
}

type Risk = 'low' | 'medium' | 'high'

export interface Plan {
  type: string
  risk: Risk
  title: string
  summary: string
  target: string
  risk_reason?: string
  diff: { field: string; old: unknown; new: unknown }[]
  /** Gives what to tell the developer. */
  run: () => string
}

const UNREVIEWED: Record<ReviewMode, Risk[]> = {
  always: [],
  low_auto: ['low'],
  all_auto: ['low', 'medium'],
  all_auto_danger: ['low', 'medium', 'high'],
}
const REVIEW_MS = 600_000

function tryOut(run: Plan['run']) {
  try {
    return { ok: true, message: run() }
  } catch (error) {
    // A refusal is an expected outcome and becomes part of the reply; other errors go on up to the
    // caller.
    if (error instanceof Refusal) return { ok: false, error: error.message }
    throw error
  }
}

/** Carries an operation out, or puts it by for review, as far as the developer allows. */
export function prepare({ permissions, prepared }: Desk, { risk, run, ...plan }: Plan): Answer {
  const dangerous = risk === 'high'
  if (!permissions.ai_app_manage_enabled)
    return { content: '你还没有允许我管理应用。点顶部我的名字，打开 **AI 应用管理** 后再告诉我。' }
  if (dangerous && !permissions.ai_dangerous_action_enabled)
    return { content: '这属于高风险操作。点顶部我的名字，打开 **危险应用操作** 后再告诉我。' }

  const expires = Date.now() + REVIEW_MS
  // This object goes out to the app, so run is kept out of the spread and stays behind in the
  // prepared map.
  const action = {
    ...plan,
    action_id: `app_${newToken()}`,
    payload: { target: plan.target },
    dangerous,
    risk_level: risk,
    expires_at: writeServiceTime(expires),
  }
  // With low_auto a low risk runs here, while medium and high go on to be reviewed.
  if (UNREVIEWED[permissions.review_mode].includes(risk)) {
    const execution_result = tryOut(run)
    return {
      content: execution_result.ok
        ? `${execution_result.message}。按你的审查方式，这次没有再向你确认。`
        : `没有办成：${execution_result.error}。`,
      client_actions: [
        { ...action, auto_executed: execution_result.ok, execution_mode: 'auto_execute', execution_result },
      ],
    }
  }
  // The purpose contains a fresh token, so the ticket is asked for this one action. Its presence
  // also marks the stored action as high-risk when it is executed.
  const purpose = dangerous ? `ai_pending_action_${newToken()}` : undefined
  prepared.set(action.action_id, { purpose, expires, run })
  return {
    content: `我准备好了「**${plan.title}**」，请核对后确认。你确认之前，什么都不会改变。`,
    client_actions: [{ ...action, review_required: true, danger_purpose: purpose }],
  }
}

export const assistantControl: Area<AssistantControlOperations> = world => {
  const prove = (uid: number, purpose: string, ticket?: string) =>
    useTicket(world, uid, purpose, ticket || refuse('请先完成危险操作验证'))

  return {
    ai_app_permissions_get: (_fields, { account }) => ok(deskOf(world, account).permissions),

    ai_app_permissions_set(fields, { account }) {
      const desk = deskOf(world, account)
      const [before, wanted] = [desk.permissions, readAiPermissions(fields)]
      const asksNothing = wanted.review_mode === 'all_auto_danger'
      // Dangerous actions must have been allowed by an earlier request and stay allowed in this
      // one; switching on both at once is refused.
      if (asksNothing && !(before.ai_dangerous_action_enabled && wanted.ai_dangerous_action_enabled))
        refuse('请先开启危险应用操作')
      // A ticket is needed for switching this on; leaving it on or turning it off asks for none.
      if (wanted.ai_dangerous_action_enabled && !before.ai_dangerous_action_enabled)
        prove(account.uid, 'ai_dangerous_enable', fields.danger_ticket)
      if (asksNothing && before.review_mode !== wanted.review_mode)
        prove(account.uid, 'ai_all_auto_danger_enable', fields.danger_ticket)
      desk.permissions = wanted
      return ok(wanted, '设置已保存')
    },

    ai_pending_action_execute({ action_id, danger_ticket }, { account }) {
      const { prepared, permissions } = deskOf(world, account)
      const action = prepared.get(action_id) ?? refuse('操作不存在')
      // A retry after a lost reply gets the first result again.
      if (action.done) return ok(null, action.done)
      if (action.expires < Date.now()) refuse('操作已过期，请重新发起')
      // Permissions are checked again because they may have been withdrawn since the action was
      // prepared.
      if (!(action.purpose ? permissions.ai_dangerous_action_enabled : permissions.ai_app_manage_enabled))
        refuse('该操作的权限已关闭')
      if (action.purpose) prove(account.uid, action.purpose, danger_ticket)
      // Marked done after run returns, so a run that was refused can be tried again until the
      // action expires.
      action.done = action.run()
      return ok(null, action.done)
    },
  }
}
