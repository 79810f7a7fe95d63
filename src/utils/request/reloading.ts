import { wentUnanswered, type formPost } from '@/api/request'

/**
 * Wraps a sender for changes that are safe to repeat. After a time-out or an error page the change may still have
 * succeeded, so `reload` is called.
 *
 *     const post = reloading(formPost, () => bans.loadList())
 */
export const reloading =
  (send: typeof formPost, reload: () => unknown): typeof formPost =>
  (act, fields, options) => {
    const request = send(act, fields, options)
    void wentUnanswered(request).then(unanswered => unanswered && reload())
    return request
  }
