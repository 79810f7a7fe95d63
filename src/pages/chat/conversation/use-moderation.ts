/*
 * Decides which messages the viewer may manage, and carries out recalls and mutes. The public chat
 * takes its rights from a permission request made on load, other chats from the message and the
 * group's state. Recalls and mutes both end in manageAction, which reports success and reloads the
 * window that the selection is then checked against.
 */
import { ref, shallowRef, watch } from 'vue'
import type { ChatMessage } from '@/api/community/chat'
import { readNumber, readTruth } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import { useBackClose } from '@/platform/back'
import { confirmOperation, showToast } from '@/platform/dialogs'
import { onLoad, usePage } from '@/platform/pages'
import { attempt } from '@/utils/request/attempt'
import { useOnce } from '@/utils/request/once'
import type { Session } from './session'
import type { ChatWindowModel } from './use-chat-window'

/** What the viewer may do to messages and their senders: choose several, recall, mute. */
export function useModeration(session: Session, { messages, state, loadMessages }: ChatWindowModel) {
  const canManage = ref(false)
  const chatRole = ref(0)

  async function loadManagePermission() {
    const reply = await queryGet('chat_manage_permission', {}).catch(() => undefined)
    // Without a reply the rights stay as they were; a reply with an error code withdraws
    // canManage.
    if (!reply) return
    canManage.value = reply.code === 0 && readTruth(reply.data?.can_manage)
    chatRole.value = readNumber(reply.data?.role)
  }
  if (session.isPublicChat) onLoad(loadManagePermission)

  // In the public chat canManage is needed even for one's own message, and another sender's role
  // must be lower: role 2 may act on role 1, but not on role 2.
  const mayManage = ({ mine, role }: ChatMessage) =>
    session.isPublicChat ? canManage.value && (mine || chatRole.value > role) : mine || state.value.group.is_owner

  const { once } = useOnce()
  async function manageAction(request: ReturnType<Session['recallRequest']>, done?: () => void) {
    const reply = await attempt(request, { network: '网络错误' })
    // Stopping here skips done, so a batch that failed keeps its selection for another try.
    if (!reply) return
    showToast({ title: reply.msg || '操作成功', icon: 'success' })
    done?.()
    // Once a first window has been shown, a call without arguments asks for the newest one and
    // moves to its end.
    void loadMessages()
  }

  /** In the order chosen; none at all outside the select mode. */
  const selectedIds = shallowRef<number[]>()
  const startSelect = ({ id }: ChatMessage) => (selectedIds.value = [id])
  const cancelSelect = () => (selectedIds.value = undefined)
  const page = usePage()
  useBackClose(() => selectedIds.value !== undefined && page.isOnTop, cancelSelect)

  // Deselect messages recalled meanwhile: they no longer have a checkbox.
  watch(
    messages,
    shown =>
      (selectedIds.value &&= selectedIds.value.filter(
        id => !shown.some(message => message.id === id && message.system),
      )),
  )

  function toggleSelected(message: ChatMessage) {
    // The list is replaced and never changed in place, since a shallowRef reacts only to a new
    // value.
    const ids = selectedIds.value ?? []
    if (!session.isPublicChat && !mayManage(message)) showToast({ title: '只能撤回自己的消息' })
    else selectedIds.value = ids.includes(message.id) ? ids.filter(id => id !== message.id) : [...ids, message.id]
  }

  const recallOne = ({ id }: ChatMessage) => once(`recall ${id}`, () => manageAction(session.recallRequest(id)))

  const recallSelected = () =>
    once('recall selected', async () => {
      // Read before the dialog opens, so the number confirmed and the ids sent agree even if the
      // selection changes meanwhile.
      const ids = selectedIds.value ?? []
      if (!ids.length) return showToast({ title: '请选择消息' })
      if (
        await confirmOperation({
          variant: 'ios',
          title: '批量撤回',
          message: `确定撤回已选的 ${ids.length} 条消息吗？`,
          confirmText: '确定',
          confirmDanger: true,
        })
      )
        await manageAction(session.recallRequest(ids), cancelSelect)
    })

  // The message whose sender is about to be muted, undefined when there is none.
  const muting = shallowRef<ChatMessage>()
  const muteMinutes = ref('60')

  function openMuteAction(message: ChatMessage) {
    muteMinutes.value = '60'
    muting.value = message
  }

  function muteUser() {
    const minutes = readNumber(muteMinutes.value)
    // Returning before muting is cleared keeps the chosen message, so the minutes can be
    // corrected.
    if (minutes < 1) return showToast({ title: '请输入有效分钟数' })
    if (muting.value)
      void manageAction(formPost('chat_manage_action', { action: 'mute', uid: muting.value.uid, minutes }))
    // The uid was read when the request was built, so this needn't wait for the reply.
    muting.value = undefined
  }

  return {
    canManage,
    chatRole,
    mayManage,
    selectedIds,
    startSelect,
    cancelSelect,
    toggleSelected,
    recallOne,
    recallSelected,
    muting,
    muteMinutes,
    openMuteAction,
    muteUser,
  }
}
