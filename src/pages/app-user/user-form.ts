import type { EndUserRecord, UserFigure, UserSaveFields } from '@/api/apps/end-users'
import { readFen, writeYuan } from '@/api/money'
import { readServiceTime, writeServiceTime } from '@/api/time'

export const isQq = (text: string) => /^[1-9]\d{4,9}$/.test(text)
export const isPictureAddress = (text: string) => /^https?:\/\/\S+$/i.test(text)
export const BAD_PICTURE = '头像地址必须以 http:// 或 https:// 开头'

const isWhole = (text: string) => /^\d{1,15}$/.test(text.trim())

/** Points as they are, yuan in fen; nothing for what isn't a plain number. */
export function typedFigure(text: string, field: UserFigure) {
  if (field === 'fen') return isWhole(text) ? Number(text) : undefined
  return /^\d{1,12}(\.\d{1,2})?$/.test(text.trim()) ? readFen(text) : undefined
}

/** An expiry is held as "2026-07-05 09:05" in China time, like all service times; empty when there is none. */
const writeEnd = (seconds: number) => (seconds > 0 ? writeServiceTime(seconds * 1000).slice(0, 16) : '')

/** Unix seconds, 0 for no end; nothing for a day or an hour that doesn't exist. */
export function toTimestamp(end: string) {
  if (!end) return 0
  const moment = readServiceTime(end)
  return moment !== undefined && writeEnd(moment / 1000) === end ? moment / 1000 : undefined
}

/** Joins a typed year, month, day, hour and minute into an expiry, or returns the error. */
export function joinEnd(typed: readonly string[]): { end: string } | { fault: string } {
  const parts = typed.map(part => part.trim())
  if (parts.every(part => !part)) return { end: '' }
  if (!parts.every(isWhole)) return { fault: '请完整填写年月日时分' }
  const [month, day, hour, minute] = parts.slice(1).map(part => String(Number(part)).padStart(2, '0'))
  const end = `${parts[0]}-${month}-${day} ${hour}:${minute}`
  return toTimestamp(end) === undefined ? { fault: '请输入正确的日期和时间' } : { end }
}

/** Each value is the unit's length in seconds. */
export const deductIntervalUnits = [
  { label: '每次登录都扣除', value: '0' },
  { label: '分钟', value: '60' },
  { label: '小时', value: '3600' },
] as const

function intervalOf(seconds: number) {
  if (seconds <= 0) return { unit: '0', count: '0' }
  return seconds % 3600
    ? { unit: '60', count: String(Math.ceil(seconds / 60)) }
    : { unit: '3600', count: String(seconds / 3600) }
}

/** An unreadable balance is kept and fails validation: saved as 0.00 it would be lost. */
function balanceOf({ rmb }: EndUserRecord) {
  const fen = readFen(rmb)
  return fen === undefined ? rmb : writeYuan(fen)
}

export const formOf = (user: EndUserRecord) => ({
  uid: user.uid,
  appid: user.appid,
  name: user.name,
  user: user.user,
  pwd: '',
  qq: user.qq,
  pic: user.pic,
  fen: String(user.fen),
  rmb: balanceOf(user),
  status: user.status,
  vip: writeEnd(user.vip),
  ban: writeEnd(user.ban),
  ban_notice: user.ban_notice,
  fen_check: user.fen_check === 'y' ? 'y' : 'n',
  login_fen_deduct: String(user.login_fen_deduct),
  interval: intervalOf(user.login_fen_deduct_interval),
})
export type UserForm = ReturnType<typeof formOf>

/** The fields changed since the form opened, plus those sent by an earlier try, which may have arrived. */
export function editsOf(form: UserForm, opened: UserForm, tried: Partial<UserForm>): Partial<UserForm> {
  const differs = (name: keyof UserForm) => JSON.stringify(form[name]) !== JSON.stringify(opened[name])
  return Object.fromEntries(Object.entries(form).filter(([name]) => name in tried || differs(name as keyof UserForm)))
}

/** The first validation error, if any. */
export function faultOf(form: UserForm) {
  const adding = !form.uid
  const pwd = form.pwd.trim()
  const qq = form.qq.trim()
  const pic = form.pic.trim()
  const { unit, count } = form.interval
  if (!form.appid) return '请选择归属应用'
  if (!form.name.trim()) return '请输入昵称'
  if (adding && !/^[\w@.-]{1,64}$/.test(form.user.trim())) return '账号格式不正确'
  if (adding && (!pwd || pwd.length > 100)) return '请输入100字符以内的密码'
  if (qq && !isQq(qq)) return '请输入5-10位QQ号码'
  if (pic && !isPictureAddress(pic)) return BAD_PICTURE
  if (adding) return undefined
  if (typedFigure(form.fen, 'fen') === undefined) return '积分必须为非负整数'
  if (typedFigure(form.rmb, 'rmb') === undefined) return '余额最多保留两位小数'
  if (!isWhole(form.login_fen_deduct)) return '每次登录扣积分必须为非负整数'
  if (unit !== '0' && !(isWhole(count) && Number(count) >= 1)) return '请输入有效的扣除间隔'
  if (toTimestamp(form.vip) === undefined) return 'VIP到期时间格式不正确'
  if (toTimestamp(form.ban) === undefined) return '账号到期时间格式不正确'
}

export function fieldsOf(form: UserForm): UserSaveFields {
  const { uid, appid, fen, rmb, status, ban_notice, interval } = form
  const [vipDate = '', vipTime = ''] = form.vip.split(' ')
  const [banDate = '', banTime = ''] = form.ban.split(' ')
  const fields = {
    appid,
    name: form.name.trim(),
    user: form.user.trim(),
    pwd: form.pwd.trim(),
    qq: form.qq.trim(),
    pic: form.pic.trim(),
    fen,
    rmb,
    status,
    vipDate,
    vipTime,
    banDate,
    banTime,
    ban_notice,
    uid,
  }
  if (!uid) return { ...fields, rmb: '0', vipTime: '00:00', banTime: '00:00' }
  return {
    ...fields,
    fen_check: form.fen_check,
    login_fen_deduct: form.login_fen_deduct.trim(),
    login_fen_deduct_interval_unit: interval.unit,
    login_fen_deduct_interval_value: interval.count,
    vip: toTimestamp(form.vip),
    ban: toTimestamp(form.ban),
    login_fen_deduct_interval: Number(interval.unit) * Number(interval.count),
  }
}
