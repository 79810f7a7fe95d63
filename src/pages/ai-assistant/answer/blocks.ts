import { itemCardModel, tableCardModel, TITLE_LABEL, type DataCard, type Item } from './cards'

export type Block =
  | { type: 'text'; text: string }
  | { type: 'cards'; cards: DataCard[] }
  | { type: 'code'; label: string; code: string }

/** How labelled items are written: in an answer's markdown, or in a text that was cleaned for sharing. */
export interface Dialect {
  /** What begins an item, as part of a pattern. */
  marker: string
  bullet: string
  /** A line before the items that is not their heading. */
  noHeading: RegExp
}

/** A fenced block; fenced code within one line; or a block that a truncated answer left open. */
const FENCE = /```([^\n`]*)\n([\s\S]*?)```|```([^\n`]+)```|^[ \t]*```([^\n`]*)\n([\s\S]*)/gm

/** Without the blank lines around it, and without the indent of the list that it stood in. */
function tidyCode(code: string) {
  const lines = code
    .replace(/^\s*\n/, '')
    .trimEnd()
    .split('\n')
  const indent = lines.reduce((least, line) => (line.trim() ? Math.min(least, line.search(/\S/)) : least), Infinity)
  return lines.map(line => line.slice(indent)).join('\n')
}

/** Extracts the code first, so that no other rule sees it. `prose` turns the text between into blocks. */
export function splitAtFences(given: string, prose: (text: string) => Block[]): Block[] {
  const text = given.replace(/\r\n?/g, '\n').replace(/^[ \t]+```/gm, '```')
  const blocks: Block[] = []
  let end = 0
  for (const { 0: whole, 1: label, 2: code, 3: inline, 4: openLabel, 5: openCode, index } of text.matchAll(FENCE)) {
    blocks.push(...prose(text.slice(end, index)), {
      type: 'code',
      label: (label ?? openLabel ?? '').trim(),
      code: tidyCode(code ?? inline ?? openCode ?? ''),
    })
    end = index + whole.length
  }
  return [...blocks, ...prose(text.slice(end))]
}

export const isTableRow = (line = '') => line.trim().startsWith('|')
export const isTableRule = (line = '') => /^\|?\s*:?-{3,}/.test(line.trim())
export const cellsOf = (line = '') =>
  line
    .trim()
    .replace(/^\||\|$/g, '')
    .split('|')
    .map(cell => cell.trim())

function readItem(line: string | undefined, { marker }: Dialect): Item | undefined {
  // The colon in a URL or a time of day doesn't end a label.
  // The blanks before the label are bounded, or a long run of them takes seconds.
  const shape = new RegExp(
    `^(?:${marker})\\s{0,20}(?:\\*\\*)?([^:：]{2,15}?)(?:\\*\\*)?\\s*(?:：|:(?!//)(?!(?<=\\d:)\\d))(.+)$`,
    's',
  )
  const [, label, value] = shape.exec(line?.trim() ?? '') ?? []
  return label && value
    ? { label: label.replaceAll('**', '').trim(), value: value.replaceAll('**', '').trim() }
    : undefined
}

/** The run of items from a line on, in groups, and the line after it. */
function readGroups(lines: string[], start: number, dialect: Dialect) {
  const groups: Item[][] = []
  let group: Item[] | undefined
  let end = start
  for (; end < lines.length; end++) {
    const item = readItem(lines[end], dialect)
    if (!item && (!group || lines[end]?.trim() || !readItem(lines[end + 1], dialect))) break
    if (!item) group = undefined
    else if (group && !TITLE_LABEL.test(item.label)) group.push(item)
    else groups.push((group = [item]))
  }
  return { groups, end }
}

/** Makes cards of the tables and the runs of labelled items in a text without code. */
export function findCards(text: string, dialect: Dialect): Block[] {
  const lines = text.split('\n')
  const blocks: Block[] = []
  const pending: string[] = []

  function flush() {
    const text = pending
      .splice(0)
      .join('\n')
      .replace(/\n{3,}/g, '\n\n')
      .trim()
    if (text) blocks.push({ type: 'text', text })
  }

  function addCards(cards: DataCard[]) {
    flush()
    blocks.push({ type: 'cards', cards })
  }

  function addGroups(groups: Item[][]) {
    const before = pending.at(-1)?.trim() ?? ''
    const heading = before.length <= 30 && !dialect.noHeading.test(before) ? before.replace(/[：:]$/, '') : ''
    if (heading) pending.pop()
    if (heading && groups.length > 1) pending.push(`${heading}：`)
    addCards(
      groups.map((items, place) => itemCardModel(items, (groups.length === 1 && heading) || `数据项 ${place + 1}`)),
    )
  }

  for (let at = 0; at < lines.length;) {
    if (isTableRow(lines[at]) && isTableRule(lines[at + 1]) && isTableRow(lines[at + 2])) {
      const header = cellsOf(lines[at])
      const cards: DataCard[] = []
      for (at += 2; isTableRow(lines[at]); at++) cards.push(tableCardModel(header, cellsOf(lines[at])))
      addCards(cards)
      continue
    }
    const { groups, end } = readGroups(lines, at, dialect)
    const [first, second] = groups.flat()
    if (second) addGroups(groups)
    else pending.push(first ? `${dialect.bullet} ${first.label}：${first.value}` : (lines[at] ?? ''))
    at = Math.max(end, at + 1)
  }
  flush()
  return blocks
}

const MARKDOWN: Dialect = { marker: '[-•]|\\*(?!\\*)|\\d+[.)](?!\\d)', bullet: '-', noHeading: /^(%%|-|•)/ }

export const formatMessageNodes = (answer: string) => splitAtFences(answer, text => findCards(text, MARKDOWN))
