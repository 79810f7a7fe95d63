/** A stretch of a text, by the places before its first letter and after its last. */
export interface Span { start: number, end: number }

export const replaceSpan = (text: string, { start, end }: Span, inserted: string) => text.slice(0, start) + inserted + text.slice(end)

export const lettersOf = (text: string) => text.replaceAll('\n', '')

/** What a key deletes beside the caret: so many letters with the line feeds between them, or else one line feed. */
export function deletedSpan(text: string, caret: number, letters: number, backward: boolean): Span {
  let place = caret
  let left = letters
  do {
    if (place === (backward ? 0 : text.length)) break
    if (text[backward ? --place : place++] !== '\n') left--
  } while (left > 0)
  return { start: Math.min(place, caret), end: Math.max(place, caret) }
}

/** Leads from one text back to another, and to the selection that it had. */
interface Step { span: Span, inserted: string, selection: Span }

function stepBetween(from: string, to: string, selection: Span): Step {
  const shorter = Math.min(from.length, to.length)
  let head = 0
  while (head < shorter && from[head] === to[head]) head++
  let tail = 0
  while (head + tail < shorter && from.at(-1 - tail) === to.at(-1 - tail)) tail++
  // Copied, because a mere slice would keep the whole text in memory.
  return { span: { start: head, end: from.length - tail }, inserted: structuredClone(to.slice(head, to.length - tail)), selection }
}

export function editHistory() {
  const steps = { undo: [] as Step[], redo: [] as Step[] }
  return {
    /** An edit that `continues` the last one is undone with it. */
    record(before: string, after: string, selection: Span, continues: boolean) {
      const last = continues ? steps.undo.pop() : undefined
      steps.undo.push(stepBetween(after, last ? replaceSpan(before, last.span, last.inserted) : before, last?.selection ?? selection))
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
