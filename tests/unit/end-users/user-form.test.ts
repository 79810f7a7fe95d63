/*
 * Checks the rules between a user record and the form that edits it, in both directions. `formOf`
 * turns a record into typed texts, `faultOf` returns the first fault of a form or undefined, and
 * `fieldsOf` turns a form back into the fields to save. The last test does the same for the
 * settings pages, whose rules live apart.
 */
import { expect, test } from 'vitest'
import { readEndUser } from '@/api/apps/end-users'
import { configFault, readUserSafety, safetyFault } from '@/pages/app-user/config-rules'
import { faultOf, fieldsOf, formOf, joinEnd, typedFigure, type UserForm } from '@/pages/app-user/user-form'

const form = (record = {}) => formOf(readEndUser({ uid: 7, appid: 1, name: '小鹿', user: 'lu', ...record }))

// Five blank parts mean no end at all, while a single missing one is a fault. A day such as 30
// February is refused instead of rolling over into March.
test.each([
  [['2026', '7', '5', '9', '5'], { end: '2026-07-05 09:05' }],
  [['2028', '02', '29', '023', '59'], { end: '2028-02-29 23:59' }],
  [['', ' ', '', '', ''], { end: '' }],
  [['2026', '7', '5', '9', ''], { fault: '请完整填写年月日时分' }],
  [['2026', '7', '5', '9', '-1'], { fault: '请完整填写年月日时分' }],
  [['2026', '2', '30', '10', '5'], { fault: '请输入正确的日期和时间' }],
  [['2026', '7', '5', '24', '0'], { fault: '请输入正确的日期和时间' }],
  [['26', '7', '5', '9', '5'], { fault: '请输入正确的日期和时间' }],
])('the end %j', (typed, joined) => expect(joinEnd(typed)).toEqual(joined))

// The largest unit that divides the seconds is chosen: 7200 becomes 2 × 3600, but 5400 becomes 90
// × 60. 90 seconds fit no whole minute and are rounded up, so saving gives 120.
test.each([
  [7200, '3600', '2', 7200],
  [90, '60', '2', 120],
  [5400, '60', '90', 5400],
  [0, '0', '0', 0],
])('an interval of %i seconds', (seconds, unit, count, saved) => {
  expect(fieldsOf(form({ login_fen_deduct_interval: seconds }))).toMatchObject({
    login_fen_deduct_interval_unit: unit,
    login_fen_deduct_interval_value: count,
    login_fen_deduct_interval: saved,
  })
})

// Amounts in `rmb` come back in hundredths. 0.07 has to give exactly 7, which a plain
// multiplication by 100 misses in floating point. A third decimal is refused, not rounded.
test.each([
  ['10', 'fen', 10],
  ['3.5', 'fen', undefined],
  ['1,000', 'fen', undefined],
  ['1e3', 'fen', undefined],
  ['', 'fen', undefined],
  [' 12.5 ', 'rmb', 1250],
  ['0.07', 'rmb', 7],
  ['1.005', 'rmb', undefined],
  ['-1', 'rmb', undefined],
  ['5元', 'rmb', undefined],
] as const)('"%s" as %s', (text, field, figure) => expect(typedFigure(text, field)).toBe(figure))

// Faults come in a fixed order, so a missing application is told before an empty name. The account
// format matters for a new user, with `uid` 0; an existing account with a space in it passes.
test.each<[Partial<UserForm>, string | undefined]>([
  [{}, undefined],
  [{ appid: 0, name: '' }, '请选择归属应用'],
  [{ name: ' ' }, '请输入昵称'],
  [{ uid: 0, user: 'a b', pwd: '1' }, '账号格式不正确'],
  [{ uid: 0, pwd: ' ' }, '请输入100字符以内的密码'],
  [{ user: '旧的 账号' }, undefined],
  [{ qq: '012345' }, '请输入5-10位QQ号码'],
  [{ pic: 'javascript:alert(1)' }, '头像地址必须以 http:// 或 https:// 开头'],
  [{ login_fen_deduct: '1.5' }, '每次登录扣积分必须为非负整数'],
  [{ interval: { unit: '60', count: '0' } }, '请输入有效的扣除间隔'],
])('a form with %j', (changes, fault) => expect(faultOf({ ...form(), ...changes })).toBe(fault))

test("a balance that can't be read is never saved as nothing", () => {
  // The unreadable text stays in the form and is reported there, so it can't turn into a balance
  // of 0.
  expect(faultOf(form({ rmb: '1,280.00' }))).toBe('余额最多保留两位小数')
  expect(fieldsOf(form({ rmb: 12.5 })).rmb).toBe('12.50')
})

test('settings are checked before they are saved', () => {
  // 2147483647 is the largest signed 32-bit integer. It passes, and one more is refused.
  expect(configFault({ zsvip: '2147483647', zsban: ' 0', ban_notice: '' })).toBeUndefined()
  expect(configFault({ zsvip: '2147483648', zsban: '0', ban_notice: '' })).toBe('赠送时间必须是非负整数')
  expect(safetyFault({ ...readUserSafety({}), heartbeat_timeout: '' })).toBe('心跳和时间差必须是非负整数')
  expect(safetyFault(readUserSafety({ mi_type: 13, rsa_public_key: 'a', rsa_private_key: ' ' }))).toBe(
    'RSA 加密需填写公钥和私钥',
  )
})
