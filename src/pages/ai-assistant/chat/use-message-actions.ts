/*
 * Holds the state of the message panel, the editor and the regenerate dialog, and hands the actual
 * sending to `chat`. An action that would remove later messages asks first: `regenerateAnswer`
 * opens its dialog and `confirmRegenerateAnswer` goes on with the remembered id, while
 * `deleteMessage` waits for its own question.
 */
import { computed, nextTick, reactive, ref, shallowRef, watch } from 'vue'
import type { AiMessage } from '@/api/assistant/conversations'
import { confirmOperation, dangerQuestion, showToast } from '@/platform/dialogs'
import { store } from '../store'
import { shorten } from '../store/records'
import { QUOTE_LENGTH } from './request'
import type { Chat } from './use-chat'

/** What can be done with a message, and the dialogs that it takes. */
export function useMessageActions(chat: Chat, scrollToBottom: () => void) {
  /** The message whose panel is open, and its bubble. */
  const pressed = shallowRef<{ message: AiMessage; bubble: DOMRect }>()
  const editingMessage = shallowRef<AiMessage>()
  const showRegenerateConfirm = ref(false)
  const answerId = ref('')
  // Counts the messages that regenerating would drop: with five messages and the answer at index
  // 2, 5 - 1 - 2 = 2.
  const laterThan = (id: string) => chat.messages.length - 1 - chat.messages.findIndex(message => message.id === id)
  const regenerateLaterCount = computed(() => laterThan(answerId.value))

  function quote({ content }: AiMessage) {
    chat.followupQuote = shorten(content.trim(), QUOTE_LENGTH)
    void nextTick(scrollToBottom)
  }

  function openMessageEditor(message: AiMessage) {
    if (!chat.loading) editingMessage.value = message
  }

  async function saveEditedMessage(id: string, text: string) {
    // The editor stays open with its text when nothing was sent, for instance after the user
    // declined to repeat the question.
    if (await chat.saveEditedMessage(id, text)) editingMessage.value = undefined
  }

  function regenerateAnswer({ id }: AiMessage) {
    if (chat.loading || !chat.questionOf(id)) return
    // The last answer has nothing after it to lose, so no dialog is needed.
    if (!laterThan(id)) return chat.performRegenerate(id)
    answerId.value = id
    showRegenerateConfirm.value = true
  }

  function confirmRegenerateAnswer() {
    showRegenerateConfirm.value = false
    void chat.performRegenerate(answerId.value)
  }

  async function deleteMessage({ id }: AiMessage) {
    if (!(await confirmOperation(dangerQuestion('删除消息', '确定要删除这条消息吗？删除后此消息及后续回答将被移除。'))))
      return
    // Looked up after the dialog, as the list may have changed meanwhile. The message at index 3
    // of 6 leaves 0 to 2; without the check below, -1 would cut off the last message instead.
    const place = chat.messages.findIndex(message => message.id === id)
    if (place < 0) return
    store.value.local.changeMessages(chat.conversationId, messages => messages.slice(0, place))
    showToast({ title: '已删除' })
  }

  // The open panel and editor hold messages of the previous store, so they close with it.
  watch(store, () => {
    pressed.value = editingMessage.value = undefined
    showRegenerateConfirm.value = false
  })

  return reactive({
    pressed,
    editingMessage,
    showRegenerateConfirm,
    regenerateLaterCount,
    quote,
    openMessageEditor,
    saveEditedMessage,
    regenerateAnswer,
    confirmRegenerateAnswer,
    deleteMessage,
  })
}

export type MessageActions = ReturnType<typeof useMessageActions>
