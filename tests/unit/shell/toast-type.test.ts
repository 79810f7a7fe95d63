import { expect, test } from 'vitest'
import { normalizeType } from '@/shell/overlays/toast-type'

test.each([
  ['none', '保存成功', 'success'],
  ['none', '操作失败', 'error'],
  ['none', '网络错误', 'error'],
  ['none', '请输入新密码', 'warning'],
  ['none', '登录已过期，请重新登录', 'warning'],
  ['none', '加载中...', 'help'],
  // The graver word wins, wherever it stands; an icon wins over every word.
  ['none', '已保存，但发送失败', 'error'],
  ['none', '已复制，请勿外传', 'warning'],
  ['success', '删除失败记录', 'success'],
  ['fail', '保存成功', 'error'],
  ['loading', '网络错误', 'help'],
  // The reason for a refusal may hold any word.
  ['refused', '操作未完成', 'error'],
  ['refused', '余额不足，兑换未完成', 'warning'],
  ['refused', '账号审核中', 'help'],
] as const)('a toast with the icon %s and the words %s is of type %s', (icon, text, type) => {
  expect(normalizeType(icon, text)).toBe(type)
})
