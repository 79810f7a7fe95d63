import { confirm } from '@/platform/dialogs'

/** Asks before a tap on the backdrop, or the system's back, discards typed text. */
export const mayDiscard = async (typed: boolean) =>
  !typed ||
  confirm('已输入的内容将不会保留。', { title: '放弃已输入的内容？', confirmText: '放弃', cancelText: '继续编辑' })
