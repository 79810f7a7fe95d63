import { Clipboard } from '@capacitor/clipboard'

/** Tells whether the text really reached the clipboard: a browser may refuse. */
export async function writeClipboard(text: string): Promise<boolean> {
  try {
    await Clipboard.write({ string: text })
    return true
  }
  catch {
    return copyBySelection(text)
  }
}

/** The old way, for browsers that allow the new one on secure pages only. */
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

export async function readClipboard(): Promise<string> {
  return (await Clipboard.read()).value
}
