/*
 * Picks a language from a file's name and cuts single lines of its code into typed tokens.
 * highlighterFor narrows the shared rules and keywords to one language once; the function it
 * returns then runs them on each line it is given. That function keeps nothing between lines, so
 * each line is coloured on its own.
 */
import { extensionOf } from '@/api/netdisk/netdisk'
import { LONGEST_LINE, type Highlighter, type Token, type TokenType } from '@/components/code/highlight'
import { kindOf } from '../file-icons'

const LANGUAGES = {
  php: 'php',
  js: 'js ts',
  json: 'json',
  html: 'html htm xml',
  css: 'css',
  py: 'py',
  sh: 'sh bash',
  sql: 'sql',
  lua: 'lua',
  md: 'md',
}
type Language = keyof typeof LANGUAGES | 'text'

/**
 * Extensions found in none of the lists give 'text', which has no keywords and gets only the rules
 * without a language list: quoted strings, numbers and calls.
 */
export const fileLang = (filename: string): Language => kindOf(LANGUAGES, extensionOf(filename)) ?? 'text'

/** A rule that names no languages holds for all. */
const RULES: [TokenType, RegExp, Language[]?][] = [
  ['comment', /\/\*.*?\*\//g, ['php', 'js', 'css', 'sql']],
  ['comment', /\/\/.*/g, ['php', 'js', 'css', 'sql']],
  ['comment', /#.*/g, ['php', 'sh', 'py']],
  ['comment', /--\[\[.*?\]\]/g, ['lua']],
  ['comment', /--.*/g, ['sql', 'lua']],
  ['comment', /<!--.*?-->/g, ['html']],
  ['string', /"(?:[^"\\]|\\.)*"/g],
  ['string', /'(?:[^'\\]|\\.)*'/g],
  ['string', /`(?:[^`\\]|\\.)*`/g, ['php', 'sh', 'py']],
  ['tag', /<\/?[a-z][a-z\d]*/gi, ['html']],
  ['tag', /\/?>/g, ['html']],
  ['attr', /[a-z-]+=(?=["'])/gi, ['html']],
  ['variable', /\$[a-z_]\w*/gi, ['php']],
  ['keyword', /<\?php|\?>|<\?=/g, ['php']],
  ['number', /\b\d+\.?\d*(?:e[+-]?\d+)?\b/gi],
  ['number', /\b0x[\da-fA-F]+\b/g],
  ['func', /[a-z_]\w*(?=\s*\()/gi],
]

const KEYWORDS: Partial<Record<Language, string>> = {
  php: `function return if else elseif foreach for while do switch case break continue class public private protected static new echo print array
    null true false isset empty include require require_once include_once global try catch finally throw use namespace const instanceof and or xor
    as extends implements interface abstract final var default die exit`,
  js: `function return if else for while do switch case break continue class extends new let const var null undefined true false typeof instanceof
    in of this super import export from default try catch finally throw async await yield delete void with static get set`,
  py: `def return if elif else for while break continue class import from as None True False try except finally raise with lambda global nonlocal
    yield pass del in is not and or assert async await`,
  sql: `SELECT FROM WHERE INSERT INTO VALUES UPDATE SET DELETE CREATE TABLE ALTER DROP INDEX JOIN LEFT RIGHT INNER OUTER ON GROUP BY ORDER HAVING
    LIMIT OFFSET DISTINCT AS AND OR NOT NULL IS IN LIKE BETWEEN EXISTS UNION ALL PRIMARY KEY FOREIGN REFERENCES DEFAULT AUTOINCREMENT UNIQUE CHECK
    CONSTRAINT CASE WHEN THEN ELSE END COUNT SUM AVG MIN MAX`,
  sh: 'if then else elif fi for in do done while case esac function return local export echo read source exit break continue shift unset set true false',
  lua: 'function end if then else elseif for in do while repeat until return local break nil true false and or not require module print',
}

/** Each rule looks for its own tokens. The earliest wins, of those that begin together the longest; keywords are found in what is left. */
export function highlighterFor(language: Language): Highlighter {
  const rules = RULES.filter(([, , languages]) => languages?.includes(language) ?? true)
  // A language without an entry, such as json, ends up with an empty set. Lower-casing here and in
  // the lookup makes SELECT and select the same keyword.
  const keywords = new Set(KEYWORDS[language]?.toLowerCase().split(/\s+/))
  // Cuts a stretch into alternating runs of word characters and of everything else, so no
  // character is lost. The dollar sign counts as part of a word, which keeps $if from being taken
  // for a keyword.
  const between = (stretch: string): Token[] =>
    (stretch.match(/[\w$]+|[^\w$]+/g) ?? []).map(text =>
      keywords.has(text.toLowerCase()) ? { text, type: 'keyword' } : { text },
    )
  const plain = (stretch: string) => (keywords.size ? between(stretch) : [{ text: stretch }])

  return line => {
    if (line.length > LONGEST_LINE) return [{ text: line }]
    // matchAll throws on a pattern without the g flag, so each rule needs it. It works on a copy
    // of the pattern, so the shared rules carry no position over to the next line.
    const matches = rules.flatMap(([type, shape]) =>
      [...line.matchAll(shape)].map(({ 0: text, index: start }) => ({ text, type, start })),
    )
    const tokens: Token[] = []
    // Everything before this position is already in the tokens; their texts joined give back the
    // line.
    let end = 0
    for (const { text, type, start } of matches.sort(
      (one, other) => one.start - other.start || other.text.length - one.text.length,
    )) {
      // Drops a match that begins inside an accepted one. In "a // b", quotes included, the string
      // runs from 0 to 8, so the comment found at 3 is skipped.
      if (start < end) continue
      tokens.push(...plain(line.slice(end, start)), { text, type })
      end = start + text.length
    }
    return [...tokens, ...plain(line.slice(end))]
  }
}
