export type TokenType = 'keyword' | 'string' | 'number' | 'comment' | 'tag' | 'attr' | 'func' | 'variable'

/** A piece of a line; without a type it is plain text. */
export interface Token {
  text: string
  type?: TokenType
  marked?: boolean
}

/** Splits a line into tokens that concatenate to that line. */
export type Highlighter = (line: string) => Token[]

/** Longer lines aren't highlighted: it would be slow and of no use. */
export const LONGEST_LINE = 2000

/** The earliest match wins; on a tie, the earlier rule. Patterns must have no capturing groups. */
export function highlighter(rules: readonly (readonly [TokenType, RegExp])[]): Highlighter {
  const anyRule = new RegExp(rules.map(([, shape]) => `(${shape.source})`).join('|'), 'g')
  return line => {
    if (line.length > LONGEST_LINE) return [{ text: line }]
    const tokens: Token[] = []
    let end = 0
    for (const match of line.matchAll(anyRule)) {
      if (match.index > end) tokens.push({ text: line.slice(end, match.index) })
      tokens.push({ text: match[0], type: rules.find((_, place) => match[place + 1] !== undefined)?.[0] })
      end = match.index + match[0].length
    }
    return end < line.length ? [...tokens, { text: line.slice(end) }] : tokens
  }
}

/** Marks every occurrence of a word within a token, ignoring case. */
export function markWord(tokens: Token[], word: string): Token[] {
  if (!word) return tokens
  const shape = new RegExp(`(${word.replace(/[$()*+.?[\\\]^{|}]/g, '\\$&')})`, 'i')
  return tokens.flatMap(({ text, type }) =>
    text
      .split(shape)
      .map((piece, place) => ({ text: piece, type, marked: place % 2 === 1 }))
      .filter(piece => piece.text),
  )
}

const words = (list: string) => new RegExp(`\\b(?:${list.replaceAll(' ', '|')})\\b`)
const STRING = /"(?:[^"\\]|\\.)*"|'(?:[^'\\]|\\.)*'/
const NUMBER = /\b(?:0x[\da-fA-F]+|\d+(?:\.\d+)?(?:[eE][+-]?\d+)?)\b/
const CALL = /\b[A-Za-z_]\w*(?=\s*\()/

export const highlightJs = highlighter([
  ['comment', /\/\/.*|\/\*.*?\*\//],
  ['string', STRING],
  ['string', /`(?:[^`\\]|\\.)*`/],
  [
    'keyword',
    words(
      'async await break case catch class const continue default delete do else extends false finally for function if in instanceof',
    ),
  ],
  [
    'keyword',
    words('let new null of return static super switch this throw true try typeof undefined var void while yield'),
  ],
  ['number', NUMBER],
  ['func', CALL],
])

export const highlightLua = highlighter([
  ['comment', /--\[\[.*?\]\]|--.*/],
  ['string', STRING],
  [
    'keyword',
    words('and break do else elseif end false for function if in local nil not or repeat return then true until while'),
  ],
  ['number', NUMBER],
  ['func', CALL],
])

export const highlightJson = highlighter([
  ['attr', /"(?:[^"\\]|\\.)*"(?=\s*:)/],
  ['string', STRING],
  ['keyword', words('true false null')],
  ['number', NUMBER],
])
