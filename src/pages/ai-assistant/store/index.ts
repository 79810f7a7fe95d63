import { ref, shallowRef } from 'vue'
import { on } from '@/platform/events'
import { createConversations } from './conversations'
import { getConversationOwner, GUEST } from './kept'
import { createOfficial } from './official'
import { createSync } from './sync'
import { createTitles } from './titles'

function createStore(owner: string) {
  const life = new AbortController()
  /** The service can switch cloud sync off. */
  const conversationSyncEnabled = ref(true)
  const usesCloud = () => owner !== GUEST && conversationSyncEnabled.value
  const official = createOfficial()
  const local = createConversations(owner, life.signal, () => sync.changed())
  const sync = createSync(local, official, life.signal, usesCloud)
  return { owner, life, conversationSyncEnabled, usesCloud, local, sync, official, titles: createTitles(local) }
}

export type ConversationStore = ReturnType<typeof createStore>

/**
 * The signed-in user's conversations. They outlive the page, so a save continues after a tab switch. Each owner gets a
 * new store, and late replies for the old one are ignored.
 */
export const store = shallowRef(createStore(getConversationOwner()))

function startOver() {
  store.value.life.abort()
  store.value = createStore(getConversationOwner())
}

on('account-changed', () => getConversationOwner() !== store.value.owner && startOver())
on('all-data-cleared', startOver)
