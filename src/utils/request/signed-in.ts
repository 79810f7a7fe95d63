import type { ApiReply, FieldsOf, OperationName } from '@/api/operations'
import { activeToken, type formPost, type RequestOptions } from '@/api/request'

/** Wraps a sender: when signed out, nothing is sent and the result is the refusal "请先登录". */
export const signedIn =
  (send: typeof formPost) =>
  async <Name extends OperationName>(
    act: Name,
    fields: FieldsOf<Name>,
    options?: RequestOptions,
  ): Promise<ApiReply<Name>> =>
    activeToken() ? send(act, fields, options) : ({ code: 1, msg: '请先登录' } as ApiReply<Name>)
