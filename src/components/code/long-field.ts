import { deletedSpan, differingLetters, editHistory, replaceSpan, type Span } from './edits'
import type { Field } from './field'
import { lineBoxes } from './line-boxes'
import { withLineFeeds } from './line-ends'

const caretAt = (place: number): Span => ({ start: place, end: place })

/** Undefined for an input event that doesn't say what it will insert. */
function insertedBy({ inputType, data, dataTransfer }: InputEvent) {
  if (inputType === 'insertLineBreak' || inputType === 'insertParagraph') return '\n'
  if (inputType.startsWith('delete')) return ''
  return /^insert(Text|CompositionText|FromPaste)$/.test(inputType)
    ? withLineFeeds(data ?? dataTransfer?.getData('text/plain') ?? '')
    : undefined
}

/**
 * Makes a contenteditable element as exact as a text area. The browser handles characters correctly, but drops and adds
 * line feeds around blank lines. So new lines are inserted here, and its other edits are corrected afterwards, since a
 * phone keyboard's edits can't be prevented. That breaks the browser's undo, so the history is kept here too. `reveal`
 * scrolls to the caret, which the browser does only after its own edits.
 */
export function longField(field: HTMLElement, changed: (text: string) => void, reveal: () => void): Field {
  const boxes = lineBoxes(field)
  let text = ''
  let history = editHistory()
  let coming: { selection: Span; inserted?: string } | undefined
  /** Typing at this offset extends the last undo step. */
  let typingAt: number | undefined
  /** The last edit belongs to a composition that is still going on. */
  let composed = false

  const selected = () => boxes.selected() ?? caretAt(0)

  function show(wanted: string, selection: Span) {
    boxes.write(wanted)
    const { start, end } = selected()
    if (start !== selection.start || end !== selection.end) boxes.select(selection)
  }

  function take(edited: string, selection: Span, caret: number, typed: boolean) {
    if (edited === text) return
    history.record(
      text,
      edited,
      selection,
      typed && (composed || (selection.start === typingAt && selection.end === typingAt)),
    )
    typingAt = typed ? caret : undefined
    changed((text = edited))
  }

  function insert(inserted: string, typed = false) {
    const selection = selected()
    const edited = replaceSpan(text, selection, inserted)
    const caret = selection.start + inserted.length
    show(edited, caretAt(caret))
    take(edited, selection, caret, typed)
    reveal()
  }

  function travel(event: Event, way: 'undo' | 'redo') {
    event.preventDefault()
    const reached = history.travel(way, text)
    if (!reached) return
    typingAt = undefined
    show(reached.text, reached.selection)
    changed((text = reached.text))
    reveal()
  }

  function beforeinput(event: InputEvent) {
    coming = undefined
    if (event.inputType.startsWith('history')) return travel(event, event.inputType === 'historyUndo' ? 'undo' : 'redo')
    const inserted = insertedBy(event)
    if (event.cancelable && inserted?.includes('\n')) {
      event.preventDefault()
      insert(inserted, event.inputType !== 'insertFromPaste')
    } else coming = { selection: selected(), inserted }
  }

  function input({ inputType, isComposing }: InputEvent) {
    // An undo in another field can also change this one.
    if (inputType.startsWith('history')) return boxes.write(text)
    const { selection, inserted } = coming ?? { selection: selected() }
    coming = undefined
    let edited = boxes.read()
    let caret = selected().end
    if (inserted !== undefined) {
      const [removed, added] = differingLetters(text, edited)
      const beside = selection.start === selection.end && inputType.startsWith('delete')
      const span = beside
        ? deletedSpan(text, selection.start, removed.length - added.length, inputType.endsWith('Backward'))
        : selection
      const meant = replaceSpan(text, span, inserted)
      const [meantLetters, shownLetters] = differingLetters(meant, edited)
      if (meantLetters === shownLetters) {
        caret = span.start + inserted.length
        if (meant !== edited || !isComposing) show((edited = meant), caretAt(caret))
      }
    }
    take(edited, selection, caret, !/Paste|Drag|Drop/.test(inputType))
    composed = isComposing
  }

  /** Correcting the text would end the composition, so delete the selected lines before it starts. */
  function compositionstart() {
    const { start, end } = selected()
    if (text.slice(start, end).includes('\n')) insert('', true)
  }

  function copy(event: ClipboardEvent) {
    const { start, end } = selected()
    if (start === end || !event.clipboardData) return
    event.preventDefault()
    event.clipboardData.setData('text/plain', text.slice(start, end))
    if (event.type === 'cut') insert('')
  }

  /** The browser fires its undo event only while its own history has an entry, so handle the shortcut here. */
  function keydown(event: KeyboardEvent) {
    if (!(event.ctrlKey || event.metaKey) || event.altKey || event.isComposing) return
    const key = event.key.toLowerCase()
    if (key === 'z' || key === 'y') travel(event, key === 'y' || event.shiftKey ? 'redo' : 'undo')
  }

  return {
    listeners: {
      beforeinput,
      input,
      compositionstart,
      compositionend: () => (composed = false),
      copy,
      cut: copy,
      keydown,
    },
    /** Setting a different text resets the history. */
    write(given: string) {
      if (given === text) return
      history = editHistory()
      boxes.write((text = given))
    },
    textBeforeCaret: () => boxes.selected() && text.slice(0, selected().start),
    placeCaret: place => boxes.select(caretAt(place)),
  }
}
