import type { Span } from './edits'

const BOX_LINES = 40

const isDiv = (node: Node) => node.nodeName === 'DIV'

/**
 * Reads the lines under a node. The browser may represent a line feed as a character, a `<br>`, or an element boundary.
 */
function scan(root: Node) {
  const starts = new Map<Node, number>()
  let text = ''
  const endLine = () => (text += text && !text.endsWith('\n') ? '\n' : '')
  function enter(node: Node) {
    if (isDiv(node)) endLine()
    starts.set(node, text.length)
    text += node instanceof Text ? node.data : node instanceof HTMLBRElement ? '\n' : ''
    node.childNodes.forEach(enter)
    if (isDiv(node)) endLine()
  }
  enter(root)
  return { text: endLine(), starts }
}

function drawLine(text: string) {
  const line = document.createElement('div')
  line.append(text || document.createElement('br'))
  return line
}

/**
 * The text of a contenteditable element, split into boxes so that a keystroke re-reads and re-lays out only one. Near
 * the caret each line is its own element, because the caret misbehaves among bare line feeds. The other boxes are plain
 * text, because every element slows IME composition.
 */
export function lineBoxes(field: HTMLElement) {
  // One key asks for the text and the caret many times, so both are cached until the elements change.
  const known = new WeakMap<Node, ReturnType<typeof scan>>()
  let all: { boxes: ReturnType<typeof readBoxes>; text: string } | undefined
  function forget(records: MutationRecord[]) {
    if (records.length) all = undefined
    for (const { target } of records)
      for (let node: Node | null = target; node; node = node.parentNode) known.delete(node)
  }
  const observer = new MutationObserver(forget)
  observer.observe(field, { childList: true, characterData: true, subtree: true })

  /** After the field was emptied, typed text sits directly in it, without a box. */
  function readBoxes() {
    const children: Node[] = [...field.childNodes]
    let end = 0
    return (children.every(isDiv) ? children : [field]).map(node => {
      const scanned = known.get(node) ?? scan(node)
      known.set(node, scanned)
      return { node, text: scanned.text, starts: scanned.starts, start: end, end: (end += scanned.text.length) }
    })
  }

  function current() {
    forget(observer.takeRecords())
    if (all) return all
    const boxes = readBoxes()
    return (all = {
      boxes,
      text: boxes
        .map(({ text }) => text)
        .join('')
        .slice(0, -1),
    })
  }

  const plain = new WeakSet<Node>()
  const nearing = new IntersectionObserver(
    entries => {
      for (const { target, isIntersecting } of entries) if (isIntersecting) unfold(target)
    },
    { root: field.closest('.code-box'), rootMargin: '1600px 0px' },
  )

  function unfold(box: Node | undefined) {
    if (!(box instanceof Element) || !plain.delete(box)) return
    nearing.unobserve(box)
    const { anchorNode, anchorOffset = 0, focusNode, focusOffset = 0 } = getSelection() ?? {}
    // From anchor to focus, so that a selection keeps its direction.
    const held = anchorNode &&
      focusNode &&
      (box.contains(anchorNode) || box.contains(focusNode)) && {
        start: placeOf(anchorNode, anchorOffset),
        end: placeOf(focusNode, focusOffset),
      }
    box.replaceChildren(...scan(box).text.split('\n').slice(0, -1).map(drawLine))
    if (held) select(held)
  }

  const read = () => current().text

  /** Replaces only the boxes that have changed. */
  function write(text: string) {
    if (text && read() === text) return
    const old = [...current().boxes]
    if (old[0]?.node === field) {
      if (read() === text) return
      field.replaceChildren()
      old.pop()
    }
    let rest = `${text}\n`
    while (old[0] && rest.startsWith(old[0].text)) rest = rest.slice(old.shift()?.text.length)
    let next: Node | null = null
    for (
      let last = old.at(-1);
      last?.text && (rest === last.text || rest.endsWith(`\n${last.text}`));
      last = old.at(-1)
    ) {
      rest = rest.slice(0, -last.text.length)
      next = last.node
      old.pop()
    }
    for (const { node } of old) nearing.unobserve(field.removeChild(node as Element))
    const lines = rest.split('\n').slice(0, -1)
    for (let first = 0; first < lines.length; first += BOX_LINES) {
      const box = field.insertBefore(document.createElement('div'), next)
      box.textContent = `${lines.slice(first, first + BOX_LINES).join('\n')}\n`
      plain.add(box)
      nearing.observe(box)
      if (first === 0 || first + BOX_LINES >= lines.length) unfold(box)
    }
  }

  function placeOf(node: Node, offset: number): number {
    const child = node.childNodes[offset]
    if (child) return placeOf(child, 0)
    if (node.lastChild) return placeOf(node.lastChild, Infinity)
    const box = current().boxes.find(box => box.node.contains(node))
    return box
      ? box.start + (box.starts.get(node) ?? 0) + (node instanceof Text ? Math.min(offset, node.length) : 0)
      : 0
  }

  function pointAt(place: number): [Node, number] {
    const holding = () => current().boxes.find(({ end }) => place < end)
    unfold(holding()?.node)
    const box = holding()
    const [node, start = 0] = (box && [...box.starts].reverse().find(([, start]) => box.start + start <= place)) ?? []
    if (!box || !node) return [field, field.childNodes.length]
    if (node instanceof Text) return [node, Math.min(node.length, place - box.start - start)]
    return [node.parentNode ?? field, [...(node.parentNode?.childNodes ?? [])].indexOf(node as ChildNode)]
  }

  /** Undefined while the selection is outside the field. */
  function selected(): Span | undefined {
    const selection = getSelection()
    if (!selection?.rangeCount || !field.contains(selection.focusNode)) return undefined
    const range = selection.getRangeAt(0)
    return {
      start: placeOf(range.startContainer, range.startOffset),
      end: placeOf(range.endContainer, range.endOffset),
    }
  }

  function select({ start, end }: Span) {
    // Setting the selection would steal the focus, for example from a search field.
    if (document.activeElement === field) getSelection()?.setBaseAndExtent(...pointAt(start), ...pointAt(end))
  }

  return { read, write, selected, select }
}
