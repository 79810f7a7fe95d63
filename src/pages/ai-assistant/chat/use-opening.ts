/*
 * Loads conversations, service info and a waiting question whenever the page shows or the store
 * changes while it is shown. The first show for a store runs a full load; later ones refresh just
 * the official messages and the info.
 */
import { watch } from 'vue'
import { readText } from '@/api/read'
import { onShow, usePage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { store, type ConversationStore } from '../store'
import type { Chat } from './use-chat'
import type { Info } from './use-info'

/** What the page loads when it shows, and again when the account changes. */
export function useOpening(chat: Chat, info: Info, shown: () => void) {
  const page = usePage()
  let opened: ConversationStore | undefined

  /** The figure on the tab bar leaves its question in storage. */
  function consumePendingAiQuestion() {
    const question = readText(storage.get('ai_pending_question')).trim()
    if (!question || page.gone) return
    storage.remove('ai_pending_question')
    void chat.useSuggestion(question)
  }

  async function restoreMessages(own: ConversationStore) {
    // Set before the wait, so showing the page again during the load doesn't start a second one.
    opened = own
    await own.sync.load()
    // The question waits for the load, since `useSuggestion` can't send before sync is ready. If
    // the store has changed, it stays in storage.
    if (own === store.value) consumePendingAiQuestion()
  }

  function show() {
    const own = store.value
    if (own !== opened) void restoreMessages(own)
    else if (own.sync.ready.value && own.usesCloud()) void own.official.loadOfficialMessages()
    void info.loadBillingInfo()
    shown()
  }

  onShow(show)
  watch(store, () => page.shown && show())
  watch(
    () => info.titleGenerationEnabled && store.value.sync.ready.value,
    may => may && store.value.titles.resumeTitles(),
  )
}
