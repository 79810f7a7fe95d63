import { ref, shallowRef } from 'vue'
import { on } from '@/platform/events'
import { createConversations } from './conversations'
import { getConversationOwner, GUEST } from './kept'
import { createOfficial } from './official'
import { createSync } from './sync'
import { createTitles } from './titles'

function createStore(owner: string) {
  const life = new AbortController()
  /** The service may switch the cloud's copy off. */
  const conversationSyncEnabled = ref(true)
  const usesCloud = () => owner !== GUEST && conversationSyncEnabled.value
  const official = createOfficial()
  const local = createConversations(owner, life.signal, () => sync.changed())
  const sync = createSync(local, official, life.signal, usesCloud)
  return { owner, life, conversationSyncEnabled, usesCloud, local, sync, official, titles: createTitles(local) }
}

export type ConversationStore = ReturnType<typeof createStore>

/**
 * The conversations of whoever is signed in. They outlive the page, so that a save goes on when he changes tabs. Another
 * owner gets a new store: whatever comes late for the old one finds it closed.
 */
export const store = shallowRef(createStore(getConversationOwner()))

function startOver() {
  store.value.life.abort()
  store.value = createStore(getConversationOwner())
}

on('account-changed', () => getConversationOwner() !== store.value.owner && startOver())
on('all-data-cleared', startOver)
