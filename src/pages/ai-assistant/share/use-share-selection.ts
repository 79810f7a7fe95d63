/*
 * Keeps the selection mode and the ids ticked for sharing. `selected` matches the ids against the
 * messages that can be shared now, so an id without such a message drops out by itself, and the
 * result has the conversation's order. Ending the mode leaves the ids in place; the next start
 * replaces them.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { AiMessage } from '@/api/assistant/conversations'
import { useBackClose } from '@/platform/back'
import { showToast } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import type { Chat } from '../chat/use-chat'
import { isShareable } from './share-model'

/** Choosing which messages of the open conversation to share. */
export function useShareSelection(chat: Chat, share: (messages: AiMessage[]) => void) {
  const page = usePage()
  const shareSelectMode = ref(false)
  const selectedShareMessageIds = ref(new Set<string>())
  const shareableMessages = computed(() => chat.messages.filter(isShareable))
  const selected = computed(() => shareableMessages.value.filter(({ id }) => selectedShareMessageIds.value.has(id)))
  // The first check keeps 0 of 0 from counting as everything selected.
  const allShareMessagesSelected = computed(
    () => selected.value.length > 0 && selected.value.length === shareableMessages.value.length,
  )

  function startMessageShareFromAction({ id }: AiMessage) {
    selectedShareMessageIds.value = new Set([id])
    shareSelectMode.value = true
  }

  function toggleMessageShareSelection({ id }: AiMessage) {
    // `delete` tells whether the id was there, so it is added only when there was nothing to
    // remove.
    if (!selectedShareMessageIds.value.delete(id)) selectedShareMessageIds.value.add(id)
  }

  function toggleAllShareMessages() {
    // A partial selection is filled up first; only a full one is cleared.
    selectedShareMessageIds.value = new Set(
      allShareMessagesSelected.value ? [] : shareableMessages.value.map(({ id }) => id),
    )
  }

  const cancelMessageShareSelection = () => (shareSelectMode.value = false)

  function shareSelectedMessages() {
    if (!selected.value.length) return showToast({ title: '请至少选择一条消息' })
    cancelMessageShareSelection()
    // `selected` doesn't depend on the mode, so it is still complete after the mode has ended.
    share(selected.value)
  }

  useBackClose(() => shareSelectMode.value && page.isOnTop, cancelMessageShareSelection)
  // The ticked ids belong to the conversation that was open.
  watch(() => chat.conversationId, cancelMessageShareSelection)

  return reactive({
    shareSelectMode,
    selectedShareMessageIds,
    selected,
    allShareMessagesSelected,
    startMessageShareFromAction,
    toggleMessageShareSelection,
    toggleAllShareMessages,
    cancelMessageShareSelection,
    shareSelectedMessages,
  })
}

export type ShareSelection = ReturnType<typeof useShareSelection>
