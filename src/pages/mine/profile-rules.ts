/*
 * Holds the rules of the profile form: what it starts with, what has changed, what prevents
 * saving, and which hints on reviews are shown. Comparisons use trimmed copies, so the form itself
 * is never altered. `findFault` and the caller can both rely on `changesOf`, so the fields that
 * are checked are the ones that differ.
 */
import type { UserInfoRecord } from '@/api/account/accounts'
import { phoneDay } from '@/api/time'

export interface ProfileForm {
  name: string
  user: string
  gxqm: string
  sex: number
  birthday: string
}

export const QQ_PATTERN = /^\d{5,11}$/

/** A value that is pending review is shown in the form, and counts as unchanged. */
export const formOf = (record: UserInfoRecord): ProfileForm => ({
  name: (record.display_name_status === 'pending' && record.display_name_pending) || record.name,
  user: record.user,
  gxqm: (record.signature_status === 'pending' && record.signature_pending) || record.gxqm,
  sex: record.sex,
  birthday: record.birthday,
})

const trimmed = ({ name, user, gxqm, sex, birthday }: ProfileForm): ProfileForm => ({
  name: name.trim(),
  user: user.trim(),
  gxqm: gxqm.trim(),
  sex,
  birthday: birthday.trim(),
})

/**
 * Returns only the fields that differ, already trimmed; a space added at the end is no change.
 */
export function changesOf(form: ProfileForm, origin: ProfileForm): Partial<ProfileForm> {
  const before = trimmed(origin)
  return Object.fromEntries(
    Object.entries(trimmed(form)).filter(([field, value]) => value !== before[field as keyof ProfileForm]),
  )
}

/** The first thing that keeps the form from being saved. */
export function findFault(form: ProfileForm, origin: ProfileForm, record: UserInfoRecord) {
  // The order decides which message appears: the format of name and account comes first, then
  // whether the changes are permitted. Undefined means that the form can be saved.
  const { name, user } = trimmed(form)
  const changes = changesOf(form, origin)
  const longest = record.display_name_max_len
  if (!name) return '用户名不能为空'
  // The pattern sets the minimum of 2 characters, while the maximum comes from the record.
  if (!/^[\u4E00-\u9FA5\w.-]{2,}$/.test(name) || name.length > longest)
    return `用户名为2-${longest}位中文、字母、数字或 _-.`
  if (!user) return '账号不能为空'
  if (!/^[a-z\d]+$/i.test(user)) return '账号只能为英文或数字'
  if (changes.name && !record.display_name_editable) return '当前不允许修改用户名'
  if (!Object.keys(changes).length) return '资料未修改'
  if (changes.user && record.rename_cards <= 0) return '改名卡不足，无法修改账号'
  // Tests for the key and not the value, since an emptied signature or a `sex` of 0 is a change
  // too.
  if (['gxqm', 'sex', 'birthday'].some(field => field in changes) && !QQ_PATTERN.test(record.qq.trim()))
    return '请先在账号安全页绑定 QQ 后再修改资料'
}

/** "（31 岁）", or nothing for a day that doesn't exist or lies less than a year back. */
export function ageText(birthday: string, today = phoneDay()) {
  const born = /^\d{4}-\d\d-\d\d$/.test(birthday) ? new Date(birthday).toJSON() : null
  // A day such as 2023-02-30 is either invalid, for which `toJSON` gives null, or rolls over into
  // March and no longer matches the input.
  if (!born?.startsWith(birthday)) return ''
  // Takes off a year if the birthday is still to come: born 1995-08-20, on 2025-06-10 that is 2025
  // - 1995 - 1 = 29.
  const age = Number.parseInt(today) - Number.parseInt(birthday) - Number(today.slice(5) < birthday.slice(5))
  return age > 0 ? `（${age} 岁）` : ''
}

export function reviewTips(record: UserInfoRecord) {
  // A status other than pending or rejected gives the `otherwise` text, which is empty by default.
  const tip = (status: string, pending: string, rejected: string, otherwise = '') => ({
    text: status === 'pending' ? pending : status === 'rejected' ? rejected : otherwise,
    rejected: status === 'rejected',
  })
  return {
    avatarTip: tip(
      record.avatar_status,
      '新头像审核中，通过后自动生效，期间仍显示旧头像',
      `上次提交的头像未通过：${record.avatar_reason || '图片内容不符合规范'}`,
      record.avatar_editable ? '' : '当前不允许上传头像',
    ),
    displayNameTip: record.display_name_editable
      ? tip(
          record.display_name_status,
          '用户名审核中，通过后自动生效，期间仍显示旧用户名',
          `上次提交的用户名未通过：${record.display_name_reason || '内容不符合规范'}`,
        )
      : { text: '当前不允许修改用户名', rejected: false },
    signatureTip: tip(
      record.signature_status,
      '个性签名审核中，通过后自动生效',
      `上次提交的签名未通过：${record.signature_reason || '内容不符合规范'}`,
    ),
  }
}
