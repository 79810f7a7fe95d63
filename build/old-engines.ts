import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import postcss, { type AtRule, type Declaration, type Plugin, type Root, type Rule } from 'postcss'

/** The oldest engines that the app works in: Android's WebView 92 and iOS 16.4. */
export const OLDEST_ENGINES = ['chrome92', 'ios16.4', 'safari16.4']

type Pair = [prop: string, value: string]
const { list } = postcss
const MIX = /color-mix\(((?:[^()]|\((?:[^()]|\([^()]*\))*\))*)\)/g

/** The variables that some style mixes with another colour. */
export function mixedColours(src: string): Set<string> {
  const files = readdirSync(src, { recursive: true, encoding: 'utf8' }).filter(file => /\.(vue|css)$/.test(file))
  return new Set(
    files.flatMap(
      file =>
        readFileSync(join(src, file), 'utf8')
          .match(MIX)
          ?.join()
          .match(/--[\w-]+/g) ?? [],
    ),
  )
}

const GREY: Pair = ['128 136 160', '1']

/** A colour as its channels and its alpha. Those of a variable are in two variables beside it; what can't be told is grey. */
function partsOf(colour: string): Pair {
  const [, name, otherwise] = /^var\(\s*([\w-]+)\s*(?:,\s*([^]+))?\)$/.exec(colour) ?? []
  if (name) {
    const [channels, alpha] = otherwise ? partsOf(otherwise.trim()) : GREY
    return [`var(${name}-rgb, ${channels})`, `var(${name}-alpha, ${alpha})`]
  }
  if (/^#[\da-f]+$/i.test(colour)) {
    const bytes = colour.length > 5 ? colour.match(/\w\w/g) : colour.match(/\w/g)?.map(digit => digit + digit)
    const [red, green, blue, alpha = 255] = bytes?.map(byte => Number.parseInt(byte, 16)) ?? []
    return [`${red} ${green} ${blue}`, `${Number((alpha / 255).toFixed(2))}`]
  }
  const [, channels, alpha = '1'] = /^rgb\(([^/]+?)(?:\s*\/\s*([^/]+))?\)$/.exec(colour) ?? []
  return channels ? [channels, alpha] : GREY
}

/** A mix with transparent becomes the same colour with alpha; any other mix becomes its larger part. */
const unmixed = (value: string) =>
  value.replace(MIX, (mix, inner: string) => {
    const [, first = '', second = ''] = list.comma(inner)
    const [colour = '', percent = ''] = list.space(first)
    if (!/^[\d.]+%$/.test(percent)) throw new Error(`The first colour of ${mix} needs its share in percent`)
    const share = Number.parseFloat(percent) / 100
    if (second !== 'transparent') return share >= 0.5 ? colour : second
    const [channels, alpha] = partsOf(colour)
    return `rgb(${channels} / calc(${alpha} * ${share}))`
  })

function withoutMix({ prop, value }: Declaration, mixed: Set<string>): Pair[] | undefined {
  const plain = unmixed(value)
  const pairs: Pair[] = plain === value ? [] : [[prop, plain]]
  if (mixed.has(prop)) {
    const [channels, alpha] = partsOf(plain.trim())
    pairs.push([`${prop}-rgb`, channels], [`${prop}-alpha`, alpha])
  }
  return pairs.length ? pairs : undefined
}

const MOVE = /^(translate|rotate|scale)$/
/** Each part of a transform waits in a variable (styles/old-engines.css), so that rules still add up. WebView 92 needs the spaces. */
const MOVES = 'var(--own-translate, ) var(--own-rotate, ) var(--own-scale, )'

function asTransform({ prop, value }: Declaration, inKeyframes: boolean): Pair[] | undefined {
  if (prop === 'transition') {
    const renamed = value.replace(/(?<![\w-])(translate|rotate|scale)\b/g, 'transform')
    return renamed === value ? undefined : [[prop, renamed]]
  }
  if (prop !== 'transform' && !MOVE.test(prop)) return undefined
  const part = value === 'none' ? '' : prop === 'transform' ? value : `${prop}(${list.space(value).join(', ')})`
  if (inKeyframes) return [['transform', `${MOVES} ${part}`]]
  return [
    [`--own-${prop}`, part || 'initial'],
    ['transform', `${MOVES} var(--own-transform, )`],
  ]
}

/** Puts a copy behind every rule that has something to replace, for the engines that fail the test. */
function fallBack(
  root: Root,
  test: string,
  replace: (declaration: Declaration, inKeyframes: boolean) => Pair[] | undefined,
  pseudo = '',
) {
  const blocks = new Set<Rule | AtRule>()
  root.walkRules(rule => void blocks.add((rule.parent as AtRule).name === 'keyframes' ? (rule.parent as AtRule) : rule))
  for (const block of blocks) {
    const inKeyframes = block.type === 'atrule'
    const copy = block.clone()
    const replaced: string[] = []
    copy.walkDecls(declaration => {
      const pairs = replace(declaration, inKeyframes)
      if (pairs) {
        replaced.push(...pairs.map(([prop]) => prop))
        declaration.replaceWith(pairs.map(([prop, value]) => declaration.clone({ prop, value })))
      }
      // A shorthand that comes again must not undo the longhands after it.
      else if (
        !inKeyframes &&
        !replaced.some(prop => !/^(--|transform)/.test(prop) && declaration.prop.startsWith(`${prop}-`))
      )
        declaration.remove()
    })
    if (!replaced.length) continue
    if (pseudo && copy.type === 'rule')
      copy.selectors = copy.selectors.filter(selector => !selector.includes('::')).map(selector => selector + pseudo)
    block.after(postcss.atRule({ name: 'supports', params: `not (${test})`, source: block.source }).append(copy))
  }
}

/** Adds fallbacks for the oldest engines, all under `@supports not`, which newer ones skip. */
export function oldEngines(mixed: Set<string>): Plugin {
  return {
    postcssPlugin: 'old-engines',
    OnceExit(root) {
      fallBack(root, 'color: color-mix(in srgb, red, red)', declaration => withoutMix(declaration, mixed))
      fallBack(root, 'height: 1dvh', ({ prop, value }) =>
        /\d[dsl]v[hw]\b/.test(value) ? [[prop, value.replace(/(\d)[dsl](v[hw])\b/g, '$1$2')]] : undefined,
      )
      // Rows that are skipped without a height of their own make a list jump.
      fallBack(root, 'contain-intrinsic-height: auto 1px', ({ prop, value }) =>
        prop === 'content-visibility' && value === 'auto' ? [[prop, 'visible']] : undefined,
      )
      fallBack(
        root,
        'scrollbar-width: none',
        ({ prop, value }) => (prop === 'scrollbar-width' && value === 'none' ? [['display', 'none']] : undefined),
        '::-webkit-scrollbar',
      )

      // Only files that use those three properties, or style the press feedback, need their transforms combined.
      let moves = root.toString().includes('.is-norv-press')
      root.walkDecls(MOVE, () => void (moves = true))
      if (moves) fallBack(root, 'translate: 0', asTransform)
    },
  }
}
