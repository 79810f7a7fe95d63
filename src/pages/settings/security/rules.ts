import { isSixDigits, needsEmail, needsSecondary, type DangerMode, type DangerVerifyStatus } from '@/api/account/danger'

export const maskQQ = (qq: string) => (qq.length > 6 ? `${qq.slice(0, 3)}****${qq.slice(-2)}` : qq)

export function maskEmail(email: string) {
  const [local = '', domain, ...more] = email.split('@')
  return domain === undefined || more.length ? email : `${local.slice(0, 2) || '*'}***@${domain}`
}

const level = (theme: 'danger' | 'warning' | 'safe', subtitle: string) => ({
  theme: `theme-${theme}`,
  picture: `/static/res/ip/${{ danger: 'red', warning: 'orange', safe: 'green' }[theme]}.webp`,
  subtitle,
})

/** `boundCount` is how many of the four protections are on. */
export function securityLevel(known: boolean, secondarySet: boolean, boundCount: number) {
  if (!known) return level('warning', '正在检测账号安全状态...')
  if (!secondarySet) return level('danger', '未设置二次密码，账号存在重大安全隐患')
  if (boundCount <= 1) return level('danger', '为了账户安全，建议开启更多安全措施')
  return boundCount < 4
    ? level('warning', '已开启部分保护，建议完善所有安全项')
    : level('safe', '已开启全方位防护，账号处于极高安全状态')
}

/** All the same, or a run up or down. */
export const isWeakSecondaryPassword = (digits: string) =>
  /^(\d)\1+$/.test(digits) || '0123456789'.includes(digits) || '9876543210'.includes(digits)

/** What is wrong with a new secondary password; `old` is given when that is the proof. */
export function secondaryPasswordProblem(password: string, repeated: string, old?: string) {
  if (!isSixDigits(password)) return '二次密码必须为6位纯数字'
  if (isWeakSecondaryPassword(password)) return '请勿使用连续、重复或简单规律数字'
  if (password !== repeated) return '两次输入的二次密码不一致'
  if (old !== undefined && !isSixDigits(old)) return '请输入6位原二次密码'
  if (old === password) return '新二次密码不能与原二次密码相同'
}

/** What the account still lacks for a way of verifying. */
export function lackFor(
  mode: DangerMode,
  { is_set, email_bound }: DangerVerifyStatus,
): 'secondary' | 'email' | undefined {
  if (needsSecondary(mode) && !is_set) return 'secondary'
  if (needsEmail(mode) && !email_bound) return 'email'
}
