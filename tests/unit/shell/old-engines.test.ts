// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import postcss from 'postcss'
import { expect, test } from 'vitest'
import { oldEngines } from '../../../build/old-engines'

const squeezed = (text: string) => text.replace(/\s+/g, ' ').trim()

/** What the build adds for old engines, without the conditions around it. */
function fallbacksOf(css: string) {
  const { root } = postcss([oldEngines(new Set(['--tone']))]).process(css, { from: undefined })
  const added: string[] = []
  root.walkAtRules('supports', rule => {
    added.push(String(rule.first))
    rule.remove()
  })
  expect(squeezed(String(root)), 'what new engines read').toBe(css)
  return squeezed(added.join(' '))
}

const MOVES = 'var(--own-translate, ) var(--own-rotate, ) var(--own-scale, )'
const MOVED = `transform: ${MOVES} var(--own-transform, )`

test.each([
  ['a { color: color-mix(in srgb, var(--tone) 62%, var(--text)) }', 'a { color: var(--tone) }'],
  [
    'a { background: color-mix(in oklab, red 5%, rgb(0 0 0)); background-size: 50%; top: 0 }',
    'a { background: rgb(0 0 0); background-size: 50% }',
  ],
  [
    'a { color: color-mix(in srgb, var(--tone) 20%, transparent) }',
    'a { color: rgb(var(--tone-rgb, 128 136 160) / calc(var(--tone-alpha, 1) * 0.2)) }',
  ],
  ['a { --tone: #f80; --other: #fff }', 'a { --tone-rgb: 255 136 0; --tone-alpha: 1}'],
  ['a { --tone: rgb(14 18 32 / .42) }', 'a { --tone-rgb: 14 18 32; --tone-alpha: .42}'],
  ['a { height: min(4rem, 28dvh) }', 'a { height: min(4rem, 28vh) }'],
  ['a { content-visibility: auto }', 'a { content-visibility: visible }'],
  ['a::after, b { scrollbar-width: none }', 'b::-webkit-scrollbar { display: none }'],
  [
    'a { translate: calc(1px + 2%) -50%; transition: translate 1s }',
    `a { --own-translate: translate(calc(1px + 2%), -50%); ${MOVED}; transition: transform 1s }`,
  ],
  ['.is-norv-press { transform: scale(.9) }', `.is-norv-press { --own-transform: scale(.9); ${MOVED} }`],
  [
    'a { scale: 2 } @keyframes pop { to { opacity: 0; transform: none } }',
    `a { --own-scale: scale(2); ${MOVED} } @keyframes pop { to { opacity: 0; transform: ${MOVES} } }`,
  ],
  ['a { transform: scale(2) }', ''],
])('old engines get %s in their own words', (css, fallback) => expect(fallbacksOf(css)).toBe(fallback))

const STYLE = /<style[^>]*>([^]*?)<\/style>/g
const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter(file => /\.(vue|css|ts)$/.test(file))
  .map(path => {
    const text = readFileSync(`src/${path}`, 'utf8')
    const file = path.replaceAll('\\', '/')
    if (file.endsWith('.css')) return { file, style: text, script: '' }
    return {
      file,
      style: [...text.matchAll(STYLE)].map(([, rules]) => rules).join('\n'),
      script: text.replace(STYLE, ''),
    }
  })

const uses = (part: 'script' | 'style', patterns: RegExp[], among = sources) =>
  among.flatMap(source =>
    patterns.flatMap(pattern => pattern.exec(source[part])?.[0] ?? []).map(found => `${source.file}: ${found}`),
  )

test('no script calls what the oldest engines lack', () => {
  expect(
    uses('script', [
      /\.(findLast|findLastIndex|toSorted|toReversed|toSpliced|with|isWellFormed|toWellFormed|toBase64|toHex|bytes)\(/,
      /\.(union|intersection|difference|symmetricDifference|isSubsetOf|isSupersetOf|isDisjointFrom)\(/,
      /(?<!storage)\.(keys|values|entries)\(\)\s*\.(map|filter|find|some|every|reduce|flatMap|forEach|take|drop|toArray)\(/,
      /\.(roundRect|createConicGradient|checkVisibility|showPicker|showPopover|startViewTransition)\(/,
      /\b(Object\.groupBy|Map\.groupBy|Array\.fromAsync|Promise\.withResolvers|Promise\.try|RegExp\.escape|Uint8Array\.from(Base64|Hex))\b/,
      /\b(URL\.parse|Response\.json|AbortSignal\.(any|abort)|signal\.reason|Iterator\.from|structuredClone|reportError|scrollend)\b/,
      // The build sees style sheets only.
      /color-mix\(|\d(dvh|cq[wh])\b|:has\(|\b(translate|rotate|scale)'?:\s*[`']|\.style\.(translate|rotate|scale)\b/,
    ]),
  ).toEqual([])
})

test('what runs in a worker does without the fallbacks', () => {
  const folders = sources
    .filter(({ file }) => file.endsWith('.worker.ts'))
    .map(({ file }) => file.replace(/[^/]+$/, ''))
  const beside = sources.filter(({ file }) => folders.some(folder => file.startsWith(folder)))
  expect(uses('script', [/Object\.hasOwn|URL\.canParse|AbortSignal\.timeout|throwIfAborted/], beside)).toEqual([])
})

test('no style needs what the oldest engines lack', () => {
  expect(
    uses('style', [
      /@(container|layer|scope|starting-style)\b/,
      /\b(oklch|oklab|lch|lab|hwb|light-dark|linear|sin|cos|anchor)\(|\b(rgb|hsl|color)\(\s*from\s|gradient\([^(),]*\bin\s/,
      /\b(subgrid|field-sizing|animation-timeline|interpolate-size|transition-behavior)\b|\dr?lh\b/,
      /:(user-invalid|user-valid|popover-open|modal)\b|:nth-[\w-]+\([^)]*\sof\s/,
      // A flex box knows only `flex-start` and `flex-end`.
      /display:\s*(inline-)?flex;[^}]*(align-items|justify-content):\s*(start|end)\b/,
    ]),
  ).toEqual([])
  const unprepared = sources.filter(({ style }) => !/@supports\s+not\s*\(width:\s*1cqw\)/.test(style))
  expect(uses('style', [/\dcq(w|h|i|b|min|max)\b/], unprepared)).toEqual([])
})

test('only what a page can do without depends on :has', () => {
  const ornament = /^(color|box-shadow|outline|mask|opacity|transform|transition|margin|padding)/
  const laidOut = new Set<string>()
  for (const { style } of sources) {
    postcss.parse(style).walkRules(/:has\(/, rule =>
      rule.walkDecls(({ prop }) => {
        if (!ornament.test(prop)) laidOut.add(/[\w-]+/.exec(rule.selector)?.[0] ?? '')
      }),
    )
  }
  // These were looked at in WebView 92: a narrower bubble, a wider gap or label, and no swipe by keyboard.
  expect(['ai-bubble', 'dialog-form', 'field', 'granted']).toEqual(expect.arrayContaining([...laidOut]))
})
