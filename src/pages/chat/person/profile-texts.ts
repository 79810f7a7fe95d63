import type { CommunityProfile } from '@/api/community/community'
import type { CoverOptions } from '@/api/community/covers'

/** 9999, 1.5w, 1亿 */
export function formatNum(count: number) {
  // 12345 becomes 1.2w. `Number` drops a trailing zero, so 99999 is rounded to "10.0" and shown as
  // 10w. Below 10000 there is no unit and the count stays exact.
  const [unit, name] = count >= 1e8 ? [1e8, '亿'] : count >= 1e4 ? [1e4, 'w'] : []
  return unit ? `${Number((count / unit).toFixed(1))}${name}` : String(count)
}

export const shownUid = ({ display_uid, uid }: CommunityProfile) => display_uid || String(uid || '--')
/**
 * A member's first day may be counted as 0, and is shown as 1.
 */
export const daysOf = ({ member_days }: CommunityProfile) => member_days || 1
export const roleNameOf = ({ chat_role_name }: CommunityProfile) => chat_role_name || '聊天室成员'
export const sinceOf = ({ member_since }: CommunityProfile) => member_since.slice(0, 10)

/**
 * Only levels 0 and 5 have a picture of their own; the others share `wd_2.png`.
 */
export const powerTagSrc = ({ power_level }: CommunityProfile) =>
  power_level === 0 ? '/static/res/wd_1.png' : power_level === 5 ? '/static/res/wd_3.png' : '/static/res/wd_2.png'

export const profileRows = (info: CommunityProfile) => ({
  UID: shownUid(info),
  昵称: info.user || '--',
  性别: { 1: '男', 2: '女' }[info.sex] ?? '保密',
  年龄: info.age > 0 ? `${info.age} 岁` : '保密',
  'IP 属地': info.ip_location || '未知',
  会员等级: info.power || '普通用户',
  聊天室身份: roleNameOf(info),
  注册时间: sinceOf(info) || '--',
  陪伴天数: `${daysOf(info)} 天`,
  发言数: formatNum(info.message_count),
})

/**
 * The state of the last submission goes before the general rules. A rejection without a reason
 * falls through to those rules.
 */
export function coverTip({ exts, max_size, audit_mode, audit_name, cover_status, cover_reason }: CoverOptions) {
  if (cover_status === 'pending') return '已提交的背景图正在审核中，通过后自动生效'
  if (cover_status === 'rejected' && cover_reason) return `上次提交未通过：${cover_reason}`
  return `支持 ${exts.join('/') || 'jpg/png'}，单张不超过 ${max_size}KB${audit_mode === 'off' ? '' : `；上传后需经${audit_name}`}`
}
