/*
 * Works out who sent each message, and whether to offer following the other person. In group and
 * public chats a message is its own sender; in direct chats its gaps are filled from the viewer's
 * profile or the peer's. Both profiles are loaded only for direct chats, and until then the
 * viewer's comes from storage and the peer's from the chat window's state.
 */
import { computed, shallowRef } from 'vue'
import type { ChatMessage } from '@/api/community/chat'
import { readProfile, type CommunityProfile } from '@/api/community/community'
import { onLoad } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { account } from '@/utils/account/account'
import { followStateOf, loadProfile } from '@/utils/community/follow'
import type { Session } from './session'
import type { ChatWindowModel } from './use-chat-window'

export interface Sender {
  uid: number
  user: string
  avatar: string
  qq: string
  role: number
}

/** Direct messages may lack their sender's details, so take them from the two profiles. */
export function useSenders(session: Session, { state }: ChatWindowModel) {
  // Stays undefined until the peer's profile has really loaded; `showFollowAction` relies on that.
  const directProfile = shallowRef<CommunityProfile>()
  const { uid, name, qq, avatar } = account.userInfo
  const selfProfile = shallowRef(
    readProfile({
      uid: storage.get('user_uid') || uid,
      user: storage.get('user_name') || name,
      qq: storage.get('user_qq') || qq,
      avatar,
    }),
  )

  async function loadDirectProfile() {
    const profile = await loadProfile(session.peerUid)
    // A profile without a uid counts as not loaded, so the fallback to the window's peer stays in
    // use.
    if (profile?.uid) directProfile.value = profile
  }

  async function loadSelfProfile() {
    const seed = selfProfile.value
    // A failed load that gives no profile keeps the seed, so the viewer's own messages don't lose
    // their name and picture.
    if (seed.uid) selfProfile.value = (await loadProfile(seed.uid)) ?? seed
  }
  if (session.isDirectChat) onLoad(() => void Promise.all([loadDirectProfile(), loadSelfProfile()]))

  function senderOf(message: ChatMessage): Sender {
    if (!session.isDirectChat) return message
    const profile = message.mine ? selfProfile.value : (directProfile.value ?? state.value.peer)
    // `||` lets 0 and empty strings fall through as well: a message with role 0 takes the
    // profile's `chat_role`. The message's own `qq` goes before the profile's avatar.
    return {
      uid: message.uid || profile.uid,
      user: message.user || profile.user,
      role: message.role || profile.chat_role,
      avatar: message.avatar || message.qq || profile.avatar,
      qq: profile.qq,
    }
  }

  // Hidden until the peer's profile has loaded, so the button doesn't appear before it is known
  // whom it would follow.
  const showFollowAction = computed(() => {
    const { is_following, is_friend } = followStateOf(session.peerUid)
    return directProfile.value !== undefined && !is_following && !is_friend
  })

  return { directProfile, senderOf, showFollowAction }
}
