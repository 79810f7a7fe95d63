import { writeClipboard } from '@/platform/clipboard'
import { showToast } from '@/platform/dialogs'

/** Copies a text; a toast says whether it worked. */
export async function copyText(text: string, label = '内容', done = `${label}已复制`): Promise<boolean> {
  const copied = await writeClipboard(text)
  showToast({ title: copied ? done : '复制失败，请长按文字手动复制' })
  return copied
}
