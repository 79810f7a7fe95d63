const LINE_END = /\r\n?|\n/g

export const withLineFeeds = (code: string) => code.replace(/\r\n?/g, '\n')

/** Without splitting the text, which at every key would be slow in a long one. */
export function countLines(text: string) {
  let count = 1
  for (let place = text.indexOf('\n'); place >= 0; place = text.indexOf('\n', place + 1)) count++
  return count
}

/** How the first line ends, if it does. */
export const lineEndOf = (code: string) => code.match(/\r\n?|\n/)?.[0]

/**
 * A field normalises line endings to LF. Restores the original endings before and after an edit; new lines get `usual`.
 */
export function restoreLineEnds(before: string, typed: string, usual: string) {
  if (usual === '\n' && !before.includes('\r')) return typed
  const oldLines = before.split(LINE_END)
  const ends = before.match(LINE_END) ?? []
  const lines = typed.split('\n')
  const added = lines.length - oldLines.length
  const edited = lines.findIndex((line, place) => line !== oldLines[place])
  const first = edited < 0 ? lines.length : edited
  const endOf = (place: number) => (place < first ? ends[place] : place < first + added ? usual : ends[place - added])
  const ended = lines.map((line, place) => (place === lines.length - 1 ? line : line + (endOf(place) ?? usual)))
  // A lone CR followed by a blank line's LF would be read as one CRLF.
  return ended.map((line, place) => (line.endsWith('\r') && ended[place + 1] === '\n' ? `${line}\n` : line)).join('')
}
