import { Clipboard } from '@capacitor/clipboard'

/** False when the browser refused to copy. */
export async function writeClipboard(text: string): Promise<boolean> {
  try {
    await Clipboard.write({ string: text })
    return true
  } catch {
    return copyBySelection(text)
  }
}

/** Fallback for plain http pages, where the clipboard API is missing. */
function copyBySelection(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  return copied
}
