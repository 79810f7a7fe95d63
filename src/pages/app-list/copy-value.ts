import { showToast } from '@/platform/dialogs'
import { copyText } from '@/utils/text/copy'

/** Copies a key or an id, which may not be set. */
export const copyValue = (value: string | number, label = '') =>
  value ? copyText(String(value), label, `${label}复制成功`) : showToast({ title: '无内容可复制' })
