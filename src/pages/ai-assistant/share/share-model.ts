import type { AiMessage } from '@/api/assistant/conversations'
import { findCards, isTableRow, splitAtFences, type Block, type Dialect } from '../answer/blocks'
import { withoutMarks } from '../answer/cards'
import { redactShareText } from './redact'

/** A message as others will see it. */
export interface ShareMessage {
  id: string
  role: AiMessage['role']
  quote: string
  blocks: Block[]
}

const SYMBOLS = /[\u{10000}-\u{10FFFF}\u2600-\u27BF\u2B05-\u2B07\u2B1B-\u2B55]|\uFE0F|\u200D/gu
const CLEANED: Dialect = { marker: '•|\\d+\\.(?!\\d)', bullet: '•', noHeading: /^[•\d]/ }

const cleanLine = (line: string) =>
  isTableRow(line)
    ? withoutMarks(line)
    : line
        .replace(/^(\s{0,3})#{1,6}\s+/, '$1')
        .replace(/^(\s*)>\s?/, '$1')
        .replace(/^(\s*)[-*+]\s+/, '$1• ')
        .replace(/^(\s*\d+)[.)]\s+/, '$1. ')
        .replace(/!?\[([^[\]]*)\]\((https?:[^)]{1,2000})\)/gi, (_all, text, address) =>
          text ? `${text}（${address}）` : address,
        )
        .replace(/\*\*(.+?)\*\*|__(.+?)__/g, '$1$2')
        .replace(/(^|[\s(（])\*([^*]+)\*(?=$|[\s)），。、；：!?])/g, '$1$2')
        .replace(/`([^`]+)`/g, '$1')

/** Plain text with simple bullets. */
export const cleanShareMarkdown = (text: string) =>
  text
    .split('\n')
    .filter(line => !/^\s*(```|([-*_]\s*){3,}$)/.test(line))
    .map(line => cleanLine(line.trimEnd()))
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()

export const buildShareBlocks = (text: string) =>
  splitAtFences(text, prose => findCards(cleanShareMarkdown(prose), CLEANED))

export const isShareable = ({ failed, content }: AiMessage) => !failed && content.trim() !== ''

/** The messages without their secrets, and how many were hidden. The title counts too: a link's page shows it. */
export function buildConversationShare(given: AiMessage[], title: string) {
  let count = 0
  function redact(text: string) {
    // An emoji between a label and its colon would hide the label from the rules.
    const redacted = redactShareText(text.replace(SYMBOLS, '').replace(/\r\n?/g, '\n'))
    count += redacted.count
    return redacted.text
  }

  const messages = given.filter(isShareable).map(({ id, role, quote, content }): ShareMessage => ({
    id,
    role,
    quote: role === 'user' ? cleanShareMarkdown(redact(quote)) : '',
    blocks: buildShareBlocks(redact(content)),
  }))
  redact(title)
  return { messages: messages.filter(({ blocks }) => blocks.length), count }
}
