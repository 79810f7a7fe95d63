import type { ApiReply, FieldsOf, OperationName } from '@/api/operations'
import { formPost, type RequestOptions } from '@/api/request'
import { confirmOperation } from '@/platform/dialogs'
import { isLogin } from '@/utils/account/session'

/** The developer's requests about resellers. When signed out, nothing is sent and the result is a refusal. */
export function developerPost<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, options?: RequestOptions) {
  return isLogin() ? formPost(act, fields, options) : Promise.resolve({ code: -1, msg: '未登录' } as ApiReply<Name>)
}

/** The confirmation that the reseller pages show before a change. */
export const askFirst = (title: string, message: string, { danger = false } = {}) =>
  confirmOperation({ title, message, variant: 'ios', maskClosable: true, confirmDanger: danger })
