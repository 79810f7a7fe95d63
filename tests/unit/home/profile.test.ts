/*
 * Checks the profile page's rules: which fault stops a save, how an age follows from a birthday,
 * and how a rejected change is worded.
 */
import { expect, test } from 'vitest'
import { readUserInfo } from '@/api/account/accounts'
import { ageText, findFault, formOf } from '@/pages/mine/profile-rules'
import { reviewMessage } from '@/utils/account/rename'

// Each row lays the typed values over a record changed by `given`. A new name equal to the one
// still pending counts as unchanged, and so does one that differs only in outer spaces.
test.each([
  [{ name: ' ' }, {}, '用户名不能为空'],
  [{ name: '小 北' }, {}, '用户名为2-20位中文、字母、数字或 _-.'],
  [{ name: 'abcd' }, { display_name_max_len: 3 }, '用户名为2-3位中文、字母、数字或 _-.'],
  [{ user: 'a_b' }, {}, '账号只能为英文或数字'],
  [{ name: '新名' }, { display_name_editable: 0 }, '当前不允许修改用户名'],
  [{ name: ' 小北 ' }, {}, '资料未修改'],
  [{ name: '新名' }, { display_name_status: 'pending', display_name_pending: '新名' }, '资料未修改'],
  [{ user: 'other' }, {}, '改名卡不足，无法修改账号'],
  [{ sex: 0 }, { sex: 1 }, '请先在账号安全页绑定 QQ 后再修改资料'],
  [{ name: '新名' }, {}, undefined],
  [{ gxqm: '' }, { gxqm: '旧', qq: '10001' }, undefined],
])('%j on %j: %s', (typed, given, fault) => {
  const record = readUserInfo({ name: '小北', user: 'demo', ...given })
  expect(findFault({ ...formOf(record), ...typed }, formOf(record), record)).toBe(fault)
})

// Today is passed in as 15 June 2026, so a birthday one day later still gives 25. Future and
// impossible dates give no age.
test.each([
  ['2000-06-15', '（26 岁）'],
  ['2000-06-16', '（25 岁）'],
  ['2026-01-01', ''],
  ['2000-02-30', ''],
  ['2000-13-01', ''],
  ['', ''],
])('born %j is %j', (birthday, age) => {
  expect(ageText(birthday, '2026-06-15')).toBe(age)
})

// Messages that read like a success are replaced by a general text, and a prefix already there is
// not added again.
test.each([
  ['', '个性签名未通过审核，请修改后重试'],
  ['保存成功', '个性签名未通过审核，请修改后重试'],
  ['资料已更新', '个性签名未通过审核，请修改后重试'],
  ['含有广告', '个性签名未通过审核：含有广告'],
  ['个性签名未通过审核：含有广告', '个性签名未通过审核：含有广告'],
])('a rejection with the message "%s" never sounds like a success', (said, told) =>
  expect(reviewMessage('个性签名', 'rejected', said)).toBe(told),
)
