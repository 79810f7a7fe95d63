/*
 * Sorts a toast into one of four types, by its icon if that settles it and otherwise by Chinese
 * keywords found anywhere in its text.
 */
import type { ToastIcon } from '@/platform/dialogs'

const TOAST_ERROR_WORDS = [
  '失败',
  '错误',
  '异常',
  '禁止',
  '拒绝',
  '超时',
  '无效',
  '不存在',
  '已被',
  '未通过',
  '无权',
  '不正确',
  '不一致',
  '格式错误',
  '解密失败',
  '校验失败',
  '未找到',
]
const TOAST_WARNING_WORDS = [
  '注意',
  '警告',
  '请勿',
  '谨慎',
  '即将',
  '请先',
  '请输入',
  '请选择',
  '请填写',
  '请再次',
  '不能为空',
  '不能少于',
  '不能超过',
  '不能小于',
  '不可',
  '暂无',
  '未选择',
  '未填写',
  '未修改',
  '重复',
  '冲突',
  '上限',
  '已达',
  '已达到',
  '超额',
  '不足',
  '已过期',
  '已存在',
  '未设置',
  '未开启',
]
const TOAST_SUCCESS_WORDS = [
  '成功',
  '完成',
  '已开启',
  '已关闭',
  '已保存',
  '已更新',
  '已恢复',
  '已删除',
  '已清空',
  '已复制',
  '已发送',
  '已提交',
  '已签到',
]

export type ToastType = 'success' | 'error' | 'warning' | 'help'

/** The icon decides the type; without one, keywords in the text do, the most severe first. */
export function normalizeType(icon: ToastIcon, text: string): ToastType {
  if (icon === 'success') return 'success'
  if (icon === 'error' || icon === 'fail') return 'error'
  if (icon === 'loading') return 'help'
  const says = (words: string[]) => words.some(word => text.includes(word))
  // The order matters: "保存失败，请先登录" holds both 失败 and 请先, and counts as an error.
  if (says(TOAST_ERROR_WORDS)) return 'error'
  if (says(TOAST_WARNING_WORDS)) return 'warning'
  if (!says(TOAST_SUCCESS_WORDS)) return 'help'
  // A `refused` toast gets here only on a success word, such as 已删除, and is an error all the same;
  // without any keyword it is `help`.
  return icon === 'refused' ? 'error' : 'success'
}
