/*
 * Turns messages into bubbles of known size and spreads them over pages, without drawing anything.
 * Blocks become lines, the lines are wrapped with a measuring function from the caller, and the
 * result is cut into bubbles and stacked. The drawing code relies on these sizes, so spacing must
 * be changed in both places.
 */
import type { Block } from '../answer/blocks'
import { clamp } from '@/platform/clamp'
import type { ShareMessage } from './share-model'

export interface PosterLine {
  text: string
  kind: 'text' | 'title' | 'code'
}

/** One bubble. A long message goes on in the next ones. */
export interface PosterItem {
  role: ShareMessage['role']
  lines: PosterLine[]
  quote: string[]
  continued: boolean
  width: number
  height: number
}

export type Measure = (line: PosterLine) => number

const LINES_PER_ITEM = 13
const PAGE_ROOM = 1500
export const MAX_POSTER_PAGES = 9

const linesOf = (text: string, kind: PosterLine['kind'] = 'text') => text.split('\n').map(text => ({ text, kind }))
/**
 * Puts one empty line between groups; the first, at place 0, gets none before it.
 */
const apart = (groups: PosterLine[][]) => groups.flatMap((lines, place) => (place ? [...linesOf(''), ...lines] : lines))

function blockLines(block: Block): PosterLine[] {
  if (block.type === 'text') return linesOf(block.text)
  // Canvas text draws a tab as a single space, so each tab becomes two to keep the indentation
  // visible.
  if (block.type === 'code') return linesOf(block.code.replaceAll('\t', '  '), 'code')
  return apart(
    block.cards.map(({ title, badge, fields }) => [
      ...linesOf(`【${title || '数据项'}】 ${badge}`.trimEnd(), 'title'),
      ...fields.flatMap(({ label, value }) => linesOf(`  ${label}：${value}`)),
    ]),
  )
}

export function wrapPosterText({ text, kind }: PosterLine, width: number, measure: Measure): PosterLine[] {
  const lines: PosterLine[] = []
  let line = ''
  for (const character of text) {
    // A character wider than the limit still gets a line of its own, as an empty line is never
    // broken off. With characters 24 wide and a width of 480, 20 fit exactly and the 21st starts a
    // new line.
    if (line && measure({ text: line + character, kind }) > width) {
      lines.push({ text: line, kind })
      line = ''
    }
    line += character
  }
  return [...lines, { text: line, kind }]
}

export function buildPosterChatItems(messages: ShareMessage[], measure: Measure): PosterItem[] {
  return messages.flatMap(({ role, quote, blocks }) => {
    const all = apart(blocks.map(blockLines)).flatMap(line => wrapPosterText(line, 480, measure))
    const quoted = quote
      ? linesOf(`引用：${quote}`)
          .flatMap(line => wrapPosterText(line, 458, measure))
          .slice(0, 4)
      : []
    // 30 lines make ceil(30 / 13) = 3 bubbles of 13, 13 and 4 lines. The quote goes with the first
    // only.
    return Array.from({ length: Math.ceil(all.length / LINES_PER_ITEM) }, (_, chunk) => {
      const lines = all.slice(chunk * LINES_PER_ITEM, (chunk + 1) * LINES_PER_ITEM)
      const ownQuote = chunk ? [] : quoted
      // Three lines under a quote of two give a height of 54 + 36 × 3 + (30 × 2 + 24) = 246.
      // Without a quote the last part is 0.
      return {
        role,
        lines,
        quote: ownQuote.map(({ text }) => text),
        continued: chunk > 0,
        width: clamp(Math.ceil(Math.max(...[...lines, ...ownQuote].map(measure))) + 52, 230, 524),
        height: 54 + 36 * lines.length + (ownQuote.length && 30 * ownQuote.length + 24),
      }
    })
  })
}

const roomOf = (items: PosterItem[]) => items.reduce((sum, { height }) => sum + height + 48, 0)

export const posterHeight = (items: PosterItem[]) => Math.max(900, 350 + roomOf(items))

/** All pages, also those beyond the last that is drawn. */
export function splitIntoPages(items: PosterItem[]) {
  const pages: PosterItem[][] = []
  for (const item of items) {
    const page = pages.at(-1)
    // The tallest bubble has 13 lines and 4 quoted ones: 54 + 468 + 144 = 666, or 714 with its
    // gap. Two of those take 1428, so they still share a page.
    if (page && roomOf([...page, item]) <= PAGE_ROOM) page.push(item)
    else pages.push([item])
  }
  return pages
}
