/*
 * Completes names after an "@" typed in the public chat. Input passes through handleContentInput,
 * which writes it to the draft and opens the panel; a watcher on the draft closes the panel once
 * the text no longer ends in a mention. The member list is fetched when first needed and then
 * kept.
 */
import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import { readMember, type ChatMember } from '@/api/community/community'
import { readList, readNumber } from '@/api/read'
import { queryGet } from '@/api/request'
import type { Session } from './session'
import { afterEdit, type Draft } from './use-draft'

const TRAILING = /@([^@]*)$/

/** Typing "@" in the room offers its members. */
export function useMentions(session: Session, { content, composing, type, write }: Draft, chatRole: Ref<number>) {
  const showMentionPanel = ref(false)
  const mentionMembers = shallowRef<ChatMember[]>()
  const mentionLoading = ref(false)

  async function loadMentionMembers() {
    if (mentionMembers.value || mentionLoading.value) return
    mentionLoading.value = true
    const reply = await queryGet('chat_mention_members', {}).catch(() => undefined)
    mentionLoading.value = false
    // mentionMembers stays undefined after a failure, so the next "@" tries again.
    if (reply?.code !== 0) return
    mentionMembers.value = readList(reply.data?.members, readMember).filter(({ user }) => user)
    // A role of 0 in the reply leaves the known one in place.
    chatRole.value = readNumber(reply.data?.role) || chatRole.value
  }

  function handleContentInput(text: string, isComposing: boolean) {
    type(isComposing ? text : afterEdit(content.value, text), isComposing)
    if (!session.isPublicChat || !content.value.endsWith('@')) return
    showMentionPanel.value = true
    void loadMentionMembers()
  }
  // A blank ends the name, unless an input method has put it between two syllables.
  watch(
    [content, composing],
    ([text, isComposing]) => (showMentionPanel.value &&= (isComposing ? TRAILING : /@[^\s@]*$/).test(text)),
  )

  const matchingMembers = computed(() => {
    const wanted = TRAILING.exec(content.value)?.[1]?.toLowerCase() ?? ''
    return mentionMembers.value?.filter(({ user }) => user.toLowerCase().includes(wanted)) ?? []
  })

  function selectMention(name: string) {
    write(content.value.replace(TRAILING, () => `@${name} `))
    showMentionPanel.value = false
  }

  return { showMentionPanel, mentionLoading, matchingMembers, handleContentInput, selectMention }
}
