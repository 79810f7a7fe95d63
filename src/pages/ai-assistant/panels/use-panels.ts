/*
 * Keeps which of two overlays is open and offers the conversation actions of the history panel.
 * Opening an overlay also starts loading what it shows, through the permissions and memory passed
 * in. Conversation changes go to whatever store value is current when they are called.
 */
import { reactive, ref, watch } from 'vue'
import { confirmOperation, dangerQuestion, showToast } from '@/platform/dialogs'
import { isLogin } from '@/utils/account/session'
import type { Chat } from '../chat/use-chat'
import { store } from '../store'
import type { Memory } from './use-memory'
import type { Permissions } from './use-permissions'

export type HistoryPanelMode = 'history' | 'memory'

/** The settings sheet and the history panel. Conversations can't be switched while an answer is pending. */
export function usePanels(chat: Chat, permissions: Permissions, memory: Memory) {
  const showAiSettings = ref(false)
  const showHistory = ref(false)
  const historyPanelMode = ref<HistoryPanelMode>('history')

  function openAiSettings() {
    if (!isLogin()) return showToast({ title: '请先登录' })
    showAiSettings.value = true
    permissions.fetchAiPermissions()
    void memory.load({ quiet: true })
  }

  function openHistory(mode: HistoryPanelMode = 'history') {
    showAiSettings.value = false
    showHistory.value = true
    historyPanelMode.value = mode
    if (mode === 'memory') void memory.load()
  }

  function createNewConversation() {
    if (chat.loading) return
    showHistory.value = false
    chat.inputText = ''
    store.value.local.startNew()
  }

  function switchConversation(id: string) {
    showHistory.value = false
    // The panel is already closed at this point, so choosing the open conversation just dismisses
    // it and keeps text that is half typed.
    if (chat.loading || id === chat.conversationId) return
    chat.inputText = chat.followupQuote = ''
    store.value.local.switchTo(id)
  }

  async function deleteConversation(id: string) {
    if (await confirmOperation(dangerQuestion('删除对话', '确定删除这条历史对话吗？'))) store.value.local.remove(id)
  }

  // The store value can be replaced as a whole. Both overlays then close, so neither stays open
  // over conversations it wasn't opened for.
  watch(store, () => (showAiSettings.value = showHistory.value = false))

  return reactive({
    showAiSettings,
    showHistory,
    historyPanelMode,
    openAiSettings,
    openHistory,
    createNewConversation,
    switchConversation,
    deleteConversation,
  })
}
