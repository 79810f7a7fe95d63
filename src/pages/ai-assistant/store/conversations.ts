/*
 * Holds one owner's conversations in a single shallow ref and replaces it through `set`, which
 * puts the state in order and then writes it to the database. Edits by the user replace records,
 * and also call `changed` so that a sync follows. Results of a sync come in through
 * `takeCloudCopy` and `markSaved`, which skip `changed`, as a save would otherwise trigger the
 * next one. The stored copy arrives later, when `restored` settles.
 */
import { computed, shallowRef } from 'vue'
import type { AiConversation, AiMessage, ConversationSnapshot } from '@/api/assistant/conversations'
import { showToast } from '@/platform/dialogs'
import { MAX_DELETIONS, readKept, type KeptConversations } from '@/utils/app/conversation-copies'
import { createKeeper } from './kept'
import { makeConversation, makeId, mergeConversationSnapshots, newestFirst, withMessages } from './records'

/** Newest first, never empty, and one of them active. */
function inOrder(kept: KeptConversations): KeptConversations {
  // `newestFirst` also cuts the list to its maximum, so the ids below are taken from what is left.
  const conversations = kept.conversations.length ? newestFirst(kept.conversations) : [makeConversation()]
  const ids = conversations.map(({ id }) => id)
  // With conversations a and b and the active id c, which was deleted or cut off, a becomes
  // active.
  const activeConversationId = ids.includes(kept.activeConversationId) ? kept.activeConversationId : (ids[0] ?? '')
  // Callers may append to `unsaved` freely: repeated ids and those of conversations that are gone
  // are dropped here.
  return {
    ...kept,
    conversations,
    activeConversationId,
    unsaved: [...new Set(kept.unsaved)].filter(id => ids.includes(id)),
  }
}

/**
 * One owner's conversations on this phone. Records are immutable, so a save can tell what has changed since it was
 * sent. `changed` is called for everything that must be synced. Once `life` is aborted, nothing changes any more.
 */
export function createConversations(owner: string, life: AbortSignal, changed: () => void) {
  const { loadKept, writeKept } = createKeeper(owner)
  // Only replacing the whole value notifies watchers; a record edited in place would go unnoticed.
  const state = shallowRef(readKept({}))
  const find = (id: string) => state.value.conversations.find(conversation => conversation.id === id)
  const active = computed(() => find(state.value.activeConversationId))
  let writeFailed = false

  function set(changes: Partial<KeptConversations>) {
    if (life.aborted) return
    state.value = inOrder({ ...state.value, ...changes })
    // The write isn't awaited, so the screen is ahead of the database. One message covers a run of
    // failures, and a successful write arms it again.
    writeKept(state.value).then(
      () => (writeFailed = false),
      () => {
        if (!writeFailed) showToast({ title: '对话保存到本机失败，请检查存储空间', duration: 3000 })
        writeFailed = true
      },
    )
  }

  // The conversation goes first because the sort is stable: with equal times, it stays on top.
  const replaced = (conversation: AiConversation) => [
    conversation,
    ...state.value.conversations.filter(({ id }) => id !== conversation.id),
  ]

  // `changes` is spread last, so it can add an active id or override the two fields before it.
  function put(conversation: AiConversation, changes: Partial<KeptConversations> = {}) {
    set({ conversations: replaced(conversation), unsaved: [...state.value.unsaved, conversation.id], ...changes })
    changed()
  }

  /** Changing a deleted conversation doesn't bring it back. */
  function change(id: string, changes: Partial<AiConversation>) {
    const conversation = find(id)
    // `updatedAt` stays as it was unless `changes` holds it, so a new title alone doesn't move the
    // conversation up.
    if (conversation) put({ ...conversation, ...changes })
  }

  function changeMessages(id: string, edit: (messages: AiMessage[]) => AiMessage[]) {
    const conversation = find(id)
    if (conversation) put(withMessages(conversation, edit(conversation.messages)))
  }

  // An unknown `messageId` leaves the messages as they are, but the conversation still counts as
  // changed.
  const changeMessage = (id: string, messageId: string, edit: (message: AiMessage) => Partial<AiMessage>) =>
    changeMessages(id, messages =>
      messages.map(message => (message.id === messageId ? { ...message, ...edit(message) } : message)),
    )

  /** The conversation being left moves to the top, without being marked as changed for the merge. */
  function switchTo(activeConversationId: string) {
    if (!active.value || !find(activeConversationId)) return
    set({ conversations: replaced({ ...active.value, updatedAt: Date.now() }), activeConversationId })
    // The active id is part of the snapshot, so it needs a save although `unsaved` hasn't grown.
    changed()
  }

  // An active conversation without messages is kept, so pressing repeatedly doesn't pile up empty
  // ones.
  function startNew() {
    if (!active.value?.messages.length) return
    set({ conversations: replaced({ ...active.value, updatedAt: Date.now() }) })
    const conversation = makeConversation()
    put(conversation, { activeConversationId: conversation.id })
  }

  function remove(id: string) {
    const conversation = find(id)
    if (!conversation) return
    const { conversations, deletions } = state.value
    // The event carries the whole record, whose id later removes the conversation from a cloud
    // copy that still has it.
    const event = { eventId: makeId('deletion', 8), deleteType: 'delete', deletedAt: Date.now(), conversation }
    set({
      conversations: conversations.filter(other => other !== conversation),
      deletions: [...deletions, event].slice(-MAX_DELETIONS),
    })
    changed()
  }

  /** Takes a newer copy from the cloud, and reapplies only the local unsaved changes. */
  function takeCloudCopy(cloud: ConversationSnapshot, version: number, keepActive: boolean) {
    const { activeConversationId, conversations, unsaved, deletions } = state.value
    // Local records without unsaved changes are left out, so those that the cloud no longer has
    // disappear here too.
    const own = {
      activeConversationId: keepActive ? activeConversationId : '',
      conversations: conversations.filter(({ id }) => unsaved.includes(id)),
    }
    set({ ...mergeConversationSnapshots(cloud, own, deletions), version })
  }

  function markSaved(sent: ConversationSnapshot, version: number, archived: string[]) {
    const { unsaved, deletions } = state.value
    // Compares objects, not ids: a message added while the save was under way made a new record,
    // so that conversation stays unsaved.
    set({
      version,
      unsaved: unsaved.filter(id => !sent.conversations.some(conversation => conversation === find(id))),
      deletions: deletions.filter(({ eventId }) => !archived.includes(eventId)),
    })
  }

  const restored = loadKept().then(set)

  async function setSyncOff(syncOff: boolean) {
    // The stored state would otherwise overwrite the switch when it arrives.
    await restored
    if (syncOff !== state.value.syncOff) set({ syncOff })
  }

  return {
    state,
    active,
    restored,
    find,
    set,
    change,
    changeMessages,
    changeMessage,
    switchTo,
    startNew,
    remove,
    takeCloudCopy,
    markSaved,
    setSyncOff,
  }
}

export type Conversations = ReturnType<typeof createConversations>
