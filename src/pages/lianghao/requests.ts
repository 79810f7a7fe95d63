import type { ApiReply, FieldsOf, OperationName } from '@/api/operations'
import { activeToken, actQueryPost, endsSignIn, formPost, queryGet } from '@/api/request'
import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'

declare module '@/platform/events' {
  interface AppEvents {
    /** A number was bought, renewed or sold back, or may have been. */
    'own-numbers-changed': void
  }
}

/** These pages stay open when the service ends the sign-in: only the rejected token is dropped. */
const mindingToken =
  (send: typeof formPost) =>
  async <Name extends OperationName>(act: Name, fields: FieldsOf<Name>): Promise<ApiReply<Name>> => {
    const token = activeToken()
    const reply = await send(act, fields, { token })
    if (!endsSignIn(reply)) return reply
    if (token && token === activeToken()) {
      storage.remove('user_token', 'user_info')
      emit('account-changed')
    }
    return { ...reply, msg: reply.msg || '登录已失效' }
  }

export const readByGet = mindingToken(queryGet)
export const readByPost = mindingToken(formPost)

const post = mindingToken(actQueryPost)
/** Buys, renews, switches or sells back a number, and tells the other pages to reload. */
export const sendChange: typeof post = (name, fields) => post(name, fields).finally(() => emit('own-numbers-changed'))
