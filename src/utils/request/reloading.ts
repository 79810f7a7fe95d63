import { wentUnanswered, type formPost } from '@/api/request'

/**
 * A way of sending changes that may safely be sent again. What got no answer may have happened all the same: `reload`
 * fetches what tells.
 *
 *     const post = reloading(formPost, () => bans.loadList())
 */
export const reloading = (send: typeof formPost, reload: () => unknown): typeof formPost => (act, fields, options) => {
  const request = send(act, fields, options)
  void wentUnanswered(request).then(unanswered => unanswered && reload())
  return request
}
