/**
 * Code is typed into a text area. But in Chromium's, composing a letter takes a time that grows with the square of the lines
 * above it: seconds at ten thousand. There a long text gets an editable element instead, and these functions serve both.
 */
const LONG_LINES = 800

export const outgrowsTextArea = (lineCount: number) => lineCount > LONG_LINES && navigator.userAgent.includes('Chrome/')

/** The pieces of an editable element's text: the browser writes a line's end as a letter, as a break, or as the edge of a box. */
function piecesOf(parent: Node): { node: Node, text: string }[] {
  return [...parent.childNodes].flatMap(node => {
    const own = node instanceof Text ? [{ node, text: node.data }] : node instanceof HTMLBRElement ? [{ node, text: '\n' }] : piecesOf(node)
    const next = node.nextSibling
    const atEdgeOfBox = next && (node instanceof HTMLDivElement || next instanceof HTMLDivElement)
    return atEdgeOfBox && own.length && !own.at(-1)?.text.endsWith('\n') ? [...own, { node, text: '\n' }] : own
  }).filter(({ text }) => text)
}

const textOf = (node: Node) => piecesOf(node).map(({ text }) => text).join('')

/** An element's last line feed begins no line: it only holds the one before it open. */
export const readField = (field: HTMLElement) => field instanceof HTMLTextAreaElement ? field.value : textOf(field).replace(/\n$/, '')

/** In boxes a letter has only its own lines laid out again. None ends in an empty line, which the browser loses when it joins two. */
const BOX = /(?:\n*[^\n]+\n){1,40}|\n+/g

export function writeField(field: HTMLElement, text: string) {
  if (readField(field) === text) return
  if (field instanceof HTMLTextAreaElement) field.value = text
  else field.replaceChildren(...(`${text}\n`.match(BOX) ?? []).map(textContent => Object.assign(document.createElement('div'), { textContent })))
}

/** Nothing while the caret is elsewhere. */
export function textBeforeCaret(field: HTMLElement) {
  if (field instanceof HTMLTextAreaElement) return field.value.slice(0, field.selectionStart)
  const selection = getSelection()
  if (!selection?.focusNode || !field.contains(selection.focusNode)) return undefined
  const before = new Range()
  before.setStart(field, 0)
  before.setEnd(selection.focusNode, selection.focusOffset)
  return textOf(before.cloneContents())
}

export function placeCaret(field: HTMLElement, offset: number) {
  if (field instanceof HTMLTextAreaElement) return field.setSelectionRange(offset, offset)
  // A caret in an element would take the focus along, away from a search field.
  if (document.activeElement !== field) return
  for (const { node, text } of piecesOf(field)) {
    if (offset < text.length) return getSelection()?.collapse(node, offset)
    offset -= text.length
  }
  getSelection()?.collapse(field, field.childNodes.length)
}
