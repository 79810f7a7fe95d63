/** A range of a text; `end` is exclusive. */
export interface Span {
  start: number
  end: number
}

export const replaceSpan = (text: string, { start, end }: Span, inserted: string) =>
  text.slice(0, start) + inserted + text.slice(end)

/** How many letters match, up to `most`. Comparing whole pieces is many times faster than going letter by letter. */
function matchingLength(most: number, isSame: (start: number, end: number) => boolean) {
  let length = 0
  for (let piece = 4096; piece >= 1; piece /= 8)
    while (length + piece <= most && isSame(length, length + piece)) length += piece
  return length
}

/** Where two texts start to differ, and each one's differing part up to their common suffix. */
function difference(one: string, other: string) {
  const shorter = Math.min(one.length, other.length)
  const fromEnd = (text: string, start: number, end: number) => text.slice(text.length - end, text.length - start)
  const head = matchingLength(shorter, (start, end) => one.slice(start, end) === other.slice(start, end))
  const tail = matchingLength(shorter - head, (start, end) => fromEnd(one, start, end) === fromEnd(other, start, end))
  return { head, one: one.slice(head, one.length - tail), other: other.slice(head, other.length - tail) }
}

/** The differing parts of two texts, without line feeds. */
export function differingLetters(...texts: [string, string]) {
  const { one, other } = difference(...texts)
  return [one.replaceAll('\n', ''), other.replaceAll('\n', '')] as const
}

/**
 * The range that a delete key removes at the caret: `letters` characters and the line feeds between them, or else one
 * line feed.
 */
export function deletedSpan(text: string, caret: number, letters: number, backward: boolean): Span {
  let place = caret
  let left = letters
  do {
    if (place === (backward ? 0 : text.length)) break
    if (text[backward ? --place : place++] !== '\n') left--
  } while (left > 0)
  return { start: Math.min(place, caret), end: Math.max(place, caret) }
}

/** An undo step: restores a text and its selection. */
interface Step {
  span: Span
  inserted: string
  selection: Span
}

function stepBetween(from: string, to: string, selection: Span): Step {
  const { head, one: removed, other: inserted } = difference(from, to)
  // Concatenating forces a copy: a slice would keep the whole text in memory.
  return { span: { start: head, end: head + removed.length }, inserted: ` ${inserted}`.slice(1), selection }
}

export function editHistory() {
  const steps = { undo: [] as Step[], redo: [] as Step[] }
  return {
    /** An edit that `continues` the last one is undone with it. */
    record(before: string, after: string, selection: Span, continues: boolean) {
      const last = continues ? steps.undo.pop() : undefined
      steps.undo.push(
        stepBetween(after, last ? replaceSpan(before, last.span, last.inserted) : before, last?.selection ?? selection),
      )
      steps.redo = []
    },
    travel(way: 'undo' | 'redo', from: string) {
      const step = steps[way].pop()
      if (!step) return undefined
      const text = replaceSpan(from, step.span, step.inserted)
      const caret = Math.max(0, step.selection.end + from.length - text.length)
      steps[way === 'undo' ? 'redo' : 'undo'].push(stepBetween(text, from, { start: caret, end: caret }))
      return { text, selection: step.selection }
    },
  }
}
