import { readEndUser, type EndUserRecord } from '@/api/apps/end-users'
import { readFields, readList, readNumber } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import { showFailure, showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { signedIn } from '@/utils/request/signed-in'

export const get = signedIn(queryGet)
export const post = signedIn(formPost)

/** Shows the success message; false if there was no success. */
export function succeeded(reply?: { msg: string }) {
  if (reply) showToast({ title: reply.msg || '操作成功', icon: 'success' })
  return reply !== undefined
}

const PAGESIZE = 50

/**
 * Fetches a user's current record, which may have changed since the list was loaded. Shows the error on failure.
 *
 * The search also finds parts of other users' names and numbers, and a short UID is part of many. The login account
 * finds the user sooner, unless it has changed: then every page is searched for the UID.
 */
export async function presentRecord(
  { uid, appid, user }: EndUserRecord,
  say: (title: string) => unknown = showFailure,
) {
  const id = String(uid)
  for (const keyword of user.length > id.length ? [user, id] : [id]) {
    for (let page = 1, more = true; more; page++) {
      const reply = await attempt(get('appuser_list', { appid, page, pagesize: PAGESIZE, keyword }), { say })
      if (!reply) return undefined
      const { list, total } = readFields(reply.data)
      const rows = readList(list, readEndUser)
      const found = rows.find(row => row.uid === uid)
      if (found) return found
      more = rows.length > 0 && page * PAGESIZE < readNumber(total)
    }
  }
  return void say('用户不存在或已被删除')
}
