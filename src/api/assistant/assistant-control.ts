/*
 * Turns loosely typed replies about the assistant's permissions and memories into fixed shapes,
 * and types the operations that load or save permissions and execute a prepared action.
 */
import type { Operation } from '../operations'
import { choiceReader, readFields, readFlag, readId, recordReader } from '../read'

const readReviewMode = choiceReader('always', 'low_auto', 'all_auto', 'all_auto_danger')
export type ReviewMode = ReturnType<typeof readReviewMode>

/** What the assistant is allowed to do. */
export interface AiPermissions {
  ai_app_manage_enabled: boolean
  ai_dangerous_action_enabled: boolean
  review_mode: ReviewMode
}

export function readAiPermissions(value: unknown): AiPermissions {
  const given = readFields(value)
  const manages = readFlag(given.ai_app_manage_enabled)
  // The dangerous switch counts only under the main one: with management off, it reads as false
  // whatever was sent. The review mode comes from `ai_action_review_mode` when `review_mode` is
  // missing or empty.
  return {
    ai_app_manage_enabled: manages,
    ai_dangerous_action_enabled: manages && readFlag(given.ai_dangerous_action_enabled),
    review_mode: readReviewMode(given.review_mode || given.ai_action_review_mode),
  }
}

export const readMemory = recordReader({ id: readId, type_label: '', title: '', content: '' })
export type AiMemoryItem = ReturnType<typeof readMemory>

export interface AssistantControlOperations {
  ai_app_permissions_get: Operation<object, AiPermissions>
  /** Takes all three at once. */
  ai_app_permissions_set: Operation<
    {
      /**
       * Both switches are sent as numbers, while readAiPermissions gives them back as booleans.
       */
      ai_app_manage_enabled: number
      ai_dangerous_action_enabled: number
      review_mode: ReviewMode
      danger_ticket?: string
    },
    AiPermissions
  >
  /** Executes an action that the assistant has prepared. */
  ai_pending_action_execute: Operation<{ action_id: string; danger_ticket?: string }>
}
