/*
 * Drives the review card and turns the user's decision into a promise. showAppActionCard opens the
 * card and returns a promise that close settles, with true once the work is done and false on
 * cancelling. Confirming either saves a memory or executes a pending operation, which needs a
 * ticket first if it is dangerous. A failed attempt leaves the card open and the promise pending.
 */
import { reactive, ref, shallowRef } from 'vue'
import { askAssistantApi } from '@/api/assistant/assistant'
import { formPost, wentUnanswered } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { useDangerTicket } from '@/utils/account/danger'
import { attempt } from '@/utils/request/attempt'
import type { Review } from './check'

/** The review card: nothing that it shows happens before the user has agreed. */
export function useReview() {
  const requestDangerTicket = useDangerTicket()
  const showAppActionConfirm = ref(false)
  /** Keeps the content while the card closes. */
  const pendingAppAction = shallowRef<Review>()
  const appActionExecuting = ref(false)
  /** An execution got no answer: it may have happened. */
  const doubtful = ref(false)
  // Resolves the promise of the open card. Being set also marks that a card is open.
  let answer: ((done: boolean) => void) | undefined

  function showAppActionCard(review: Review) {
    // One card at a time: a second review is declined at once, as replacing the resolver would
    // leave the first caller waiting forever.
    if (answer) return Promise.resolve(false)
    pendingAppAction.value = review
    showAppActionConfirm.value = true
    doubtful.value = false
    return new Promise<boolean>(resolve => (answer = resolve))
  }

  function close(done: boolean) {
    showAppActionConfirm.value = false
    // The resolver is cleared right after, so closing again has no effect and the next card can
    // open.
    answer?.(done)
    answer = undefined
  }

  async function saveConfirmedMemory(action_id: string, memory: NonNullable<Review['memory']>) {
    const request = askAssistantApi('ai_chat/memory_save', { action_id, ...memory })
    const saved = await attempt<'ai_chat/memory_save'>(request, { refused: '保存失败', network: '保存记忆失败' })
    if (saved) showToast({ title: '记忆已保存', icon: 'success' })
    return saved
  }

  async function executePendingAppAction({ action_id, dangerous, danger_purpose, summary }: Review) {
    const danger_ticket = dangerous
      ? await requestDangerTicket(summary || '请完成危险操作确认后继续执行。', danger_purpose, {
          tellsReason: true,
        })
      : undefined
    // Without a ticket nothing is sent, and the undefined result keeps the card open.
    if (dangerous && !danger_ticket) return undefined
    const request = formPost('ai_pending_action_execute', { action_id, danger_ticket }, { timeout: 15_000 })
    // Once true it stays true until the next card opens, since a later answered attempt doesn't
    // settle whether the earlier one happened.
    doubtful.value ||= await wentUnanswered(request)
    return attempt(request, { network: '网络异常，请稍后重试' })
  }

  async function confirmAppAction() {
    const review = pendingAppAction.value
    // Ignores a second tap while the first is still being executed, which would send the operation
    // twice.
    if (!review || !answer || appActionExecuting.value) return
    appActionExecuting.value = true
    const done = await (review.memory
      ? saveConfirmedMemory(review.action_id, review.memory)
      : executePendingAppAction(review))
    appActionExecuting.value = false
    if (done) close(true)
  }

  function cancelAppActionConfirm() {
    // Cancelling waits until the execution has ended; otherwise the caller would be told false for
    // something that may still succeed.
    if (!appActionExecuting.value) close(false)
  }

  return reactive({
    showAppActionConfirm,
    pendingAppAction,
    appActionExecuting,
    doubtful,
    showAppActionCard,
    confirmAppAction,
    cancelAppActionConfirm,
  })
}

export type ReviewState = ReturnType<typeof useReview>
