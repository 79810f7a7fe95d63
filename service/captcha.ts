import type { CaptchaOperations } from '../src/api/captcha'
import type { Area } from './handlers'

export const captcha: Area<CaptchaOperations> = () => ({})
