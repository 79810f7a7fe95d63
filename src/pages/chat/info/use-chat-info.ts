import { readRoomInfo, type GroupChange, type NoticeChange, type RoomChange } from '@/api/community/chat-admin'
import { readGroup } from '@/api/community/community'
import { readFields, readNumber } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { useEvent } from '@/platform/events'
import type { Query } from '@/platform/pages'
import { attempt, attemptCarefully } from '@/utils/request/attempt'
import { useLatest } from '@/utils/request/latest'
import { orEmpty } from '@/utils/request/loaded'
import { useOnce } from '@/utils/request/once'
import { reloading } from '@/utils/request/reloading'

/** 0 stands for the public room. */
export const groupIdOf = (query: Query) => Math.max(0, readNumber(query.group_id))

/** The room and a group in one shape; fields that one of them lacks are empty. */
function readInfo(isGroup: boolean, data: unknown) {
  if (!isGroup) return { ...readGroup({}), ...readRoomInfo(data) }
  const { group, members } = readFields(data)
  const room = readRoomInfo({ members })
  return { ...room, ...readGroup(group), member_count: room.members.length }
}

const TEXTS = { refused: '操作失败', network: '网络错误' }

/** What is known of the room or of one group, and the way to change it. */
export function useChatInfo(groupId: number) {
  const isGroup = groupId > 0
  const info = useLatest(
    () => (isGroup ? queryGet('group_detail', { group_id: groupId }) : queryGet('chat_info', {}).then(orEmpty)),
    data => readInfo(isGroup, data),
    { refused: '加载失败' },
  )
  useEvent('figures-outdated', info.load)
  const { busy, once } = useOnce()

  async function send(change: RoomChange | GroupChange | NoticeChange) {
    const [act, fields] = isGroup
      ? (['group_manage', { ...(change as GroupChange), group_id: groupId }] as const)
      : (['chat_info_action', change as RoomChange] as const)
    if (change.action === 'notice_save' && !change.id)
      return attemptCarefully(formPost, act, fields, { ...TEXTS, reload: info.load })
    return attempt(reloading(formPost, info.load)(act, fields), TEXTS)
  }

  /** Stays busy until the new state has loaded, so that no switch is toggled from a stale one. */
  const act = (change: Parameters<typeof send>[0], success: string, then?: () => void) =>
    once('act', async () => {
      const reply = await send(change)
      if (!reply) return
      showToast({ title: reply.msg || success, icon: 'success' })
      then?.()
      if (change.action !== 'set_speak_interval') await info.load()
    })

  return { isGroup, info, busy, act }
}

export type ChatAct = ReturnType<typeof useChatInfo>['act']
