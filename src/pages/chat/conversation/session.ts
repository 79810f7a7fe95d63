/*
 * Turns a page's query into one conversation and hides which endpoints serve it. The ids and the
 * kind are fixed once, and the request methods close over them, so callers load, send and recall
 * without asking what kind of chat they are in.
 */
import type { ChatKind, WindowFields } from '@/api/community/chat'
import { readNumber } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import type { Query } from '@/platform/pages'

export type Session = ReturnType<typeof readSession>

/** Which conversation a page is for, and the operations that differ by its kind. */
export function readSession(query: Query) {
  const group_id = readNumber(query.group_id)
  // A group id wins: with group_id 7 and uid 3, the uid becomes 0 and the key "group-7". With both
  // at 0 the key is "public-0".
  const uid = group_id ? 0 : readNumber(query.uid)
  const sessionType: ChatKind = group_id ? 'group' : uid ? 'direct' : 'public'

  return {
    sessionType,
    groupId: group_id,
    peerUid: uid,
    key: `${sessionType}-${group_id || uid}`,
    isPublicChat: sessionType === 'public',
    isDirectChat: sessionType === 'direct',
    isGroupChat: sessionType === 'group',

    requestWindow(fields: WindowFields) {
      if (group_id) return queryGet('group_detail', { mark_read: 0, group_id, ...fields })
      return uid
        ? queryGet('direct_list', { mark_read: 0, uid, ...fields })
        : queryGet('chat_list', { mark_read: 0, keyword: '', ...fields })
    },

    sendText(fields: { content: string; quote_id: number; edit_recall_id: number }) {
      if (group_id) return formPost('group_send', { ...fields, group_id })
      return uid ? formPost('direct_send', { ...fields, uid }) : formPost('chat_send', fields)
    },

    // Several ids go out joined, [4, 9] as "4,9". Pass at least one, because in the public chat a
    // non-empty ids field is what selects the batch action.
    recallRequest(which: number | number[]) {
      const fields = Array.isArray(which) ? { ids: which.join(',') } : { id: which }
      if (group_id) return formPost('group_recall', { ...fields, group_id })
      return uid
        ? formPost('direct_recall', { ...fields, uid })
        : formPost('chat_manage_action', { ...fields, action: fields.ids ? 'recall_batch' : 'recall' })
    },
  }
}
