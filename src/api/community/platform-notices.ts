import type { Operation } from '../operations'
import { listReader, recordReader } from '../read'

/** A message from the platform, as its list shows it. */
export const readPlatformNotice = recordReader({ id: 0, type: 1, title: '', summary: '', addtime: '', is_read: false })
export type PlatformNotice = ReturnType<typeof readPlatformNotice>

/** `pending_workorder_count` counts the work orders that wait for the user. */
export const readNoticePage = recordReader({
  list: listReader(readPlatformNotice),
  total: 0,
  has_more: false,
  unread_count: 0,
  pending_workorder_count: 0,
})

/** `content` is HTML. */
export const readNoticeDetail = recordReader({ type: 1, title: '', addtime: '', content: '' })

export interface PlatformNoticeOperations {
  message_list: Operation<{ page: number }, ReturnType<typeof readNoticePage>>
  message_detail: Operation<{ id: number }, ReturnType<typeof readNoticeDetail>>
}
