import type { Operation } from '../operations'

export interface CodeRequestFields {
  email: string
  local_captcha_token?: string
}
export interface RegistrationFields extends CodeRequestFields {
  user: string
  pwd: string
  qq: string
  code: string
  invitecode: string
}
export interface ResetFields {
  email: string
  code: string
  password: string
}

/** With code 2: the kind of captcha that the service wants first. */
interface CaptchaDemand {
  type?: number
}

export interface RegistrationOperations {
  register_sendcode: Operation<CodeRequestFields>
  register: Operation<RegistrationFields, null, CaptchaDemand>
  send_reset_code: Operation<CodeRequestFields, null, CaptchaDemand>
  reset_password: Operation<ResetFields>
}
