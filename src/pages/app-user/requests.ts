import { readEndUser, type EndUserRecord } from '@/api/apps/end-users'
import { readFields, readList, readNumber } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import { showToast } from '@/platform/dialogs'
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
 * Fetches a user's current record, which may have changed since the list was loaded. A short UID also matches other
 * users' names and numbers, so every page is searched. Shows the error on failure.
 */
export async function presentRecord(
  { uid, appid }: EndUserRecord,
  say = (title: string): unknown => showToast({ title }),
) {
  for (let page = 1; ; page++) {
    const reply = await attempt(get('appuser_list', { appid, page, pagesize: PAGESIZE, keyword: String(uid) }), { say })
    if (!reply) return undefined
    const { list, total } = readFields(reply.data)
    const rows = readList(list, readEndUser)
    const found = rows.find(row => row.uid === uid)
    if (found) return found
    if (!rows.length || page * PAGESIZE >= readNumber(total)) return void say('用户不存在或已被删除')
  }
}
