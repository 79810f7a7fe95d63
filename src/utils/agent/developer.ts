import type { ApiReply, FieldsOf, OperationName } from '@/api/operations'
import { formPost, type RequestOptions } from '@/api/request'
import { confirmOperation } from '@/platform/dialogs'
import { isLogin } from '@/utils/account/session'

/** What the developer sends about his resellers. Without a sign-in nothing goes out, and the answer says so. */
export function developerPost<Name extends OperationName>(act: Name, fields: FieldsOf<Name>, options?: RequestOptions) {
  return isLogin() ? formPost(act, fields, options) : Promise.resolve({ code: -1, msg: '未登录' } as ApiReply<Name>)
}

/** The question that his pages ask before they change something. */
export const askFirst = (title: string, message: string, { danger = false } = {}) =>
  confirmOperation({ title, message, variant: 'ios', maskClosable: true, confirmDanger: danger })
