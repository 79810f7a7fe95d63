import { readEndUser, type EndUserRecord } from '@/api/apps/end-users'
import { readFields, readList, readNumber } from '@/api/read'
import { formPost, queryGet } from '@/api/request'
import { showToast } from '@/platform/dialogs'
import { attempt } from '@/utils/request/attempt'
import { signedIn } from '@/utils/request/signed-in'

export const get = signedIn(queryGet)
export const post = signedIn(formPost)

/** Shows the service's own word for a success, and tells whether it was one. */
export function succeeded(reply?: { msg: string }) {
  if (reply) showToast({ title: reply.msg || '操作成功', icon: 'success' })
  return reply !== undefined
}

const PAGESIZE = 50

/**
 * A user as he is right now: he may have bought or spent something since the list was loaded. A short UID is also found
 * in other people's names and numbers, so he can be on any page. Says why when he can't be had.
 */
export async function presentRecord({ uid, appid }: EndUserRecord, say = (title: string): unknown => showToast({ title })) {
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
